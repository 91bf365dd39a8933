/*
 * Runs the sender of level performance events on simulated frames and reads what arrives in a
 * Recorder. The fixture builds a service whose single event profile leads to that Recorder. One
 * test follows the moments at which events go out, through cancelling and starting again, and the
 * other feeds frames of chosen lengths and checks the figures worked out from them.
 */
#include "packages/analytics/Runtime/TechPerformanceEventSender.h"

#include "tests/engine/Running.h"
#include "tests/packages/analytics/Recorder.h"

using namespace engine;
using namespace RiruzuraVozav;
using namespace RiruzuraVozav::AnalyticService;

class TechPerformanceTest : public testing::Test, protected Driver {
 protected:
  // The recorder is made ready and registered before Initialize, and one frame then lets the start
  // finish, so events sent by a test reach it.
  TechPerformanceTest() {
    auto container = New<EventsContainer>();
    auto profile = New<EventProfile>();
    profile->eventId = "LevelTechPerformance";
    profile->providers = {"Log"};
    container->eventProfiles = {profile};
    container->usedEvents = {profile->eventId};
    service = New<AnalyticsService>(logger, container);
    recorder->ready.Set();
    service->RegisterAnalyticsProvider(recorder);
    service->Initialize(nullptr).Forget();
    Frames(1);
  }
  ~TechPerformanceTest() override { service->Dispose(); }
  double Value(const IEvent& event, const char* key) { return event.Parameters().at(key).AsReal(); }
  // Joins the "timing_id" of the events so far, each followed by a space, so one comparison shows
  // both their number and their order.
  std::string Moments() {
    std::string all;
    for (const Ref<IEvent>& event : recorder->events) {
      all += ParametersConverter::ToString(event->Parameters().at("timing_id")) + " ";
    }
    return all;
  }

  Ref<Base::DecoratedLogger> logger = Base::MakeAreaLogger("[Analytics]", "", "");
  Ref<Recorder> recorder = New<Recorder>("Log");
  Ref<AnalyticsService> service;
};

TEST_F(TechPerformanceTest, ALevelThatEndsAfterSevenSecondsIsSummedUpFourTimes) {
  auto sender = New<TechPerformanceEventSender>(logger, service);
  CancelSource level;
  Task<> run = sender->SendEvents(level.Token());
  run.Forget();
  EXPECT_EQ(Moments(), "0 ");
  // A second call during a run is refused with a log line and adds no second "0".
  sender->SendEvents(level.Token()).Forget();
  EXPECT_NE(TakeLog().find("already is in progress"), std::string::npos);
  Seconds(7);
  level.Cancel();
  Frames(2);
  EXPECT_TRUE(run.Done());
  // Time that passes after the cancel brings no further event.
  Seconds(5);
  EXPECT_EQ(Moments(), "0 1 3 5 ");

  CancelSource next;
  sender->SendEvents(next.Token()).Forget();
  EXPECT_EQ(Moments(), "0 1 3 5 0 ");
  next.Cancel();
}

TEST_F(TechPerformanceTest, TheLowestAndTheHighestAreAveragesOfAFewSamples) {
  TechPerformanceEventOptions options;
  // The frames below add up to 0.2 + 1.88 + 0.003 = 2.083 seconds, so 2.09 falls within the last
  // one, after the 100 samples. The event names this moment by its whole seconds, "2".
  options.SendingMomentsSeconds = {2.09f};
  options.SampleCaptureFramesInterval = 1;
  auto sender = New<TechPerformanceEventSender>(logger, service, options);
  Frames(1, 0.02);
  sender->SendEvents({}).Forget();  // the first of 100 samples
  Frames(2, 0.1);                   // 10 a second
  Frames(94, 0.02);
  Frames(3, 0.001);  // more than 240 count as 240
  Frames(1, 0.02);
  ASSERT_EQ(recorder->events.size(), 1u);
  const IEvent& event = *recorder->events[0];
  EXPECT_EQ(Moments(), "2 ");
  EXPECT_NEAR(Value(event, "median_fps"), 50, 0.01);
  // The three lowest samples count: two slow frames at 10 and one ordinary frame at 50, about
  // 23.3. The three highest are all held at 240.
  EXPECT_NEAR(Value(event, "min_fps"), (10 + 10 + 50) / 3., 0.01);
  EXPECT_NEAR(Value(event, "max_fps"), 240, 0.01);
  EXPECT_GT(Value(event, "min_ram_used"), 1);
  EXPECT_LE(Value(event, "min_ram_used"), Value(event, "max_ram_used"));
  EXPECT_NEAR(Value(event, "ram_available") + Value(event, "max_ram_used"), Device::Profile().memoryMegabytes,
              50);
  // A factor this large is refused when the sender is made, not when it first sends.
  options.MinFactor = 0.99f;
  EXPECT_THROW(New<TechPerformanceEventSender>(logger, service, options), InvalidRangeOperationException);
}
