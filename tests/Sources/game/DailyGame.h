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
  /// Somebody who has completed so many levels. With PICTURES=Russian he takes some, on a tablet.
  explicit DailyGame(int completedLevels, bool knowsQuests = true)
      : RaceGame(OptionsFor(completedLevels, knowsQuests)) {
    WaitForTime();
  }
  void Restart() {
    End();
    Start();
    OwnBackend::Start();
    WaitForTime();
  }

  /// The game was away for so long.
  void Wait(double seconds) {
    clock.Advance(seconds);
    Seconds(0.5);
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
  static Options OptionsFor(int levels, bool knowsQuests) {
    Options options{.bosses = true};
    if (const char* language = std::getenv("PICTURES")) {
      options.picture = true;
      options.device.language = language;
      options.device.screenWidth = 1440;
      options.device.screenHeight = 1920;
    }
    options.beforeTheFirstFrame = [levels, knowsQuests] {
      engine::Preferences::SetText(
          "PlayerProfile", engine::Format(R"({{"m_PlayedLevelsCount":{0},"m_PlayedLevelsMainCount":{0},)"
                                          R"("specialLevelsPlayerData":{{"announceWasPresented":true}},)"
                                          R"("dailyQuestsPlayerData":{{"announceWasPresented":{1}}}}})",
                                          levels, knowsQuests ? "true" : "false"));
      OwnBackend::Start();
    };
    return options;
  }
};

}  // namespace Ortavia::Velodash
