// The real game with a server that tells the time, without which no live event begins.
#pragma once

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/RunFrames.h"

namespace Ortavia::Velodash {

class EventGame : public RaceGame {
 public:
  /// `event` begins as soon as `open` has seen to it.
  EventGame(std::string_view event, const std::function<void()>& open)
      : RaceGame({.picture = std::getenv("PICTURES") != nullptr, .beforeTheFirstFrame = &OwnBackend::Start}) {
    EXPECT_TRUE(RunFramesUntil([] {
      UnixTimeProvider::Instance()->GetUnixTimeFromServer({});
      return UnixTimeProvider::Instance()->IsTimeReceived();
    }));
    open();
    WaitUntil(
        [&] {
          const auto found = The::LiveOpsEventsService()->GetEventById(event);
          return found && found->IsEventTriggered();
        },
        "the event");
  }
  /// To look at, when PICTURES is set.
  void Picture(const std::string& name) {
    if (std::getenv("PICTURES")) RaceGame::Picture(name);
  }
};

}  // namespace Ortavia::Velodash
