// How often each frame rate was reached in each level.
#pragma once

#include "Sources/game/UI/Debug/DebugSubmenuBase.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash::DebugUI {

/// A name, a cell for each band of frame rates, and two more.
class FPSStatisticsPerLevelRow : public engine::Component {
 public:
  engine::Ref<engine::Text> levelName;
  engine::Ref<engine::Text> itemTemplate;

  std::vector<engine::Ref<engine::Text>> Samples;
  engine::Ref<engine::Text> Average, Target;

  void Init(int samplesCount, std::string name);

 private:
  REFLECTED(FPSStatisticsPerLevelRow);
};

class FPSStatisticsPerLevelDebugMenu : public DebugSubmenuBase {
 public:
  engine::Ref<engine::Transform> layoutParent;
  engine::Ref<FPSStatisticsPerLevelRow> rowTemplate;

  void CopyToClipboard();

 protected:
  void OnEnable() override { CreateReports(); }
  void OnDisable() override { ClearReports(); }

 private:
  void CreateReports();
  void ClearReports();
  FPSStatisticsPerLevelRow& CreateRow(std::string name);
  static std::string GetTextReport();

  std::vector<engine::Ref<FPSStatisticsPerLevelRow>> _createdRows;
  REFLECTED(FPSStatisticsPerLevelDebugMenu);
};

}  // namespace Ortavia::Velodash::DebugUI
