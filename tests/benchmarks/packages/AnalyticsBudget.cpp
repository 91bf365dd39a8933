/*
 * Measures how long the main thread is kept busy by analytics events and holds each time against a
 * budget. The first block fills one cache and saves it in several ways, each measure going on with
 * what the last one left. The second sends events through a service to a recorder. The application
 * starts before both blocks and ends after them, so cache and service are gone by then.
 */
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/EventsCache.h"
#include "packages/analytics/Runtime/EventsContainer.h"
#include "packages/analytics/Runtime/Implementation/AnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/benchmarks/Budget.h"
#include "tests/packages/analytics/Recorder.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace RiruzuraVozav;
using namespace RiruzuraVozav::AnalyticService;

namespace {

/// With as many parameters as those of a race.
Ref<IEvent> SomeEvent(int number) {
  Parameters parameters;
  for (int i = 0; i < 40; ++i) parameters["parameter_" + std::to_string(i)] = number + i * 0.5f;
  return New<AnalyticService::Event>("LevelEnd", EventType::Generic, std::vector<std::string>{"Tarnwick"},
                                     parameters, Attributes(), 1'800'000'000'000, "session",
                                     std::to_string(number), "cedid", 7);
}

const Benchmark analytics([] {
  TemporaryFolder folder;
  Application::Start({.window = false, .picture = false, .dataFolder = folder.path});
  auto logger = Base::MakeAreaLogger("[Analytics]", "", "");
  {
    auto cache = New<EventsCache>(logger, "Test", 10'000);
    for (int i = 0; i < 10'000; ++i) cache->Add({SomeEvent(i)});
    // Only the start of the save and the last frame count, as end is overwritten by each frame.
    // The frames before merely wait for the writing.
    auto save = [&] {
      cache->Add({SomeEvent(10'000)});
      Task<> saving;
      const double begin = SecondsOf([&] { saving = cache->SaveAsync(); });
      double end = 0;
      while (!saving.Done()) end = SecondsOf(FrameLoop::RunFrame);
      return begin + end;
    };
    save();  // loads first
    CheckBudget("the main thread saves one more of 10,000 events", 0.2, "ms", BestOf(10, save));
    auto saveAll = [&] {
      // One event goes before save adds one, so the number doesn't grow from round to round.
      cache->Remove(cache->Oldest(1));
      return save();
    };
    CheckBudget("the main thread saves 10,000 events", 2, "ms", BestOf(10, saveAll));
    CheckBudget("a pause saves 10,000 events", 70, "ms", BestOf(3, [&] {
                  // Gives Save something new to write; adding it stays outside the measured time.
                  cache->Add({SomeEvent(10'000)});
                  return SecondsOf([&] { cache->Save(); });
                }));
    // Made once beforehand, so that building its 40 parameters isn't measured.
    const auto event = SomeEvent(1);
    CheckBudget("an event with 40 parameters is kept", 50, "us", TimeOf([&] { cache->Add({event}); }));
  }
  {
    auto container = New<EventsContainer>();
    auto profile = New<EventProfile>();
    profile->eventId = "LevelEnd";
    // The same name as the recorder's below, as the event id is the one that SendEvent gets.
    profile->providers = {"Tarnwick"};
    container->eventProfiles = {profile};
    container->usedEvents = {"LevelEnd"};
    auto service = New<AnalyticsService>(logger, container);
    auto recorder = New<Recorder>("Tarnwick");
    recorder->ready.Set();
    service->RegisterAnalyticsProvider(recorder);
    service->Initialize(nullptr).Forget();
    FrameLoop::RunFrame();
    const Parameters parameters = SomeEvent(1)->Parameters();
    CheckBudget("an event with 40 parameters", 7, "us", TimeOf([&] {
                  service->SendEvent("LevelEnd", parameters);
                  // Without this the recorder would pile up the events of all rounds. Its cost is
                  // part of the measure.
                  recorder->events.clear();
                }));
    service->Dispose();
  }
  Application::End();
});

}  // namespace
