// The store as the rest of the game opens it: see UIController::ChangeScreenUIToStore.
#pragma once

#include "Sources/game/UI/Utils/StoreReturnScreen.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

struct StoreScreenBaseParameters : UIWindowParameters {
  StorePanelScrollPosition scrollToOffer{};
  StoreReturnScreen returnScreen{};
  StoreOpenType storeOpenType{};
};

class StoreScreenUI : public UIScreen {
  REFLECTED(StoreScreenUI);
};

/// The store while a season runs.
class StoreScreenWithOffersUI : public UIScreen {
 public:
  struct Parameters : StoreScreenBaseParameters {
    std::optional<StoreScreenTab> ScreenTab;
  };
  void OpenTab(StoreScreenTab) { NOT_BUILT; }
  REFLECTED(StoreScreenWithOffersUI);
};

}  // namespace Ortavia::Velodash
