// Several ways to say the same.
#pragma once

#include "packages/notifications/Runtime/NotificationsContainer.h"

namespace Ortavia::Velodash::Services::Notifications {

/// By chance, and the text always goes with the title that was asked for last.
class NotificationsKeysProvider final : public RiruzuraVozav::Notifications::KeysProvider {
 public:
  struct TitleTextPair {
    std::string Title, Text;
    REFLECTED(TitleTextPair);
  };
  std::vector<TitleTextPair> keys;

  std::string GetTitleKey(int notificationId) override;
  std::string GetSubTitleKey(int) override { return ""; }
  std::string GetTextKey(int) override { return keys.empty() ? "" : keys.at(randomIndex).Text; }

 private:
  int randomIndex = 0;
  REFLECTED(NotificationsKeysProvider);
};

}  // namespace Ortavia::Velodash::Services::Notifications
