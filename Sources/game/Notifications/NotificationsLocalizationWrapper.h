// Notifications in the player's language.
#pragma once

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Services/The.h"
#include "packages/notifications/Runtime/INotificationCenter.h"

namespace Ortavia::Velodash::Services::Notifications {

// Adapts the game's LocalizationProvider to the interface that the notification service takes. It
// stores nothing and asks The for the provider at each call, so a replaced provider is picked up
// at once.
class NotificationsLocalizationWrapper final : public engine::Object,
                                               public RiruzuraVozav::Notifications::ILocalizationProvider {
 public:
  std::string GetLocalizedString(const std::string& key) const override {
    return The::LocalizationProvider()->GetLocalizedString(key);
  }
};

}  // namespace Ortavia::Velodash::Services::Notifications
