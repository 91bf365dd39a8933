/*
 * Answers how often, how soon and with what priority views may appear, and moves these settings to
 * and from JSON. In memory the limits and cooldowns are lists of pairs, while in JSON they are
 * maps by trigger, so both directions pass through a separate record. Lookups return defaults for
 * triggers that are not listed, and views without a config yield nothing.
 */
#include "Sources/game/UI/PrioritiesManager/PopupPriorityParameters.h"

#include <limits>

#include "Sources/game/PlayerProfile/Records/ViewProcessorStateStorageData.h"

namespace Ortavia::Velodash {

REFLECT(ViewPriorityOption) {
  FIELD(TriggerInt);
  FIELD(ConditionType);
  FIELD(ConditionValueInt);
  FIELD(ConditionValueDateTime);
}
REFLECT(ViewPriorityConfig) {
  FIELD(PopupTypeName);
  FIELD(Priority);
  FIELD(MaxShowsPerLifetime);
  FIELD(LifetimeSeconds);
  FIELD(CooldownSeconds);
  FIELD(BlockerPopupTypeNames);
  FIELD(Options);
}
REFLECT(PopupPriorityParameters::TriggerIntPair) {
  FIELD(Trigger);
  FIELD(Value);
}
REFLECT(PopupPriorityParameters) {
  BASE(Asset);
  FIELD(_data);
  FIELD(_limitOfViewsOnTrigger);
  FIELD(_cooldownSeconds);
  FIELD(_limitOfViewsBetweenRaces);
}

// Blockers are later compared with the names of shown views, so they must go through the same
// conversion as the view's own name.
void ViewPriorityConfig::AfterRead() {
  PopupTypeName = PresentClassName(PopupTypeName);
  for (std::string& blocker : BlockerPopupTypeNames) blocker = PresentClassName(blocker);
}

namespace {
// The parts are optional so that the import can tell a missing one from an empty one.
struct PopupPriorityJson {
  std::optional<std::vector<ViewPriorityConfig>> data;
  std::optional<engine::Map<EViewTrigger, int>> limitOfViewsOnTrigger, cooldownSeconds;
  std::optional<int> limitOfViewsBetweenRaces;  // servers may not know it yet
};
}  // namespace
REFLECT_PUBLIC(PopupPriorityJson) {
  FIELD(data);
  FIELD(limitOfViewsOnTrigger);
  FIELD(cooldownSeconds);
  FIELD(limitOfViewsBetweenRaces);
}

using Pairs = std::vector<PopupPriorityParameters::TriggerIntPair>;

// Matches the trigger exactly, not bit by bit: RaceStart | RaceFinish is 6 and finds neither the
// pair for 2 nor the one for 4. If a trigger is listed twice, the first pair counts.
static int Find(const Pairs& pairs, EViewTrigger trigger, int fallback) {
  auto found = std::ranges::find(pairs, trigger, &PopupPriorityParameters::TriggerIntPair::Trigger);
  return found == pairs.end() ? fallback : found->Value;
}
int PopupPriorityParameters::GetLimitOfViewsOnTrigger(EViewTrigger trigger) const {
  // A trigger that isn't listed has no limit.
  return Find(_limitOfViewsOnTrigger, trigger, std::numeric_limits<int>::max());
}
int PopupPriorityParameters::GetCooldownSeconds(EViewTrigger trigger) const {
  return Find(_cooldownSeconds, trigger, 0);
}

std::optional<ViewPriorityConfig> PopupPriorityParameters::GetViewPriorityConfig(
    const std::string& popupTypeName) const {
  auto found = std::ranges::find(_data, popupTypeName, &ViewPriorityConfig::PopupTypeName);
  if (found == _data.end()) return {};
  // Works on a copy, so that _data keeps its -1 and exports it unchanged.
  ViewPriorityConfig config = *found;
  for (int* endless : {&config.MaxShowsPerLifetime, &config.LifetimeSeconds}) {
    // The largest int lets callers compare without a special case: a ShowCount of 5 is simply
    // below it. ViewEligibilityProcessor also relies on this very value when it adds cooldowns.
    if (*endless == -1) *endless = std::numeric_limits<int>::max();
  }
  return config;
}

const engine::TypeInfo& PopupPriorityParameters::SerializedType() const {
  return engine::TypeOf<PopupPriorityJson>();
}

static engine::Map<EViewTrigger, int> ToMap(const Pairs& pairs) {
  engine::Map<EViewTrigger, int> map;
  for (const auto& pair : pairs) map.emplace(pair.Trigger, pair.Value);
  return map;
}
static Pairs ToPairs(const engine::Map<EViewTrigger, int>& map) {
  Pairs pairs;
  for (const auto& [trigger, value] : map) pairs.push_back({trigger, value});
  return pairs;
}

std::string PopupPriorityParameters::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                                  EJsonType jsonType) const {
  PopupPriorityJson json{_data, ToMap(_limitOfViewsOnTrigger), ToMap(_cooldownSeconds),
                         _limitOfViewsBetweenRaces};
  return *JsonExtensions::SerializeToJson(json, prettyPrint, settings, jsonType, true);
}
void PopupPriorityParameters::ImportFromJson(const std::string& text, const engine::json::Settings& settings,
                                             EJsonType jsonType) {
  auto json = ImportedRecord<PopupPriorityJson>(text, settings, jsonType);
  // Checked before anything is assigned, so a refused import leaves the present settings whole.
  if (!json.data || !json.limitOfViewsOnTrigger || !json.cooldownSeconds) {
    throw engine::json::Error("priorities of views without one of their parts");
  }
  _data = *std::move(json.data);
  _limitOfViewsOnTrigger = ToPairs(*json.limitOfViewsOnTrigger);
  _cooldownSeconds = ToPairs(*json.cooldownSeconds);
  // When the text lacks this value, the present one stays.
  _limitOfViewsBetweenRaces = json.limitOfViewsBetweenRaces.value_or(_limitOfViewsBetweenRaces);
}

}  // namespace Ortavia::Velodash
