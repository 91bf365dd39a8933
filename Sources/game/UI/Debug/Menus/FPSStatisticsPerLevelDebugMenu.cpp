/*
 * Builds a table of how each level's running time is spread over the bands of frame rates.
 * CreateReports reads the statistics service once, as the page is enabled, so open rows keep their
 * numbers until the page is left, when ClearReports destroys them. The heading is made from the
 * same row template as the levels, which gives it the same cells. The text for the clipboard is
 * put together from the service and never from the rows.
 */
#include "Sources/game/UI/Debug/Menus/FPSStatisticsPerLevelDebugMenu.h"

#include "Sources/game/UI/Debug/FPSStatisticsService.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Screen.h"

using namespace engine;

namespace Ortavia::Velodash::DebugUI {

using Menu = FPSStatisticsPerLevelDebugMenu;
using Bands = UI::FpsBands;

REFLECT(FPSStatisticsPerLevelRow) {
  BASE(Component);
  FIELD(levelName);
  FIELD(itemTemplate);
}
REFLECT(FPSStatisticsPerLevelDebugMenu) {
  BASE(DebugSubmenuBase);
  FIELD(layoutParent);
  FIELD(rowTemplate);
  METHOD(CopyToClipboard);
}

constexpr int maxFps = 60;  // that the bands tell apart

// Cells are appended in reading order: the bands, then the average, then the target. Samples is
// not emptied first, so a row is to be initialised just once.
void FPSStatisticsPerLevelRow::Init(int samplesCount, std::string name) {
  levelName->SetValue(std::move(name));
  for (int i = 0; i < samplesCount; ++i) Samples.push_back(Instantiate(itemTemplate, &transform()));
  Average = Instantiate(itemTemplate, &transform());
  Target = Instantiate(itemTemplate, &transform());
}

void Menu::CreateReports() {
  FPSStatisticsPerLevelRow& header = CreateRow("Level");
  for (int band = 0; band < Bands::SamplesCount; ++band)
    header.Samples[size_t(band)]->SetValue(
        Format("{0}-{1}", Bands::MinFpsPerSample(band), Bands::MaxFpsPerSample(band)));
  header.Average->SetValue("AVG");
  // The heading shows the target in force now, while the rows below show the target recorded with
  // each level.
  header.Target->SetValue(std::to_string(Screen::FrameRateTarget()));

  for (const auto& level : The::FPSStatisticsService()->LevelDatas()) {
    FPSStatisticsPerLevelRow& row = CreateRow(level.LevelName);
    for (int band = 0; band < Bands::SamplesCount; ++band)
      row.Samples[size_t(band)]->SetValue(Format("{0}%", level.GetTimePercentPerSample(band)));
    row.Average->SetValue(std::to_string(level.GetAverageFps()));
    // Targets are held to what the bands cover: 120 is shown as 60, and -1 as 0. The copied text
    // gives the recorded number as it is, with the limit beside it.
    row.Target->SetValue(std::to_string(std::clamp(level.TargetFPS, 0, maxFps)));
  }
}
FPSStatisticsPerLevelRow& Menu::CreateRow(std::string name) {
  const Ref<FPSStatisticsPerLevelRow>& row =
      _createdRows.emplace_back(Instantiate(rowTemplate, &*layoutParent));
  row->Init(Bands::SamplesCount, std::move(name));
  // The reference is to the row itself and not to its place in _createdRows, so it outlives growth
  // of the vector.
  return *row;
}
void Menu::ClearReports() {
  for (const Ref<FPSStatisticsPerLevelRow>& row : _createdRows)
    Destroy(Ref<SceneObject>(&row->sceneObject()));
  _createdRows.clear();
}

std::string Menu::GetTextReport() {
  std::string report = Format("Target FPS: {0}\nLevel\t\t", Screen::FrameRateTarget());
  for (int band = 0; band < Bands::SamplesCount; ++band)
    report += Format("{0}-{1} (%)\t\t", Bands::MinFpsPerSample(band), Bands::MaxFpsPerSample(band));
  report += "\n";
  for (const auto& level : The::FPSStatisticsService()->LevelDatas()) {
    report += level.LevelName + "\t";
    for (int band = 0; band < Bands::SamplesCount; ++band)
      report += Format("{0}\t\t\t\t", level.GetTimePercentPerSample(band));
    report += Format("Avg: {0}   Target: {1}    MaxSupportedFps: {2}\n", level.GetAverageFps(),
                     level.TargetFPS, maxFps);
  }
  return report;
}
void Menu::CopyToClipboard() { Device::SetClipboard(GetTextReport()); }

}  // namespace Ortavia::Velodash::DebugUI
