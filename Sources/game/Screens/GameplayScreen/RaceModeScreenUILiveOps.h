// The screen of a race with live events.
#pragma once

#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUI.h"

namespace Ortavia::Velodash {

class UIBoosterNameHint;
class UIBoostersWidgetsList;

/// With the boosters that lie on the tracks of live events.
class RaceModeScreenUILiveOps : public RaceModeScreenUI {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetBoostersShown(bool shown);
  engine::Ref<UIBoostersWidgetsList> _uiWidgetsList;
  engine::Ref<UIBoosterNameHint> _uiBoosterNameHint;
  REFLECTED(RaceModeScreenUILiveOps);
};

}  // namespace Ortavia::Velodash
