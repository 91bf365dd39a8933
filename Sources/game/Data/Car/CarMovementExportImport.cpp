/*
 * Moves a few driving values between JSON and the shared movement parameters of the player and the
 * bots. Export reads them with DataOf; import parses, runs Check on the player and each bot, and
 * only then calls Apply. Bots are matched by index, so their order in the text matters.
 */
#include "Sources/game/Data/Car/CarMovementExportImport.h"

namespace Ortavia::Velodash {

REFLECT(CarMoveData) {
  FIELD(MaxSpeed);
  FIELD(SpeedRangeMultiplier);
  FIELD(MaxAllowedSpeedLossPerSecondWhileStopping);
}
REFLECT(CarMoveDataAll) {
  FIELD(Player);
  FIELD(BotVariants);
}
REFLECT(CarMovementExportImport) {
  BASE(Asset);
  FIELD(Player);
  FIELD(BotVariants);
}

static CarMoveData DataOf(const CarMovementParameters& parameters) {
  // The multiplier goes out as 1 because no factor is stored: applying one only alters the torque
  // range.
  return {parameters.MaxSpeedKMPerHour, 1, parameters.MaxAllowedSpeedLossPerSecondWhileStopping};
}
/// Cars that stand, or fly off the track, end no race.
static void Check(const CarMoveData& data) {
  // Both ends are allowed. NaN fails the comparisons and is refused too. A MaxSpeed of 40 throws
  // here, although CarMovementParameters::MaxSpeed() would read it as 50.
  auto isIn = [](float value, float least, float most) { return value >= least && value <= most; };
  if (!isIn(data.MaxSpeed, CarMovementParameters::leastMaxSpeed, CarMovementParameters::largestMaxSpeed) ||
      !isIn(data.SpeedRangeMultiplier, 0.2f, 5) ||
      !isIn(data.MaxAllowedSpeedLossPerSecondWhileStopping, 0, 10'000))
    throw engine::json::Error("no car can drive so");
}
static void Apply(const CarMoveData& data, CarMovementParameters& parameters) {
  parameters.MaxSpeedKMPerHour = data.MaxSpeed;
  // Unlike its neighbours this is no plain assignment: it scales the torque range as it stands,
  // and 1 is the neutral factor.
  parameters.SetSpeedRangeMultiplier(data.SpeedRangeMultiplier);
  parameters.MaxAllowedSpeedLossPerSecondWhileStopping = data.MaxAllowedSpeedLossPerSecondWhileStopping;
}

std::string CarMovementExportImport::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                                  EJsonType jsonType) const {
  CarMoveDataAll all{DataOf(*Player), {}};
  for (const engine::Ref<CarMovementParameters>& bot : BotVariants) all.BotVariants.push_back(DataOf(*bot));
  return *JsonExtensions::SerializeToJson(all, prettyPrint, settings, jsonType, true);
}

void CarMovementExportImport::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                             EJsonType jsonType) {
  CarMoveDataAll all = ImportedRecord<CarMoveDataAll>(json, settings, jsonType);
  Check(all.Player);
  // Has to precede the first Apply, so that one bad bot leaves the player and all other bots
  // unchanged.
  std::ranges::for_each(all.BotVariants, Check);
  Apply(all.Player, *Player);
  if (all.BotVariants.size() != BotVariants.size()) {
    engine::LogError("Не совпадает количетсво ботов в ремоут конфиге и в игре!");
  }
  // A differing count is logged, not refused. With 3 entries for 5 bots the first 3 change and the
  // last 2 keep their values; surplus entries are ignored.
  for (size_t i = 0; i < std::min(all.BotVariants.size(), BotVariants.size()); ++i) {
    Apply(all.BotVariants[i], *BotVariants[i]);
  }
}

}  // namespace Ortavia::Velodash
