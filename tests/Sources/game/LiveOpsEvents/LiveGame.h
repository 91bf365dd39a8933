// The real game on a day with live events.
#pragma once

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "engine/core/Format.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/Level/RacesUntil.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/TestServer.h"

namespace Ortavia::Velodash {

/// Tells the game's time, whatever the device says.
struct TimeServer {
  TimeServer() {
    server.Answer("/runtime", [this](const TestServer::Request&) {
      const engine::DateTime time = engine::Time::UtcNow() + ahead;
      return TestServer::Reply{.body = engine::Format(R"({{"timestamp": {0}}})", time.UnixSeconds())};
    });
  }
  /// To the noon of a day of March 2026, from the next start on.
  void GoTo(int day) { ahead = engine::DateTime(2026, 3, day, 12) - engine::Time::UtcNow(); }

  TestServer server;
  engine::TimeSpan ahead;
  engine::Ref<PopupPriorityParameters> popups;  // until the game has found them so
};

/// Somebody with 20 races behind him and CanyonStorm before him, on a day of March 2026. Only popups with
/// `event` in their names come by themselves, however many.
struct LiveGame : TimeServer, RaceGame {
  explicit LiveGame(int day, std::string_view event = "UILiveOps", const engine::DeviceProfile& device = {})
      : RaceGame({.picture = std::getenv("PICTURES") != nullptr,
                  .device = device,
                  .beforeTheFirstFrame = [this, day, event] {
                    BackendHosts::Current()->time = server.Address("");
                    GoTo(day);
                    popups =
                        engine::Assets::Get<PopupPriorityParameters>("Parameters/PopupPriorityParameters");
                    std::erase_if(popups->_data, [&](const auto& view) {
                      return view.PopupTypeName.find(event) == std::string::npos;
                    });
                    popups->_limitOfViewsBetweenRaces = -1;
                    engine::Preferences::SetText(
                        "PlayerProfile",
                        engine::Format(R"({{"m_PlayedLevelsCount":20,"m_PlayedLevelsMainCount":{0}}})",
                                       RacesUntil("CanyonStorm")));
                  }}) {
    popups = nullptr;
    WaitForScreen<StartScreenUI>();
  }
  /// The same player on another day.
  void Restart(int day) {
    End();
    GoTo(day);
    Start();
    engine::Assets::UseSourcesOfBundles();
    BackendHosts::Current()->time = server.Address("");
    WaitForLevel();
    WaitForScreen<StartScreenUI>();
  }
  static engine::Ref<UIPopupWindowBase> Popup() { return The::UIController()->Popups().ActivePopup(); }
  void WaitForPopup(std::string_view name) {
    WaitUntil([&] { return Popup() && engine::TypeOf(*Popup()).name == name && Popup()->IsShown(); }, name);
  }
  /// What comes by itself, until nothing does for a while.
  std::string ClosePopups() {
    std::string names;
    for (double quiet = 0; quiet < 3; quiet += 0.1) {
      if (Popup() && Popup()->IsShown()) {
        names += std::string(engine::TypeOf(*Popup()).name) + " ";
        Popup()->Close();
        quiet = 0;
      }
      Seconds(0.1);
    }
    return names;
  }
  /// For the eye, when PICTURES is set.
  void Look(const std::string& name) {
    Seconds(1.5);
    if (std::getenv("PICTURES")) Picture(name);
  }
};

}  // namespace Ortavia::Velodash
