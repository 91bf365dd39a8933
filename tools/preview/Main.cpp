// Draws a window or a part of the interface into a picture, for those who author it:
//   build/release/preview UI/Screen/SettingsScreenUI settings.png
#include <cstdio>

#include "engine/assets/Assets.h"
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Screenshot.h"
#include "engine/ui/Canvas.h"

using namespace engine;

int main(int count, char** arguments) {
  if (count < 3) {
    std::fputs("usage: preview ADDRESS PICTURE.png [SECONDS]\n", stderr);
    return 2;
  }
  ManualClock clock(DateTime(638'000'000'000'000'000, TimeKind::Utc));
  Time::SetClock(&clock);
  Application::Start({.window = false});
  double seconds = count > 3 ? std::atof(arguments[3]) : 2;
  bool found = false;
  {
    Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
    canvas->Add<Canvas>();
    Ref<SceneObject> part = Assets::Get<SceneObject>(arguments[1]);
    found = bool(part);
    if (part) Instantiate(part, &canvas->transform())->SetActive(true);
    for (double time = 0; time < seconds; time += 0.02) {
      clock.Advance(0.02);
      FrameLoop::RunFrame();
    }
    if (found) Screenshot(arguments[2]);
  }
  Application::End();
  return found ? 0 : 1;
}
