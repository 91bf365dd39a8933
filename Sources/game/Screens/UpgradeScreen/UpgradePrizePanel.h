// The prizes that a tier of upgrades holds, as bubbles over the stages that bring them.
#pragma once

#include "Sources/game/Data/Car/Car.h"
#include "engine/scene/Calls.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {
class ProgressStickBar;
}

namespace Ortavia::Velodash {

class PrizeBuble : public engine::Component {
 public:
  engine::Ref<engine::Text> valueTxt;
  float destroyDelay = 1;  // seconds, for the effect:
  engine::Calls onDestroy;

  void BindPrize(const engine::Ref<CarUpgradePrize>& prize);
  const engine::Ref<CarUpgradePrize>& Prize() const { return prize_; }
  void SelfDestroyWithEffect();

 private:
  engine::Ref<CarUpgradePrize> prize_;
  REFLECTED(PrizeBuble);
};

class UpgradePrizePanel : public engine::Component {
 public:
  struct BublePrefabTypePair {
    CarUpgradePrize::PrizeType Type{};
    engine::Ref<PrizeBuble> Prefab;
    REFLECTED(BublePrefabTypePair);
  };
  engine::Ref<engine::Transform> parent;  // above the bar; none: its own
  std::vector<BublePrefabTypePair> bublePrefabPairs;

  /// In place of those that are there. The first prize lies on top.
  void SpawnPrizes(const UI::ProgressStickBar& bar, const std::vector<engine::Ref<CarUpgradePrize>>& prizes);
  /// Pops its bubble; unset when it has none.
  engine::Ref<PrizeBuble> PlayPrizeRecieveFor(const engine::Ref<CarUpgradePrize>& prize);
  void DeleteAll();

 private:
  void SpawnBuble(const engine::Ref<CarUpgradePrize>& prize, engine::Transform& stick);
  std::vector<engine::Ref<PrizeBuble>> spawnedBubles;
  REFLECTED(UpgradePrizePanel);
};

}  // namespace Ortavia::Velodash
