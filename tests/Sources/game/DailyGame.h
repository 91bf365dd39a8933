// The real game with a server's time, for features that have something new each day.
#pragma once

#include "Sources/Common/Network/OwnBackend.h"
#include "engine/core/Format.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/Race/RaceGame.h"

namespace Ortavia::Velodash {

class DailyGame : public RaceGame {
 public:
  /// Somebody who has completed so many levels. With PICTURES=1 he takes some, in Russian on a tablet, and
  /// with PICTURES=phone in English on a phone.
  explicit DailyGame(int completedLevels, bool knowsQuests = true)
      : RaceGame(OptionsFor(completedLevels, knowsQuests)) {}

  /// For whoever wants to see it.
  void Look(const std::string& name) {
    if (std::getenv("PICTURES")) Picture(name);
  }

 private:
  static Options OptionsFor(int levels, bool knowsQuests) {
    Options options;
    options.picture = std::getenv("PICTURES") != nullptr;
    if (options.picture && std::getenv("PICTURES") != std::string_view("phone")) {
      options.device.language = "Russian";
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
