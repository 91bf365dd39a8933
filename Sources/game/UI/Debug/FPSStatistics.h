// How smoothly the game runs.
#pragma once

#include <array>

#include "Sources/game/UI/Debug/FpsBands.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace Ortavia::UI {

/// "58 / 60"
class FPSIndicatorWidget : public engine::Component {
 public:
  std::string textFormat = "{0} / {1}";
  engine::Ref<engine::Text> fpsIndicatorLabel;
  float updateInterval = 0.1f;  // seconds
  bool dontDestroyOnLoad = false;

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  float _updateIntervalTimer = 0;
  int _framesCount = 0;
  REFLECTED(FPSIndicatorWidget);
};

/// The share of time in each band since it is there.
class DetailedFPSStatisticWidget : public engine::Component {
 public:
  engine::Ref<engine::Text> fpsLabel;
  engine::Ref<engine::Button> fpsLabelToggleButton;
  void ToggleFPSStatisticsLabel();

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  FpsBands bands_;
  int countFrames = 0;
  float updateTextTimer = 0;
  REFLECTED(DetailedFPSStatisticWidget);
};

}  // namespace Ortavia::UI
