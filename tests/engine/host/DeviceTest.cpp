#include "engine/host/Device.h"

#include "engine/host/Screen.h"
#include "engine/storage/Files.h"
#include "tests/engine/Running.h"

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
