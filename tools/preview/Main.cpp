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
#include "engine/render/Screenshot.h"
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
