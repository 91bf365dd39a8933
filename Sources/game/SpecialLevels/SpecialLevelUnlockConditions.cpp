/*
 * Checks two conditions for a special level against the player's profile: a number of completed
 * levels, and a car that the player has received. Each keeps a single number, which Read() takes
 * from a JSON text. Read() parses at once but hands back a function for the assignment, so a wrong
 * text throws before the condition changes.
 */
#include "Sources/game/SpecialLevels/SpecialLevelUnlockConditions.h"

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelUnlockConditionBase) {}
REFLECT(SpecialLevelUnlockByCompletedLevelsCountCondition) {
  BASE(SpecialLevelUnlockConditionBase);
  FIELD(needCompletedLevelsCount);
}
REFLECT(SpecialLevelUnlockByCarCondition) {
  BASE(SpecialLevelUnlockConditionBase);
  FIELD(carID);
}

using ByLevels = SpecialLevelUnlockByCompletedLevelsCountCondition;
using ByCar = SpecialLevelUnlockByCarCondition;

/// The text's value goes to `field`, once it is called.
template <class Condition>
static std::function<void()> Read(int& field, int Condition::* read, const std::string& json) {
  auto value =
      JsonExtensions::DeserializeFromJson<engine::Ref<Condition>>(json, {}, EJsonType::General, true);
  // A text can parse and still hold no condition; without this check the next line would read
  // through nothing.
  if (!value || !*value) throw engine::json::Error("a condition without data");
  // The number is copied, but `field` is kept by reference: the condition must live until the
  // function has been called.
  return [&field, value = (**value).*read] { field = value; };
}

bool ByLevels::IsCompleted() const {
  // With 10 needed, 9 levels aren't enough and 10 are.
  return The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >= needCompletedLevelsCount;
}
std::string ByLevels::ExportToJson() const { return engine::json::Write(engine::PlaceOf(*this)); }
std::function<void()> ByLevels::ReadJson(const std::string& json) {
  return Read(needCompletedLevelsCount, &ByLevels::needCompletedLevelsCount, json);
}

bool ByCar::IsCompleted() const { return The::PlayerProfile()->CarDatas().IsReceived(carID); }
std::string ByCar::ExportToJson() const { return engine::json::Write(engine::PlaceOf(*this)); }
std::function<void()> ByCar::ReadJson(const std::string& json) { return Read(carID, &ByCar::carID, json); }

}  // namespace Ortavia::Velodash
