/*
 * Shows the opened lootbox in a render scene along with the rewards of the base popup, and picks a
 * title by the kind of lootbox. The parameters and the scene can arrive in either order, so
 * ShowLootbox is reached both from the loader's event and from ApplyWindowParameters, and gives up
 * unless both are there.
 */
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/RenderScene/LootboxPreview.h"
#include "Sources/game/RenderScene/RenderScene.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash {

REFLECT(LootboxRewardPopup) {
  BASE(DefaultConsumablesRewardPopup);
  FIELD(renderSceneLoader);
  FIELD(openBoxSoundDelay);
  FIELD(openBoxSound);
  FIELD(_titleLabel);
  FIELD(_titleSeasonReward);
  FIELD(_titleMoneyOfferReward);
}

void LootboxRewardPopup::InitInternal() {
  DefaultConsumablesRewardPopup::InitInternal();
  renderSceneLoader->Loaded.Subscribe<&LootboxRewardPopup::ShowLootbox>(this);
}

void LootboxRewardPopup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  DefaultConsumablesRewardPopup::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  if (!own) return;
  // A ChestSize that isn't set equals neither, so it gets the season title.
  const bool isOffer =
      own->ChestSize == LootboxChestSize::Money || own->ChestSize == LootboxChestSize::EventCurrency;
  _titleLabel->SetValue(
      Localization::Localizer::Localize(isOffer ? _titleMoneyOfferReward : _titleSeasonReward, ""));
  if (renderSceneLoader->IsLoaded()) ShowLootbox();
}

void LootboxRewardPopup::ShowLootbox() {
  auto own = engine::As<Parameters>(WindowParameters());
  auto scene = engine::As<engine::Component>(renderSceneLoader->CurrentRenderScene());
  auto lootboxes = scene ? scene->GetInChildren<LootboxPreview>(true) : nullptr;
  if (!own || !own->ChestSize || !lootboxes) return;
  lootboxes->ActivatePreview(*own->ChestSize);
  // Not awaited: the preview starts now and the sound follows by itself.
  PlayOpening().Forget();
}
engine::Task<> LootboxRewardPopup::PlayOpening() {
  co_await engine::Delay(openBoxSoundDelay, Life());
  openBoxSound.Play();
}

}  // namespace Ortavia::Velodash
