/*
 * Checks how the name of a graphics chip becomes a graphics tier. The resolver splits the name
 * into series, model and cores, looks for the nearest chip in a table, and turns that chip's
 * GFLOPS into a tier. The first tests drive the resolver alone, on the game's own table or a small
 * one built here. The later ones run the configurator as at start-up and read the result from
 * global state: the player settings, the quality level, the screen and the camera parameters.
 */
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Parameters/DeviceTierConfigs/DeviceTierResolver.h"
#include "Sources/game/PlayerProfile/GameParametersByDeviceTierConfigurator.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/Services/ScreenResolutionService.h"
#include "engine/core/Strings.h"
#include "engine/render/Quality.h"
#include "tests/Sources/game/ProfileTest.h"

using namespace Ortavia::Velodash::Startup;

namespace {

class DeviceTierTest : public ProfileTest {
 protected:
  Ref<DeviceTierResolver> Resolver(const std::string& gpu, int megabytes = 8000) {
    return New<DeviceTierResolver>(logger(), gpu, megabytes);
  }
  // ResolveTier hands the strength back through its last argument; the tier that it returns is
  // dropped here. Without a table of its own a test asks the game's.
  float GFlopsOf(const std::string& gpu, const Ref<GpuTierConfig>& table = ParametersOf<GpuTierConfig>()) {
    float gflops = 0;
    Resolver(gpu)->ResolveTier(table, ParametersOf<GraphicsParametersByDeviceTiers>(), gflops);
    return gflops;
  }
  /// A table of one series: names and GFLOPS.
  Ref<GpuTierConfig> Table(EGPUSeriesName series,
                           const std::vector<std::pair<std::string, uint32_t>>& chips) {
    auto table = New<GpuTierConfig>();
    table->_data = {{series, {}}};
    for (const auto& [name, gflops] : chips) {
      table->_data[0]._data.push_back({._name = name, ._gflops = gflops});
      // Validated where it lies in the table and not before it is added, so that whatever Validate
      // sets stays in the entry.
      table->_data[0]._data.back().Validate(logger(), series);
    }
    return table;
  }
  /// As the start-up does on such a device.
  Ref<GameParametersByDeviceTierConfigurator> StartOn(const DeviceProfile& device) {
    // The device and its screen are set before the settings are loaded and the services are made,
    // so that all of them meet the device under test. Loading also brings back a tier that the
    // player chose before a restart.
    Device::SetProfile(device);
    Screen::SetResolution(device.screenWidth, device.screenHeight, FullScreenMode::FullScreenWindow);
    PlayerSettings::Load();
    auto screen = New<ScreenResolutionService>(logger());
    auto configurator = New<GameParametersByDeviceTierConfigurator>(logger(), screen);
    // Registered before it runs, so that code that asks The for the configurator meanwhile gets
    // this one.
    The::SetGameParametersByDeviceTierConfigurator(configurator);
    configurator->ResolveAndApplyDeviceTier();
    return configurator;
  }
};

}  // namespace

TEST_F(DeviceTierTest, ANameTellsSeriesModelAndCores) {
  struct Case {
    const char *name, *series, *model, *cores;
  };
  // Odd forms that the parser has to bear: cores before the model, "MP" without a number, which
  // counts as no cores, and a word for a model where there is no number, as with Iris. Numbers of
  // drivers and code names, such as 15.0.6 or navi23, must not be taken for the model.
  for (Case c : {Case{"Mali-G78 MP14", "Mali", "G78", "MP14"},
                 {"Adreno (TM) 640", "Adreno", "640", ""},
                 {"PowerVR Rogue GE8320", "PowerVR", "GE8320", ""},
                 {"Samsung Xclipse 920", "Xclipse", "920", ""},
                 {"Mali-G52 MC2 (r1p0)", "Mali", "G52", "MC2"},
                 {"Mali-G57 MP", "Mali", "G57", ""},
                 {"Mali MP4 G78", "Mali", "G78", "MP4"},
                 {"Mesa Intel(R) UHD Graphics 620 (KBL GT2)", "Intel", "620", ""},
                 {"Mesa Intel(R) Iris(R) Xe Graphics (TGL GT2)", "Intel", "Iris", ""},
                 {"NVIDIA GeForce RTX 3060 Ti/PCIe/SSE2", "Geforce", "3060", ""},
                 {"AMD Radeon RX 6600 (navi23, LLVM 15.0.6, DRM 3.49)", "Radeon", "6600", ""}}) {
    DeviceTierResolver::GpuModel model = Resolver(c.name)->GetGpuData();
    // Stops the test here, since both are dereferenced below. Cores may be missing, and are
    // compared as an empty text then.
    ASSERT_TRUE(model.Series && model.Model) << c.name;
    EXPECT_EQ(NameOf(*model.Series), c.series) << c.name;
    EXPECT_EQ(model.Model->ToText(), c.model) << c.name;
    EXPECT_EQ(model.Cores ? model.Cores->ToText() : "", c.cores) << c.name;
  }
  // A series without a model and a model of 65 letters are both refused, and quietly: the log
  // stays empty.
  EXPECT_FALSE(Resolver("Mali")->Validate());
  EXPECT_FALSE(Resolver("Mali-" + std::string(65, 'G'))->Validate());
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(DeviceTierTest, TheNearestKnownChipTellsHowStrongOneIs) {
  Ref<GpuTierConfig> mali = Table(
      EGPUSeriesName::Mali, {{"G76 MP10", 600}, {"G78 MP20", 1000}, {"G77 MP9", 900}, {"T604 MP4", 300}});
  Ref<GpuTierConfig> adreno = Table(EGPUSeriesName::Adreno, {{"630", 700}, {"650", 1250}, {"730", 2200}});
  struct Case {
    const char* name;
    // Only a reference: the tables above outlive the loop.
    const Ref<GpuTierConfig>& table;
    float gflops;
  };
  // With the same model, strength grows more slowly than the cores. Both numbers fit a power of
  // 0.6, cut to a whole number: 1000 * (14/20)^0.6 gives 807, and 300 * (1/4)^0.6 gives 130.
  // Between models the lower neighbour counts: 640 is as near to 650 as to 630 and takes the 700
  // of 630, while 725 gets 0 although 730 is close, for the table has no weaker chip of the seven
  // hundreds.
  for (Case c : {Case{"Mali-G78 MP14", mali, 807},
                 {"Mali-T604", mali, 130},          // one core, as far as it tells
                 {"Mali-G710", mali, 0},            // another generation
                 {"Adreno (TM) 640", adreno, 700},  // 650 may be far stronger
                 {"Adreno (TM) 725", adreno, 0}}) {
    EXPECT_EQ(GFlopsOf(c.name, c.table), c.gflops) << c.name;
  }
  TakeLog();
}

TEST_F(DeviceTierTest, AnUnknownChipIsAWeakOneAndAFailureIsTold) {
  Ref<GraphicsParametersByDeviceTiers> tiers = ParametersOf<GraphicsParametersByDeviceTiers>();
  // Neither 0 nor -1, so that the checks below prove that ResolveTier has written it: 0 stands for
  // an unknown chip, -1 for a failure.
  float gflops = 1;
  Ref<DeviceTierResolver> resolver = Resolver("llvmpipe (LLVM 15)");
  EXPECT_EQ(resolver->ResolveTier(ParametersOf<GpuTierConfig>(), tiers, gflops)->graphicsTierType,
            EGraphicsTierType::Low);
  EXPECT_EQ(gflops, 0);
  EXPECT_NE(TakeLog().find("Can't parse EGPUSeriesName: llvmpipe (LLVM 15)"), std::string::npos);

  resolver = Resolver("Mali-G78 MP14", 6144);
  EXPECT_TRUE(resolver->ResolveTier(ParametersOf<GpuTierConfig>(), tiers, gflops));
  // The resolver keeps the story of its last ResolveTier, so the text has to be read before the
  // next call.
  EXPECT_EQ(resolver->ToText(),
            "Gpu:Mali-G78 MP14 Ram:6144  Compare: SeriesName: Mali MyModelNumber: G78 MyCoresData: MP14 "
            "ComparedModelNumber: G78 ComparedCoresData: MP14 SelectedParameters: High ");
  // Without a table the exception stays inside: the caller gets null and has to check for it,
  // though the text names Low as the selected tier.
  EXPECT_FALSE(resolver->ResolveTier(nullptr, tiers, gflops));
  EXPECT_EQ(gflops, -1);
  EXPECT_NE(resolver->ToText().find("SelectedParameters: Low ProblemInfo: Exception: "), std::string::npos);
  EXPECT_NE(TakeLog().find("DeviceTierResolver.ResolveTier"), std::string::npos);
}

TEST_F(DeviceTierTest, TheTableSaysWhatItsNamesTell) {
  Ref<GpuTierConfig> table = ParametersOf<GpuTierConfig>();
  // Validate works out an entry's data from its name again. If that changes anything, the second
  // export differs from this one, and as both are split into lines, the differing entry is easy to
  // find.
  std::vector<std::string> written = Split(table->ExportToJson(true, {}, EJsonType::General), "\n");
  for (GpuSeriesData& series : table->_data) {
    for (GpuData& chip : series._data) chip.Validate(logger(), series._series);
  }
  EXPECT_EQ(Split(table->ExportToJson(true, {}, EJsonType::General), "\n"), written);
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(DeviceTierTest, EachDeviceGetsWhatItIsStrongEnoughFor) {
  struct Case {
    DeviceProfile device;
    EGraphicsTierType tier;
    int framesPerSecond;
    Vec2 resolution;
    bool motionBlur;
  };
  // What a case leaves out keeps its default, and the first is the default device itself. The
  // shorter side is cut to 720 on Low and Medium and the shape is kept: 1080 x 2400 becomes 720 x
  // 1600. Screens of 120 and 144 Hz still get 60 frames, one of 50 Hz gets 50.
  for (const Case& c : {
           Case{{}, EGraphicsTierType::High, 60, {1080, 1920}, true},
           {{.memoryMegabytes = 3000,
             .graphics = "PowerVR Rogue GE8320",
             .screenWidth = 1080,
             .screenHeight = 2400},
            EGraphicsTierType::Low,
            30,
            {720, 1600},
            false},
           {{.memoryMegabytes = 4000, .graphics = "Adreno (TM) 619", .refreshRate = 50},
            EGraphicsTierType::Medium,
            50,
            {720, 1280},
            false},
           {{.platform = "Ios", .memoryMegabytes = 4000, .graphics = "Apple A15 GPU", .refreshRate = 120},
            EGraphicsTierType::High,
            60,
            {1080, 1920},
            true},
           {{.memoryMegabytes = 16000,
             .graphics = "NVIDIA GeForce RTX 3060/PCIe/SSE2",
             .screenWidth = 1440,
             .screenHeight = 2560,
             .refreshRate = 144},
            EGraphicsTierType::Ultra,
            60,
            {1440, 2560},
            true},
       }) {
    Ref<GameParametersByDeviceTierConfigurator> configurator = StartOn(c.device);
    const std::string& name = c.device.graphics;
    EXPECT_EQ(The::PlayerSettings()->SelectedGraphicsTierType(), c.tier) << name;
    // A tier found by the resolver must not pass for the player's choice, or it would be kept as
    // one at later starts.
    EXPECT_FALSE(The::PlayerSettings()->HasUserSelectedGraphicsTier()) << name;
    // The values of the enum serve as indices of the quality levels, so their order matters.
    EXPECT_EQ(Quality::Level(), int(c.tier)) << name;
    EXPECT_EQ(Screen::FrameRateTarget(), c.framesPerSecond) << name;
    EXPECT_EQ(Screen::Size(), c.resolution) << name;
    EXPECT_EQ(The::CameraParameters().IsMotionBlurEnabled(), c.motionBlur) << name;
  }
  TakeLog();
}

TEST_F(DeviceTierTest, TheTierThatThePlayerChoseStays) {
  // Left to itself this device gets High, as the test above shows, so Low can only come from the
  // stored choice.
  StartOn({});
  The::PlayerSettings()->SetSelectGraphicsTier(EGraphicsTierType::Low, true, false);
  // Read before the restart: the choice works at once.
  EXPECT_EQ(Time::PhysicsStep(), 0.025f);
  Restart();
  // Drops what the first start has logged, so that the search below sees the second start alone.
  TakeLog();
  StartOn({});
  EXPECT_EQ(Quality::Level(), 0);
  EXPECT_EQ(TakeLog().find("Selected tier info"), std::string::npos) << "nobody asked how strong it is";
}
