/*
 * Places a bubble over each stick of a progress bar whose stage brings a prize, and pops that
 * bubble when the prize is won. SpawnPrizes clears the old bubbles, finds the stick of each prize
 * and has a prefab of the matching kind created there. The list of live bubbles links the two
 * halves: a won prize is looked up in it by the same reference that was bound at spawning.
 */
#include "Sources/game/Screens/UpgradeScreen/UpgradePrizePanel.h"

#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(PrizeBuble) {
  BASE(Component);
  FIELD(valueTxt);
  FIELD(destroyDelay);
  FIELD(onDestroy);
}
REFLECT(UpgradePrizePanel::BublePrefabTypePair) {
  FIELD(Type);
  FIELD(Prefab);
}
REFLECT(UpgradePrizePanel) {
  BASE(Component);
  FIELD(parent);
  FIELD(bublePrefabPairs);
}

void PrizeBuble::BindPrize(const Ref<CarUpgradePrize>& prize) {
  prize_ = prize;
  valueTxt->SetValue(std::to_string(prize->Amount));
}
void PrizeBuble::SelfDestroyWithEffect() {
  // The effect starts first; the object outlives it by destroyDelay seconds, so that it can be
  // seen.
  onDestroy();
  engine::Destroy(&sceneObject(), destroyDelay);
}

void UpgradePrizePanel::SpawnPrizes(const UI::ProgressStickBar& bar,
                                    const std::vector<Ref<CarUpgradePrize>>& prizes) {
  // Comes before the check for an empty list, so that no prizes also means no bubbles.
  DeleteAll();
  if (prizes.empty()) return;
  if (const engine::Canvas* canvas = engine::Canvas::Above(transform()))
    engine::Layout::RebuildNow(canvas->transform());  // so that the sticks stand where they will be seen
  const auto& all = bar.SpawnedItems();
  // The bar may hold inactive sticks too; only the active ones count as stages.
  const auto visible =
      std::ranges::count_if(all, [](const auto& s) { return s->sceneObject().ActiveSelf(); });
  for (auto prize = prizes.rbegin(); prize != prizes.rend(); ++prize) {
    // Stages count from 1: with 5 active sticks, StageIndex 3 takes all[2] and a LastStage prize
    // takes all[4]. This needs the active sticks to come first in the list.
    const auto stage = (*prize)->LastStage ? visible : (*prize)->StageIndex;
    if (stage < 1 || stage > visible) {
      engine::LogError(engine::Format("a prize stands at stage {0} of {1}", stage, visible));
      continue;
    }
    SpawnBuble(*prize, all[size_t(stage - 1)]->transform());
  }
}

void UpgradePrizePanel::SpawnBuble(const Ref<CarUpgradePrize>& prize, engine::Transform& stick) {
  auto pair = std::ranges::find(bublePrefabPairs, prize->Type, &BublePrefabTypePair::Type);
  if (pair == bublePrefabPairs.end()) {
    engine::LogError(engine::Format("no bubble for a prize of the kind {0}", engine::NameOf(prize->Type)));
    return;
  }
  // Created under the stick to start from its place, then handed to the common parent.
  Ref<PrizeBuble> bubble = engine::Instantiate(pair->Prefab, &stick);
  bubble->transform().SetParent(parent ? &*parent : &transform());
  bubble->BindPrize(prize);
  spawnedBubles.push_back(bubble);
}

Ref<PrizeBuble> UpgradePrizePanel::PlayPrizeRecieveFor(const Ref<CarUpgradePrize>& prize) {
  auto found = std::ranges::find_if(spawnedBubles, [&](const auto& b) { return b->Prize() == prize; });
  if (found == spawnedBubles.end()) {
    engine::LogError("no bubble stands for a prize that was won");
    return {};
  }
  Ref<PrizeBuble> bubble = *found;
  // Taken off the list before it pops, so that a DeleteAll right afterwards doesn't cut its effect
  // short.
  spawnedBubles.erase(found);
  bubble->SelfDestroyWithEffect();
  return bubble;
}

void UpgradePrizePanel::DeleteAll() {
  for (const Ref<PrizeBuble>& bubble : std::exchange(spawnedBubles, {}))
    engine::DestroyNow(&bubble->sceneObject());
}

}  // namespace Ortavia::Velodash
