/*
 * Builds and tears down a live events service on top of a test profile and a clock that tests move
 * by hand. Begin fetches the time from an own backend, adds the listeners that write into told and
 * creates the service; End saves the profile and disposes the service, so it needs a Begin before
 * it. Play and StartAgain put a new or a restarted profile between the two. GoTo moves the clock
 * and runs a check, after which Runs, EventOf and Snapshots tell what came of it.
 */
#include "tests/Sources/game/LiveOpsEvents/LiveEventsTest.h"

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "tests/support/RunFrames.h"

using Ortavia::UnixTimeProvider;

LiveEventsTest::LiveEventsTest(std::string contentFolder) : ProfileTest(std::move(contentFolder)) { Begin(); }
LiveEventsTest::~LiveEventsTest() {
  End();
  TakeLog();
}

void LiveEventsTest::Begin() {
  Ortavia::OwnBackend::Start();
  ASSERT_TRUE(RunFramesUntil([] {  // while the clock stands still
    UnixTimeProvider::Instance()->GetUnixTimeFromServer({});
    return UnixTimeProvider::Instance()->IsTimeReceived();
  }));
  // An answer that is on its way while the test moves the clock would set it back.
  Ortavia::BackendHosts::Current()->time = "http://127.0.0.1:9";
  auto views = New<PopupPriorityParameters>();
  The::SetViewTriggerService(New<ViewTriggerService>(views, New<ViewProcessorFactory>(views, nullptr)));
  The::SetMiscLogger(logger());
  lifecycle_ = New<Lifecycle>();
  // The listeners come before the service, so that what begins while it is created is told too.
  The::EventManager()->EventLiveOpsEventTriggered() +=
      {lifecycle_, [this](const Ref<ILiveOpsEvent>& event) { told += "+" + std::string(event->Id()) + " "; }};
  The::EventManager()->EventLiveOpsEventCompleted() +=
      {lifecycle_, [this](const Ref<ILiveOpsEvent>& event, DateTime time) {
         told += "-" + std::string(event->Id()) + time.ToText(" HH:mm ");
       }};
  The::SetLiveOpsEventsService(
      New<LiveOpsEventsService>(The::EventManager(), lifecycle_, BankOf<LiveOpsEventsBankVelodash>(),
                                The::PlayerProfile(), logger(), UnixTimeProvider::Instance()));
  Check();
}

void LiveEventsTest::End() {
  FrameEnds();  // the profile is saved
  events().Dispose();
  The::SetLiveOpsEventsService(nullptr);
  lifecycle_ = nullptr;
}

void LiveEventsTest::Play(int levels) {
  End();
  // Doubled braces are Format's way to write a plain one, and {0} puts the same number into both
  // counts.
  StartWith(Format(R"({{"m_PlayedLevelsCount":{0},"m_PlayedLevelsMainCount":{0}}})", levels));
  Begin();
}

void LiveEventsTest::StartAgain() {
  End();
  Restart();
  Begin();
}

void LiveEventsTest::GoTo(std::string_view time) {
  const DateTime target = *DateTime::TryParseExact(time, "yyyy-MM-dd HH:mm:ss");
  // The clock takes a step, not a time, so the target is turned into its distance from now.
  clock.Advance((target - UnixTimeProvider::Instance()->DateTime()).TotalSeconds());
  Check();
}

Ref<LiveOpsEvent> LiveEventsTest::EventOf(std::string_view id) {
  for (const auto& event : events().GetAllEvents()) {
    if (event->Id() == id) return event;
  }
  return nullptr;
}

bool LiveEventsTest::Runs(std::string_view id) {
  const Ref<ILiveOpsEvent> event = events().GetEventById(id);
  // An unknown id gives false, and an event has to be both active and triggered to count as
  // running.
  return event && event->IsEventActive() && event->IsEventTriggered();
}

std::string LiveEventsTest::Snapshots() {
  std::string all;
  for (const auto& snapshot : profile().LiveOpsEventsSnapshots()) {
    if (snapshot->EventId != "collectable_currency")
      all += snapshot->EventId + " " + snapshot->_startTime + " to " + snapshot->_endTime + "\n";
  }
  return all;
}
