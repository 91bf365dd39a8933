// What the player sees over the road.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class ProgressBarWidget;
class ProgressBarWidgetValueDamper;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class LapIndicatorUI;
class UIBoosterNameHint;
class UIBoostersWidgetsList;

/// The base of all screens during a race. It shows the speed; the way back does nothing on it.
class ModeScreenUI : public UIScreenWithoutWayBack {
 public:
  engine::Ref<engine::Text> carSpeedLabel;
  engine::Ref<engine::Image> carSpeedFillImg;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnPlayerCarSpeedChanged(float speed, float normalizedSpeed);
  int _lastCarSpeed = std::numeric_limits<int>::min();
  REFLECTED(ModeScreenUI);
};

class RaceModeScreenUI : public ModeScreenUI {
 public:
  struct Parameters : UIWindowParameters {
    int totalCarsNumber = 0;  // the player's included
    int totalLapsNumber = 1;
    bool showLevelNumberIndicator = true;
  };

  engine::Ref<engine::SceneObject> levelNumberIndicator;
  engine::Ref<UI::ProgressBarWidget> levelProgressBarUI;  // only in races of one lap
  float valueSmoothingTime = 0.3f;                        // seconds
  engine::Ref<engine::SceneObject> nitroActivationButton;
  engine::Ref<LapIndicatorUI> lapNumberIndicator;
  engine::Ref<engine::Text> carsNumberLabel;  // beside the player's place; may be unset

  /// The one that races use: with live events it is RaceModeScreenUILiveOps.
  static const engine::TypeInfo& TypeNow();
  bool UnloadWindowWhenHidden() const override { return false; }

 protected:
  void InitInternal() override;
  void OnEnable() override;
  void OnDisable() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnLevelProgressChanged(float progress);
  void OnLapCompletedByPlayer(int lapsCompleted);

  int totalLapsNumber_ = 1;
  engine::Ref<UI::ProgressBarWidgetValueDamper> progressBarWidgetValueDamper;
  REFLECTED(RaceModeScreenUI);
};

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
