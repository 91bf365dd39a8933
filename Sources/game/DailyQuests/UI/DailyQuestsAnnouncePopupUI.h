// Tells once that there are daily quests.
#pragma once

#include "Sources/game/Screens/Popups/AnnouncePopupUI.h"

namespace Ortavia::Velodash {

class DailyQuestsAnnouncePopupUI final : public AnnouncePopupUI {
 public:
  struct Parameters : UIWindowParameters {};

 protected:
  const engine::TypeInfo* AnnouncedScreen() const override;
  REFLECTED(DailyQuestsAnnouncePopupUI);
};

}  // namespace Ortavia::Velodash
