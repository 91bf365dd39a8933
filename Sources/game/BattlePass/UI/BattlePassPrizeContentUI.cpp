/*
 * Draws the inside of prize cells and loads the templates for it.
 * BattlePassPreloadedPrizeContentUI is one shared object that loads each distinct template of a
 * season once and keeps it by address. A cell waits for TryPreloadPrizeContentUIs, asks for the
 * template of its prize, instantiates it and fills the copy through SetPrizeData; Unlock then
 * plays the effect of a claim. Dispose has to come between two seasons, or the second gets the
 * templates of the first.
 */
#include "Sources/game/BattlePass/UI/BattlePassPrizeContentUI.h"

#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassPrizeContentUIBase) { BASE(Component); }
REFLECT(BattlePassPrizeCurrencyContentUI) {
  BASE(BattlePassPrizeContentUIBase);
  FIELD(amountTextField);
}
REFLECT(BattlePassPrizeBoosterContentUI) {
  BASE(BattlePassPrizeCurrencyContentUI);
  FIELD(boosterType);
}
REFLECT(BattlePassPrizeCustomizationContentUI) {
  BASE(BattlePassPrizeContentUIBase);
  FIELD(prizeIcon);
}

// A short punch of the scale by a quarter, in unscaled time, so that slowed or paused game time
// doesn't hold it up. Plain currency views don't use it.
static void Celebrate(Component& view) {
  Tween::PunchScale(view.transform(), Vec3(0.25f), 0.5f, 2)->SetUnscaled();
}

void BattlePassPrizeCurrencyContentUI::SetPrizeData(const BattlePassPrizeSettings& prize) {
  amountTextField->SetValue(std::to_string(prize.Amount));
}

// The booster type is fixed in the prefab, so a mismatch means that the settings name the wrong
// template. It is logged, and the amount is shown all the same.
void BattlePassPrizeBoosterContentUI::SetPrizeData(const BattlePassPrizeSettings& prize) {
  if (boosterType != prize.BoosterType)
    LogError(Format("{0} prefab has different BoosterType {1} {2}", sceneObject().Name(), NameOf(boosterType),
                    NameOf(prize.BoosterType)));
  BattlePassPrizeCurrencyContentUI::SetPrizeData(prize);
}
void BattlePassPrizeBoosterContentUI::Unlock() { Celebrate(*this); }

void BattlePassPrizeCustomizationContentUI::SetPrizeData(const BattlePassPrizeSettings& prize) {
  RewardItemUnlockableItemContentUI::ShowIcon(*prizeIcon, prize.ToRewardItem());
}
void BattlePassPrizeCustomizationContentUI::Unlock() { Celebrate(*this); }

// ---- All of a season ----

using Preloaded = BattlePassPreloadedPrizeContentUI;

Ref<Preloaded> Preloaded::EnsureInstanceCreated() {
  if (!*instance_) *instance_ = New<Preloaded>();
  return *instance_;
}

// Not a coroutine itself: it reads the season before it returns, so the reference needn't outlive
// the call. The task is kept after it ends, and later calls get the same one, whatever season they
// pass.
Task<> Preloaded::TryPreloadPrizeContentUIs(const BattlePassSeason& season) {
  if (!loading_) {
    std::vector<std::string> addresses;
    for (const BattlePassSeasonStage& stage : season.Stages().CurrentBattlePassSeasonStages()) {
      for (const auto* prize : {&stage.BattlePassStageSettings.FreePrizeSettings,
                                &stage.BattlePassStageSettings.PremiumPrizeSettings}) {
        const std::string& address = prize->PrizeContentPrefabAssetReference.Address();
        // Inserting succeeds for a new address only, so 60 prizes that share 8 templates make 8
        // loads. The empty entry also reserves the place that Load fills.
        if (loaded_.try_emplace(address).second) addresses.push_back(address);
      }
    }
    loading_ = Load(std::move(addresses));
  }
  return *loading_;
}

Task<> Preloaded::Load(std::vector<std::string> addresses) {
  std::vector<Handle<BattlePassPrizeContentUIBase>> handles;
  // Starts all loads before waiting for the first, so that they can run side by side.
  for (const std::string& address : addresses)
    handles.push_back(Assets::Load<BattlePassPrizeContentUIBase>(address));
  for (auto& handle : handles) {
    try {
      loaded_.at(handle.Address()) = co_await handle;
    } catch (const std::exception&) {  // the other prizes can be shown all the same
      LogException(std::current_exception(), handle.Address());
    }
  }
}

// Also unset while the template is still loading, so callers have to test the result.
Ref<BattlePassPrizeContentUIBase> Preloaded::GetBattlePassPrizeContentUI(
    const BattlePassPrizeSettings& prize) const {
  const auto found = loaded_.find(prize.PrizeContentPrefabAssetReference.Address());
  return found == loaded_.end() ? nullptr : found->second;
}

}  // namespace Ortavia::Velodash
