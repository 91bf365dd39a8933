#include "Sources/Common/Debug/GizmosDrawers.h"
#include "Sources/Common/Debug/MyDebugTools.h"
#include "Sources/Common/Debug/OVLogger.h"
#include "engine/render/DebugLines.h"
#include "tests/engine/Running.h"

using namespace engine;

class DebugTest : public Running {
 protected:
  static void LookOn(bool editor) {
    DeviceProfile profile = Device::Profile();
    profile.editor = editor;
    Device::SetProfile(profile);
  }
};

TEST_F(DebugTest, ValuesAreWrittenALineEach) {
  EXPECT_EQ(MyDebugTools::GetValuesAsString(std::vector{7, 8}, true), "0: 7\n1: 8\n");
  MyDebugTools::DebugLogCollection(std::vector<int>{}, false, false);
  EXPECT_EQ(TakeLog(), "");
  MyDebugTools::DebugLogCollection(std::vector<int>{});
  EXPECT_EQ(TakeLog(), "\n");
  MyDebugTools::DebugStringChars("Aд");
  EXPECT_EQ(TakeLog(), "A  65\nд  1076\n\n");
}

TEST_F(DebugTest, LinesAreSeenForAWhileAndOnlyByDevelopers) {
  MyDebugTools::DrawCross({1, 2, 3}, 2, {1, 0, 0, 1}, 0.5f);
  EXPECT_TRUE(DebugLines::Lines().empty());
  LookOn(true);
  MyDebugTools::DrawCross({1, 2, 3}, 2, {1, 0, 0, 1}, 0.5f);
  ASSERT_EQ(DebugLines::Lines().size(), 2u);
  EXPECT_EQ(DebugLines::Lines()[0].from, Vec3(1, 4, 3));
  EXPECT_EQ(DebugLines::Lines()[1].from, Vec3(-1, 2, 3));
  Seconds(0.4);
  EXPECT_EQ(DebugLines::Lines().size(), 2u);
  Seconds(0.2);
  EXPECT_TRUE(DebugLines::Lines().empty());
}

TEST_F(DebugTest, ADrawersTimeBeginsWhenItIsFirstSeen) {
  auto axes = New<AxisGizmoDrawer>(Mat4(1), 1.f, 0.1f, 2.f);
  GizmosDrawersExtensions::StartDrawing(axes);
  Seconds(5);
  EXPECT_FALSE(axes->StopGizmosDrawing());
  LookOn(true);
  Seconds(1);
  EXPECT_EQ(DebugLines::Lines().size(), 3u * (1 + 3 * 16));
  EXPECT_FALSE(axes->StopGizmosDrawing());
  Seconds(1.1);
  EXPECT_TRUE(axes->StopGizmosDrawing());
  EXPECT_TRUE(DebugLines::Lines().empty());
  EXPECT_TRUE(Find("<<DEBUG GIZMOS DRAWER>>").ActiveSelf());
}

TEST_F(DebugTest, TheConsoleKeepsEntriesInTheirColours) {
  using namespace Ortavia::Common;
  Ref<OVLogger> console = New<OVLogger>();
  console->ShouldLogStackTrace = false;
  LogWarning("low fuel");
  LogInfo("fine");
  ASSERT_EQ(console->LogEntries().size(), 2u);
  EXPECT_EQ(console->LogEntries()[0].Message, "<color=yellow>low fuel</color>");
  EXPECT_EQ(console->LogEntries()[1].LogType, LogEntryData::ELogType::Log);
  console->Dispose();
  LogInfo("not kept");
  EXPECT_EQ(console->LogEntries().size(), 2u);
  TakeLog();
}
