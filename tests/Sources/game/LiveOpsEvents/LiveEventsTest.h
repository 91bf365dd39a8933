// Live events on any day of any year, without windows.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsBankVelodash.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/PlayerProfile/Records/LiveOpsEventSnapshot.h"
#include "tests/Sources/game/ProfileTest.h"

using namespace Ortavia::Velodash::LiveOpsEvents;

class LiveEventsTest : public ProfileTest {
 protected:
  explicit LiveEventsTest(std::string contentFolder = {});
  ~LiveEventsTest() override;

  /// Somebody who has completed so many levels, in a game that has just started.
  void Play(int levels);
  void StartAgain();
  /// As "2026-03-06 00:15:00" in UTC, never back. What runs is looked at then.
  void GoTo(std::string_view time);
  /// As it is done every second.
  void Check() { lifecycle_->focus(true); }

  static LiveOpsEventsService& events() { return *The::LiveOpsEventsService(); }
  static bool Runs(std::string_view id);
  static Ref<LiveOpsEvent> EventOf(std::string_view id);  // also one that doesn't run
  /// What the profile holds of running events: "case_chase 03/06/2026 00:15:00 to 03/06/2026 23:45:00", a
  /// line each. Money on the road, which always runs, is left out.
  static std::string Snapshots();

  std::string told;  // "+case_chase -case_chase 23:45 ": what began and ended

 private:
  struct Lifecycle final : Object, base::IAppLifecycleProvider {
    Event<bool> pause, focus;
    Event<> quit;
    Event<bool>& OnAppPause() override { return pause; }
    Event<bool>& OnAppFocus() override { return focus; }
    Event<>& OnAppQuit() override { return quit; }
  };
  void Begin();
  void End();
  Ref<Lifecycle> lifecycle_;
};
