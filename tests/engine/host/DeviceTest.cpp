#include "engine/host/Device.h"

#include "engine/host/Network.h"
#include "engine/host/Screen.h"
#include "engine/storage/Files.h"
#include "tests/engine/Running.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;

namespace {

class DeviceTest : public Running {};

TEST_F(DeviceTest, IsAPortraitPhoneUntilAFileSaysOtherwise) {
  EXPECT_EQ(Device::Profile().platform, "Android");
  EXPECT_FALSE(Device::Profile().editor);
  EXPECT_EQ(Screen::Size(), Vec2(1080, 1920));
  End();

  TemporaryFolder folder;
  std::string file = folder.path / "tablet.json";
  Files::Write(file,
               R"({"graphics": "Adreno (TM) 640", "network": "None", "screenWidth": 1200, "notchTop": 90})");
  Application::Start({.window = false, .picture = false, .dataFolder = folder.path, .deviceProfile = file});
  EXPECT_EQ(Device::Profile().graphics, "Adreno (TM) 640");
  EXPECT_EQ(Device::Profile().network, Reachability::None);
  EXPECT_EQ(Device::Profile().processors, 8);
  EXPECT_EQ(Screen::Size(), Vec2(1200, 1920));
  EXPECT_EQ(Screen::SafeArea(), Rect(0, 0, 1200, 1830));

  Screen::SetResolution(600, 960, Screen::Mode());
  EXPECT_EQ(Screen::SafeArea(), Rect(0, 0, 600, 915));
  Application::End();

  Files::Write(file, R"({"screenWidth": 0})");
  EXPECT_THROW(Application::Start({.window = false, .picture = false, .deviceProfile = file}), ArgumentError);
  Files::Write(file, R"({"graphic": "misspelt"})");
  EXPECT_THROW(Application::Start({.window = false, .picture = false, .deviceProfile = file}), Error);
}

TEST_F(DeviceTest, KeepsItsIdentityFromStartToStart) {
  std::string id = Device::InstallationId();
  EXPECT_EQ(id.size(), 36u);
  End();
  Start();
  EXPECT_EQ(Device::InstallationId(), id);
}

TEST(NetworkTest, IsThereWhenARouteLeadsOut) {
  const std::string cable = "eth0\t00000000\t010200C0\t0003\t0\t0\t0\t00000000\t0\t0\t0\n",
                    modem = "wwan0\t00000000\t010200C0\t0003\t0\t0\t700\t00000000\t0\t0\t0\n",
                    neighbours = "docker0\t000011AC\t00000000\t0001\t0\t0\t0\t0000FFFF\t0\t0\t0\n",
                    zeros(32, '0'),
                    before = " 00 " + zeros + " 00 fe80000000000000000000000000000a 00000400 ",
                    cable6 = zeros + before + "00000004 00000000 00000003     eth0\n",
                    refused6 = zeros + before + "00000001 00000000 00200200       lo\n";
  const struct {
    std::string ip4, ip6;
    Reachability expected;
  } cases[]{
      {"", "", Reachability::None},
      {neighbours, refused6, Reachability::None},
      {neighbours + cable, "", Reachability::LocalNetwork},
      {"wlp2s0\t0001A8C0\t00000000\t0001\t0\t0\t600\t00FFFFFF\t0\t0\t0\n", "", Reachability::LocalNetwork},
      {"eth0\t0000FEA9\t00000000\t0001\t0\t0\t1000\t0000FFFF\t0\t0\t0\n", "", Reachability::None},
      {modem, refused6, Reachability::Carrier},
      {cable + modem, "", Reachability::LocalNetwork},
      {"", refused6 + cable6, Reachability::LocalNetwork}};
  const std::string header = "Iface\tDestination\tGateway \tFlags\tRefCnt\tUse\tMetric\tMask\n";
  for (const auto& [ip4, ip6, expected] : cases)
    EXPECT_EQ(Network::ByRoutes(header + ip4, ip6), expected) << ip4 << ip6;

  TemporaryFolder devices;
  std::filesystem::create_directories(devices.path / "br0/brif/enp3s0");
  std::filesystem::create_directories(devices.path / "virbr0/brif/vnet0");
  for (const auto& [bridge, expected] :
       {std::pair("br0", Reachability::LocalNetwork), {"virbr0", Reachability::None}}) {
    const std::string route = "\t0001A8C0\t00000000\t0001\t0\t0\t600\t00FFFFFF\t0\t0\t0\n";
    EXPECT_EQ(Network::ByRoutes(header + bridge + route, "", devices.path), expected) << bridge;
  }
}

TEST_F(DeviceTest, HasRoomAndAClipboardAndOpensNothingUnseen) {
  EXPECT_GT(Device::FreeDiskSpace(), 0);
  EXPECT_GE(Device::TotalDiskSpace(), Device::FreeDiskSpace());
  Device::SetClipboard("ADID: 12");
  EXPECT_EQ(Device::Clipboard(), "ADID: 12");
  EXPECT_FALSE(Device::OpenLink("https://example.invalid"));
  EXPECT_FALSE(Device::OpenLink("file:///etc/passwd"));
  EXPECT_EQ(Device::OpenedLink(), "https://example.invalid");
}

}  // namespace
