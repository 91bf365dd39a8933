// The base of all screens during a race. It shows the speed; the way back does nothing on it.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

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
  engine::Subscriptions listens_;
  REFLECTED(ModeScreenUI);
};

}  // namespace Ortavia::Velodash
