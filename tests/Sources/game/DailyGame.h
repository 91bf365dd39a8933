// The real game with a server's time, for features that have something new each day.
#pragma once

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "engine/core/Format.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/Race/RaceGame.h"

namespace Ortavia::Velodash {

class DailyGame : public RaceGame {
 public:
  /// Somebody who has completed so many levels. Only one popup comes by itself, or none. With
  /// PICTURES=Russian he takes some, on a tablet.
  explicit DailyGame(
      int completedLevels, std::string popup = {}, bool isOnline = true, void (*beforeEachStart)() = [] {},
      std::string contentFolder = {})
      : RaceGame(OptionsFor(completedLevels, std::move(popup), isOnline, beforeEachStart,
                            std::move(contentFolder))),
        beforeEachStart_(beforeEachStart) {
    if (isOnline) WaitForTime();
  }
  void Restart() {
    End();
    Start();
    beforeEachStart_();
    OwnBackend::Start();
    WaitForTime();
  }
  /// For whoever wants to see it.
  void Look(const std::string& name) {
    if (std::getenv("PICTURES")) Picture(name);
  }

 private:
  void WaitForTime() {
    WaitUntil(
        [] { return The::DailyQuestsManager() && The::DailyQuestsManager()->IsDailyQuestsTimeInSync(); },
        "the server's time", 30);
  }
  static Options OptionsFor(int levels, std::string popup, bool isOnline, void (*beforeEachStart)(),
                            std::string contentFolder) {
    Options options{.bosses = true, .contentFolder = std::move(contentFolder)};
    if (const char* language = std::getenv("PICTURES")) {
      options.picture = true;
      options.device.language = language;
      options.device.screenWidth = 1440;
      options.device.screenHeight = 1920;
    }
    auto popups =
        std::make_shared<engine::Ref<PopupPriorityParameters>>();  // held until the game finds them so
    options.beforeTheFirstFrame = [=] {
      beforeEachStart();
      *popups = engine::Assets::Get<PopupPriorityParameters>("Parameters/PopupPriorityParameters");
      std::erase_if((*popups)->_data, [&](const auto& view) { return view.PopupTypeName != popup; });
      engine::Preferences::SetText(
          "PlayerProfile",
          engine::Format(R"({{"m_PlayedLevelsCount":{0},"m_PlayedLevelsMainCount":{0}}})", levels));
      if (isOnline) OwnBackend::Start();
    };
    return options;
  }
  void (*const beforeEachStart_)();
};

}  // namespace Ortavia::Velodash
