// What the player sees over the road.
#pragma once

#include "Sources/game/Screens/GameplayScreen/ModeScreenUI.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Text;
}  // namespace engine
namespace Ortavia::UI {
class ProgressBarWidget;
class ProgressBarWidgetValueDamper;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class LapIndicatorUI;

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
  static bool HasLiveOps();
  void InitInternal() override;
  void OnEnable() override;
  void OnDisable() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void OnLevelProgressChanged(float progress);
  void OnLapCompletedByPlayer(int lapsCompleted);

  int totalLapsNumber_ = 1;
  engine::Ref<UI::ProgressBarWidgetValueDamper> progressBarWidgetValueDamper;
  engine::Subscriptions listens_;
  REFLECTED(RaceModeScreenUI);
};

}  // namespace Ortavia::Velodash
