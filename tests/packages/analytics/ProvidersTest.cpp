#include "engine/core/Strings.h"
#include "engine/sdk/StandIns.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProvider.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProxy.h"
#include "packages/analytics/Runtime/ParametersProviders/DeviceInfoProvider.h"
#include "tests/engine/Running.h"
#include "tests/packages/analytics/Recorder.h"

using namespace engine;
using namespace RiruzuraVozav;
using namespace RiruzuraVozav::AnalyticService;

class ProvidersTest : public testing::Test, protected Driver {
 protected:
  Ref<Base::DecoratedLogger> logger = Base::MakeAreaLogger("[Analytics]", "", "");
};

TEST_F(ProvidersTest, TheDeviceIsDescribedAsItIsNow) {
  auto device = New<DeviceInfoProvider>(logger);
  EXPECT_EQ(Join(device->ParametersId(), " "),
            "gpu_name_at_device cpu_name_at_device total_ram_at_device total_gpu_ram_at_device device_name "
            "device_model device_os_name device_os_version device_gpu device_cpu device_total_ram "
            "device_total_gpu_ram device_storage_available game_quality_settings");
  DeviceProfile profile = Device::Profile();
  // The profile changes after the provider was made, so 4096 can only come back if the value is
  // read at the time of the call.
  profile.memoryMegabytes = 4096;
  Device::SetProfile(profile);
  EXPECT_EQ(device->GetValue("device_total_ram").AsWhole(), 4096);
  EXPECT_GT(device->GetValue("device_storage_available").AsWhole(), 0);
  device->SetValue("game_quality_settings", "Ultra");
  EXPECT_EQ(device->GetValue("game_quality_settings").AsText(), "Ultra");
  // A name that is not among the ParametersId is refused both for writing and for reading.
  EXPECT_THROW(device->SetValue("colour", "red"), AnalyticsServiceException);
  EXPECT_THROW(device->GetValue("colour"), AnalyticsServiceException);
}

TEST_F(ProvidersTest, TheAttributionServiceKnowsTheSessionAndGetsEventsByTheirToken) {
  sdk::StandInAttribution& attribution = sdk::StandIns::Attribution();
  auto container = New<EventsContainer>();
  auto profile = New<EventProfile>();
  profile->eventId = "Race";
  profile->providers = {"Adjust", "Log"};
  profile->customAttributes = {{"adjust-token", "abc123"}};
  container->eventProfiles = {profile};
  container->usedEvents = {"Race"};
  auto service = New<AnalyticsService>(logger, container);
  auto provider = New<AdjustProvider>(sdk::AttributionConfig{.appToken = "app"}, logger);
  auto log = New<Recorder>("Log");
  // Set before Initialize, so this provider holds nothing up.
  log->ready.Set();
  service->RegisterAnalyticsProvider(provider).RegisterAnalyticsProvider(log);
  service->Initialize(nullptr).Forget();
  attribution.attributionId = "";
  Frames(2);
  EXPECT_EQ(provider->CachedAdid(), "");
  attribution.SessionSucceeded("id of the device");
  // An empty id must not wipe the one learnt before it.
  attribution.SessionSucceeded("");
  EXPECT_EQ(provider->CachedAdid(), "id of the device");

  // The token comes from the "adjust-token" attribute of the profile, and each value travels as
  // text: 3 as "3", false as "0" and null as "null".
  service->SendEvent("Race", {{"place", 3}, {"won", false}, {"club", nullptr}});
  ASSERT_EQ(attribution.events.size(), 1u);
  EXPECT_EQ(attribution.events[0].token, "abc123");
  EXPECT_EQ(attribution.events[0].callbackParameters,
            (sdk::TextPairs{{"place", "3"}, {"won", "0"}, {"club", "null"}}));

  EXPECT_EQ(attribution.parameters["sid"], log->events[0]->SessionId);
  Application::SetPaused(true);
  // An hour spent in the pause is long enough for a new session, and the "sid" parameter has to
  // follow it by the time of the next event.
  clock.Advance(3600);
  Application::SetPaused(false);
  service->SendEvent("Race");
  EXPECT_NE(log->events[1]->SessionId, log->events[0]->SessionId);
  EXPECT_EQ(attribution.parameters["sid"], log->events[1]->SessionId);
  service->Dispose();
}
