// A player's progress without the rest of the game, for programs that are killed.
#pragma once

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/host/Application.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/support/KilledProgram.h"

struct SavedGame {
  explicit SavedGame(const std::filesystem::path& folder) {
    Application::Start({.window = false, .picture = false, .dataFolder = folder});
    logger = base::MakeAreaLogger("[Test]", "", "");
    PlayerProfile::Load(logger, frames);
  }
  ~SavedGame() {
    frames = nullptr;
    logger = nullptr;
    Application::End();
  }
  Ref<base::ILogger> logger;
  Ref<Updates> frames = New<Updates>();
};

/// Nothing is logged while it lives.
struct Silence : LogHandler {
  Silence() : before(SetLogHandler(this)) {}
  ~Silence() override { SetLogHandler(before); }
  void Write(const LogEntry&) override {}
  LogHandler* before;
};
