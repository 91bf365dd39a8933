#pragma once

#include "Sources/game/Input/InputController.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/host/Input.h"

namespace Ortavia::Velodash {

/// The back key opens a certain screen, whatever was open before.
template <class Screen>
class BaseWindowBackButtonInputModule : public InputModuleBase {
 public:
  void Update() override {
    if (engine::Input::WentDown(engine::Key::Back)) The::UIController()->ChangeScreenUITo<Screen>();
  }
};

}  // namespace Ortavia::Velodash
