// Downloads of the background go on when the network suits them again.
#include "packages/bundles/Runtime/Implementation/PollingNetworkReachabilityProvider.h"
#include "packages/bundles/Runtime/Implementation/SoftBundleResumeController.h"
#include "tests/engine/Running.h"
#include "tests/support/ScriptedBundles.h"

using namespace engine;
using namespace RiruzuraVozav::Bundles;

// Joins the real provider and controller to a scripted service. The tests change just the device
// profile, and the provider has to notice that by itself while time passes.
class NetworkRecoveryTest : public Running {
 protected:
  using enum Reachability;
  void SetNetwork(Reachability network) {
    DeviceProfile device = Device::Profile();
    device.network = network;
    Device::SetProfile(device);
  }
  void Begin(Reachability network, bool wifiOnly) {
    SetNetwork(network);
    provider = New<PollingNetworkReachabilityProvider>(nullptr);
    controller = New<SoftBundleResumeController>(
        service, provider, LoaderConfiguration{.SoftBundlesWifiOnly = wifiOnly}, nullptr, nullptr);
    provider->Start();
    // The second Start must change nothing: the cases still expect a single load.
    provider->Start();
  }
  // The table below calls this after each case and the framework once more at the end, so both
  // objects must bear being disposed of twice.
  void TearDown() override {
    controller->Dispose();
    provider->Dispose();
  }
  Ref<ScriptedBundles> service = New<ScriptedBundles>();
  Ref<PollingNetworkReachabilityProvider> provider;
  Ref<SoftBundleResumeController> controller;
};

TEST_F(NetworkRecoveryTest, LoadsOnceFiveSecondsAfterTheNetworkSuits) {
  struct Case {
    const char* what;
    bool wifiOnly;
    std::vector<Reachability> networks;  // each for three seconds
    int loads;
  };
  // In the last case the network suits after 3 seconds, is lost at 6, before five seconds are
  // over, and suits again at 9, so the one load comes at about 14.
  for (const Case& c : {Case{"from the carrier to a LAN", true, {Carrier, LocalNetwork}, 1},
                        {"out and in again", true, {LocalNetwork, Carrier, LocalNetwork}, 1},
                        {"a carrier isn't enough", true, {Carrier, None, Carrier}, 0},
                        {"gone before it begins", true, {Carrier, LocalNetwork, Carrier}, 0},
                        {"any network", false, {None, Carrier}, 1},
                        {"it suited before", false, {Carrier, LocalNetwork}, 0},
                        {"the second change counts", false, {None, Carrier, None, Carrier}, 1}}) {
    SCOPED_TRACE(c.what);
    service->backgroundLoads = 0;
    Begin(c.networks.front(), c.wifiOnly);
    for (const Reachability network : c.networks) {
      // The first entry repeats what Begin has set, so it lasts three seconds like the others.
      SetNetwork(network);
      Seconds(3);
    }
    // The last network is just three seconds old here, two short of the wait.
    EXPECT_EQ(service->backgroundLoads, 0) << "too early";
    // Long enough for the rest of the wait, and for a wrong second load to show.
    Seconds(10);
    EXPECT_EQ(service->backgroundLoads, c.loads);
    TearDown();
  }
}

TEST_F(NetworkRecoveryTest, WaitsWhileTheGameStandsStill) {
  Begin(Carrier, true);
  SetNetwork(LocalNetwork);
  Time::SetScale(0);
  Seconds(20);
  // Twenty seconds with a time scale of zero bring no new poll, so the old network is still
  // reported.
  EXPECT_EQ(provider->CurrentReachability(), NetworkReachabilityState::ReachableViaCarrierDataNetwork);
  Time::SetScale(1);
  Seconds(8);
  EXPECT_EQ(service->backgroundLoads, 1);
  provider->Dispose();
  provider->Start();
  SetNetwork(None);
  Seconds(3);
  // Start after Dispose begins nothing, so the loss of the network goes unnoticed.
  EXPECT_EQ(provider->CurrentReachability(), NetworkReachabilityState::ReachableViaLocalAreaNetwork);
}
