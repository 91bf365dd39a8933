/*
 * Runs the work of a start-up state and ends the state when it succeeds. An error is logged, shown
 * to the player where possible, and ends the game with exit code 1.
 */
#include "Sources/game/Startup/StartupStates.h"

#include "Sources/Common/Localization/Localizer.h"
#include "engine/assets/Assets.h"
#include "engine/host/Application.h"
#include "engine/host/Window.h"
#include "engine/reflection/Type.h"
#include "packages/base/Runtime/NativeDialogs/NativeAlertDialog.h"

namespace RiruzuraVozav::MainFSM {

static Task<> TellAndQuit(std::string why) {
  using namespace Base::NativeDialog;
  using Ortavia::Localization::Localizer;
  const std::string title = Localizer::Localize("cant_start", "The game can’t start");
  const int button = co_await New<NativeAlertDialog>()->ShowAsync({title, why, Eandroid_IconStatus::Alert});
  // A negative button counts as no answer from the dialog, so the window says the same text.
  if (button < 0) engine::Window::Say(title + ": " + why);
  engine::Application::Quit(1);
}

void ReportStartupStop(std::string_view place, const std::exception_ptr& error) {
  engine::LogException(error, "The start-up stops in " + std::string(place));
  if (engine::Application::IsQuitting()) return;
  // Without a window the dialog isn't tried, and the game ends at once.
  if (!engine::Window::IsShown()) return engine::Application::Quit(1);
  TellAndQuit(engine::Describe(error)).Forget();
}

Task<> StartupState::RunToEnd() {
  try {
    co_await Run();
  } catch (...) {
    ReportStartupStop(Name(), std::current_exception());
    // Leaves without EndState, so the machine isn't sent on to the next state.
    co_return;
  }
  EndState();
}

void ReloadState::Enter() { engine::Assets::LoadScene(engine::Scene::Active().Name()); }

}  // namespace RiruzuraVozav::MainFSM
