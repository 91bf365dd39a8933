// Draws a window or a part of the interface into a picture, for those who author it:
//   build/release/preview UI/Screen/SettingsScreenUI settings.png
//   build/release/preview UI/Screen/SettingsScreenUI settings.png 2 Russian
#include <cstdio>

#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/Common/Localization/Localizer.h"
#include "engine/assets/Assets.h"
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Screenshot.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using namespace engine;
using namespace Ortavia::Localization;

static void Speak(const char* language) {
  Localizer::SetProvider(New<DefaultLocalizationProvider>(
      Assets::Get<LocalizationDataConfig>("DataBanks/LocalizationDataConfig"),
      RiruzuraVozav::Base::MakeAreaLogger("[Texts]", "", ""),
      LocaleLanguageExtensions::ToLocaleLanguage(language)));
}

/// What lies behind windows without a background of their own.
static void MakeRoad() {
  auto track = Assets::Get<SceneObject>("Tracks/Coast"),
       model = Assets::Get<SceneObject>("Models/Cars/Wedge");
  if (!track || !model) return;
  Instantiate(track);
  Ref<SceneObject> start = Scene::FindObject("Piece00");  // from there the road runs along z
  Vec3 middle = start ? start->transform().Position() : Vec3(0);
  Instantiate(model)->transform().SetPosition(middle + Vec3(0, 0, 2.6f));
  auto camera = SceneObject::Make("Camera")->Add<Camera>();
  camera->SetFieldOfView(62);
  camera->transform().SetPose(middle + Vec3(0, 2.9f, -6.8f), Euler(4, 0, 0));
}

int main(int count, char** arguments) {
  if (count < 3) {
    std::fputs("usage: preview ADDRESS PICTURE.png [SECONDS [LANGUAGE]]\n", stderr);
    return 2;
  }
  ManualClock clock(DateTime(638'000'000'000'000'000, TimeKind::Utc));
  Time::SetClock(&clock);
  Application::Start({.window = false});
  double seconds = count > 3 ? std::atof(arguments[3]) : 2;
  bool found = false;
  {
    Speak(count > 4 ? arguments[4] : "English");
    Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
    canvas->Add<Canvas>();
    Ref<SceneObject> part = Assets::Get<SceneObject>(arguments[1]);
    found = bool(part);
    MakeRoad();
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
