#include "Sources/Common/Logger/LoggerFilters.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Common {

REFLECT(LoggerFilters::FilterButton) {
  FIELD(m_LogType);
  FIELD(m_Button);
}
REFLECT(LoggerFilters) {
  BASE(Component);
  FIELD(filterButtons);
  FIELD(selectedFilterButtonColor);
  FIELD(unselectedFilterButtonColor);
  FIELD(currentEnabledFilters);
}
REFLECT(LoggerCounters::LoggerCounter) {
  FIELD(m_LogType);
  FIELD(counterTextField);
  FIELD(counterTextFormat);
}
REFLECT(LoggerCounters) {
  BASE(Component);
  FIELD(loggerCounters);
  FIELD(newErrorsCounter);
}

// ---- Filters ----

void LoggerFilters::OnCreate() {
  for (const FilterButton& button : filterButtons) {
    button.m_Button->Clicked += {this, [this, type = button.m_LogType] { ToggleFilterButton(type); }};
    ShowState(button);
  }
}

const LoggerFilters::FilterButton* LoggerFilters::GetFilterButton(ELogType type) const {
  const auto button = std::ranges::find(filterButtons, type, &FilterButton::m_LogType);
  return button == filterButtons.end() ? nullptr : &*button;
}

void LoggerFilters::Switch(ELogType type, bool enabled) {
  if (IsFilterEnabled(type) == enabled) return;
  currentEnabledFilters = ELogType(int(currentEnabledFilters) ^ int(type));
  if (const FilterButton* button = GetFilterButton(type)) ShowState(*button);
  OnFilterChanged();
}

void LoggerFilters::ShowState(const FilterButton& button) {
  button.m_Button->targetGraphic->color =
      IsFilterEnabled(button.m_LogType) ? selectedFilterButtonColor : unselectedFilterButtonColor;
}

// ---- Counters ----

void LoggerCounters::LoggerCounter::Set(int count) {
  Counter = count;
  RefreshTextField();
}
void LoggerCounters::LoggerCounter::RefreshTextField() {
  counterTextField->SetValue(Format(counterTextFormat, Counter));
}

void LoggerCounters::IncreaseLogCounter(ELogType type) {
  const auto counter = std::ranges::find(loggerCounters, type, &LoggerCounter::m_LogType);
  if (counter != loggerCounters.end()) counter->IncreaseLogCounter();
  if (type != newErrorsCounter.m_LogType) return;
  newErrorsCounter.IncreaseLogCounter();
  if (newErrorsCounter.Counter == 1) newErrorsCounter.Enable();
}

int LoggerCounters::GetLogsCount(ELogType type) const {
  const auto counter = std::ranges::find(loggerCounters, type, &LoggerCounter::m_LogType);
  return counter == loggerCounters.end() ? 0 : counter->Counter;
}

void LoggerCounters::ResetLogCounters() {
  for (LoggerCounter& counter : loggerCounters) counter.ResetLogCounter();
}
void LoggerCounters::ResetNewErrorsCounter() {
  newErrorsCounter.ResetLogCounter();
  newErrorsCounter.Disable();
}

}  // namespace Ortavia::Common
