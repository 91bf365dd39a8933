// Which kinds of messages the log console shows, and how many of each there are.
#pragma once

#include <vector>

#include "Sources/Common/Debug/OVLogger.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace Ortavia::Common {

using ELogType = LogEntryData::ELogType;

class LoggerFilters : public engine::Component {
 public:
  struct FilterButton {
    ELogType m_LogType{};
    engine::Ref<engine::Button> m_Button;
    REFLECTED(FilterButton);
  };

  engine::Event<> OnFilterChanged;
  std::vector<FilterButton> filterButtons;
  engine::Color selectedFilterButtonColor{1, 1, 1, 1}, unselectedFilterButtonColor{0, 0, 0, 1};

  void SelectFilter(ELogType type) { Switch(type, true); }
  void UnselectFilter(ELogType type) { Switch(type, false); }
  void ToggleFilterButton(ELogType type) { Switch(type, !IsFilterEnabled(type)); }
  bool IsFilterEnabled(ELogType type) const { return (int(currentEnabledFilters) & int(type)) == int(type); }
  /// Null when there is none.
  const FilterButton* GetFilterButton(ELogType type) const;

 protected:
  void OnCreate() override;

 private:
  void Switch(ELogType type, bool enabled);
  void ShowState(const FilterButton& button);

  ELogType currentEnabledFilters = ELogType::None;
  REFLECTED(LoggerFilters);
};

class LoggerCounters : public engine::Component {
 public:
  struct LoggerCounter {
    ELogType m_LogType{};
    engine::Ref<engine::Text> counterTextField;
    std::string counterTextFormat = "({0})";
    int Counter = 0;

    void IncreaseLogCounter() { Set(Counter + 1); }
    void ResetLogCounter() { Set(0); }
    void Enable() { counterTextField->sceneObject().SetActive(true); }
    void Disable() { counterTextField->sceneObject().SetActive(false); }
    void RefreshTextField();

   private:
    void Set(int count);
    REFLECTED(LoggerCounter);
  };

  std::vector<LoggerCounter> loggerCounters;
  LoggerCounter newErrorsCounter;  // since the console was opened or closed last

  void IncreaseLogCounter(ELogType type);
  int GetLogsCount(ELogType type) const;
  /// The new errors stay.
  void ResetLogCounters();
  void ResetNewErrorsCounter();
  REFLECTED(LoggerCounters);
};

}  // namespace Ortavia::Common
