// The name of a booster that was just picked up, which rises and fades.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

enum class EBoosterType : int;

/// Its object is the template of every hint. Those that come together start a second apart.
class UIBoosterNameHint : public engine::Component {
 public:
  engine::Ref<engine::Text> _boosterNameText;
  engine::Ref<engine::CanvasGroup> _canvasGroup;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnPlayerBoosterCollected(EBoosterType type);
  void Fly(const std::string& name);
  int _activeTextFieldsCount = 0;
  engine::Subscriptions listens_;
  REFLECTED(UIBoosterNameHint);
};

}  // namespace Ortavia::Velodash
