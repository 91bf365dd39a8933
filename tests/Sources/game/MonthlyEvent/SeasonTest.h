// Seasons of a test's own, by a clock of its own.
#pragma once

#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/MonthlyEvent/MonthlyEventService.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/support/ScriptedBundles.h"

using namespace Ortavia::Velodash::MonthlyEvent;

// A clock that stands still until a test moves it. Both forms of the time come from the same
// value, so they can't disagree.
struct ServerTime final : Object, Ortavia::ITimeProvider {
  int64_t UnixTime() const override { return now.UnixSeconds(); }
  engine::DateTime DateTime() const override { return now; }
  bool IsTimeReceived() const override { return isReceived; }
  Event<>& OnTimeReceived() override { return onReceived; }

  engine::DateTime now;
  // A plain flag: changing it doesn't raise onReceived, which a test does itself.
  bool isReceived = true;
  Event<> onReceived;
};

class SeasonTest : public ProfileTest {
 protected:
  explicit SeasonTest(std::string contentFolder = {});
  ~SeasonTest() override;

  /// "seasons": the members of each, without its type.
  void Play(const std::vector<std::string>& seasons, const std::string& now);
  /// The game again, with all that was saved.
  void StartAgain();
  // The text has no zone, so it is marked as UTC here.
  void SetTime(const std::string& now) { time->now = engine::DateTime::Parse(now).WithKind(TimeKind::Utc); }
  void ShowStartScreen();

  // Asks the service anew each time. Empty when no season is current, or when the current event is
  // of another type.
  Ref<DefaultMonthlyEvent> season() const {
    return As<DefaultMonthlyEvent>(The::MonthlyEventService()->CurrentEvent());
  }
  static void PickUp(int tokens);

  // Made with the fixture, so a test can change the clock before Play.
  Ref<ServerTime> time = New<ServerTime>();
  Ref<RiruzuraVozav::Bundles::ScriptedBundles> bundles = New<RiruzuraVozav::Bundles::ScriptedBundles>();

 private:
  void Begin();
  // Kept for Begin, which builds new configurations from these texts after each restart.
  std::vector<std::string> seasons_;
};
