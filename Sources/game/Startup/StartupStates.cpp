#include "Sources/game/Startup/StartupStates.h"

#include "engine/assets/Assets.h"
#include "engine/host/Application.h"
#include "engine/host/Window.h"
#include "engine/reflection/Type.h"

namespace RiruzuraVozav::MainFSM {

void ReportStartupStop(std::string_view place, const std::exception_ptr& error) {
  engine::LogException(error, "The start-up stops in " + std::string(place));
  if (!engine::Window::IsShown()) engine::Application::Quit(1);
}

Task<> StartupState::RunToEnd() {
  try {
    co_await Run();
  } catch (...) {
    ReportStartupStop(Name(), std::current_exception());
    co_return;
  }
  EndState();
}

void ReloadState::Enter() { engine::Assets::LoadScene(engine::Scene::Active().Name()); }

}  // namespace RiruzuraVozav::MainFSM
