// Which views may appear by themselves: when, how often, and which goes first.
#pragma once

#include <optional>

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/DateTime.h"
#include "engine/core/Map.h"

namespace Ortavia::Velodash {

/// A moment at which views may appear.
enum class EViewTrigger : int { None = 0, StartGame = 1, RaceStart = 2, RaceFinish = 4, ReturnToLobby = 8 };
constexpr EViewTrigger operator|(EViewTrigger a, EViewTrigger b) { return EViewTrigger(int(a) | int(b)); }

enum class EViewConditionType : int {
  None = 0,
  OnLevel = 1,
  EveryXLevels = 2,
  EveryXHours = 3,
  OnSchedule = 4,
  AfterLevelAndOneTimePerSession = 5,
  StartingFromLevel = 6,
};

struct ViewPriorityOption {
  int TriggerInt = 0;  // a sum of triggers
  EViewConditionType ConditionType{};
  std::vector<int> ConditionValueInt;  // only the first counts
  engine::DateTime ConditionValueDateTime;
  REFLECTED(ViewPriorityOption);
};

struct ViewPriorityConfig {
  std::string PopupTypeName;
  int Priority = 15;                                   // higher ones first
  int MaxShowsPerLifetime = -1, LifetimeSeconds = -1;  // -1: without end
  std::vector<int> CooldownSeconds;  // after the first show, the second, ...; the last for all later ones
  std::vector<std::string> BlockerPopupTypeNames;
  std::vector<ViewPriorityOption> Options;  // one must hold
  void AfterRead();
  REFLECTED(ViewPriorityConfig);
};

class PopupPriorityParameters final : public engine::Asset, public IJsonExportable {
 public:
  struct TriggerIntPair {
    EViewTrigger Trigger{};
    int Value = 0;
    REFLECTED(TriggerIntPair);
  };
  std::vector<ViewPriorityConfig> _data;
  std::vector<TriggerIntPair> _limitOfViewsOnTrigger{{EViewTrigger::StartGame, 2},
                                                     {EViewTrigger::RaceStart, 1},
                                                     {EViewTrigger::ReturnToLobby, 1},
                                                     {EViewTrigger::RaceFinish, 1}};
  std::vector<TriggerIntPair> _cooldownSeconds{{EViewTrigger::StartGame, 0},
                                               {EViewTrigger::RaceStart, 15},
                                               {EViewTrigger::ReturnToLobby, 15},
                                               {EViewTrigger::RaceFinish, 0}};
  int _limitOfViewsBetweenRaces = -1;  // of all triggers together, and of offers that start; -1: none

  int GetLimitOfViewsOnTrigger(EViewTrigger trigger) const;
  int GetCooldownSeconds(EViewTrigger trigger) const;
  /// None for a view that nobody configured.
  std::optional<ViewPriorityConfig> GetViewPriorityConfig(const std::string& popupTypeName) const;

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  /// All three parts must be there.
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;
  REFLECTED(PopupPriorityParameters);
};

SERVICE(PopupPriorityParameters, ViewPriorityParameters);

}  // namespace Ortavia::Velodash
