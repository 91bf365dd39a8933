// Tells once that there are special levels.
#pragma once

#include "Sources/game/Screens/Popups/AnnouncePopupUI.h"

namespace Ortavia::Velodash {

class SpecialLevelsAnnouncePopupUI final : public AnnouncePopupUI {
 public:
  struct Parameters : UIWindowParameters {};

 protected:
  const engine::TypeInfo* AnnouncedScreen() const override;
  REFLECTED(SpecialLevelsAnnouncePopupUI);
};

}  // namespace Ortavia::Velodash
