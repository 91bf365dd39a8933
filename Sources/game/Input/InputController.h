// Who listens to the player's finger: nobody, or the car.
#pragma once

#include <typeindex>
#include <unordered_map>

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

namespace Ortavia::Velodash {

class PlayerCarActor;

class InputModuleBase : public engine::Object {
 public:
  virtual void Update() = 0;
  virtual void OnEnable(const engine::Ref<InputModuleBase>&) {}
  virtual void OnDisable() {}
};

class IdleInputModule final : public InputModuleBase {
 public:
  void Update() override {}
};

/// Reached as The::InputController().
class InputController final : public engine::Object {
 public:
  explicit InputController(engine::Ref<RiruzuraVozav::Base::IUpdateSender> updateSender);

  void SetIdleInputModule() { SetCurrent(_idleInputModule); }
  /// Each module is made once.
  template <class Module>
  void SetInputModule() {
    engine::Ref<InputModuleBase>& module = _inputModulesMap[typeid(Module)];
    if (!module) module = engine::New<Module>();
    SetCurrent(module);
  }
  bool IsActive() const { return _isActive; }
  void SetIsActive(bool active) { _isActive = active; }

 private:
  void SetCurrent(engine::Ref<InputModuleBase> module);
  void OnUpdate(float);

  const engine::Ref<RiruzuraVozav::Base::IUpdateSender> _updateSender;
  const engine::Ref<InputModuleBase> _idleInputModule = engine::New<IdleInputModule>();
  engine::Ref<InputModuleBase> _currentInputModule;
  std::unordered_map<std::type_index, engine::Ref<InputModuleBase>> _inputModulesMap;
  bool _isActive = false;
};

/// Hold to accelerate, drag to change the lane. A finger that rests far from the middle after a drag goes on.
class PlayerCarControlInputModule final : public InputModuleBase {
 public:
  void Update() override;
  void OnDisable() override;

 private:
  enum class ESwipeHorizontalDirection : int { None = 0, Left = 1, Right = 2 };
  void Move(PlayerCarActor& car, float aside);
  void EndHold();

  float touchLastXPosition = 0;  // pixels of the screen
  int fingerId = 0;
  bool isTouchStarted = false;
  ESwipeHorizontalDirection lastSwipeDirection{};
};

SERVICE(InputController, InputController);

}  // namespace Ortavia::Velodash
