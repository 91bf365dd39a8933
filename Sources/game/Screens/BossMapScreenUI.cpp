/*
 * Draws a row of boss cards around the one just beaten and plays the passage to the next: defeat
 * effect, scroll, unlock effect, then a callback. ApplyWindowParameters spawns the cards and
 * OnWindowShown starts the routine that walks over them, so the cards have to be there first; both
 * rely on the stored list index of the beaten card. Positions in the row may lie below zero or
 * past the last boss, and are wrapped into real indexes when a card's data is looked up.
 */
#include "Sources/game/Screens/BossMapScreenUI.h"

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BossMapItem) {
  BASE(Component);
  FIELD(avatarImg);
  FIELD(avatarBeatenImg);
  FIELD(bossNameLabelUnlockedState);
  FIELD(bossNameLabelLockedState);
  FIELD(bossWordLabel);
  FIELD(rewardLabel);
  FIELD(premiumRewardLabel);
  FIELD(defeatedObjs);
  FIELD(lockedObjs);
  FIELD(currentObjs);
  FIELD(currencyObjs);
  FIELD(premiumCurrencyObjs);
  FIELD(onUnlockEffect);
  FIELD(onDefeatEffect);
}
REFLECT(BossMapList) {
  BASE(Component);
  FIELD(scroll);
  FIELD(itemPrefab);
  FIELD(spawnPivot);
}
REFLECT(BossMapScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(afterShowedDelay);
  FIELD(afterDefeatAnimDelay);
  FIELD(scrollToNewDuration);
  FIELD(afterScrollToNewDelay);
  FIELD(afterUnlockNewDelay);
  FIELD(bossList);
  FIELD(defeatSound);
  FIELD(unlockSound);
}

// ---- A card ----

void BossMapItem::SetAvatar(const Ref<Sprite>& avatar, const Ref<Sprite>& beaten) {
  avatarImg->sprite = avatar;
  avatarBeatenImg->sprite = beaten;
}
void BossMapItem::SetName(const std::string& name) {
  bossNameLabelUnlockedState->SetValue(name);
  bossNameLabelLockedState->SetValue(name);
}
void BossMapItem::ShowCurrencyMode(bool isShown) { SetSeen(currencyObjs, isShown); }
void BossMapItem::ShowPremiumCurrencyMode(bool isShown) { SetSeen(premiumCurrencyObjs, isShown); }
void BossMapItem::SetReward(int amount) { rewardLabel->SetValue(std::to_string(amount)); }
void BossMapItem::SetPremiumReward(int amount) { premiumRewardLabel->SetValue(std::to_string(amount)); }

void BossMapItem::SetState(EState state) {
  constexpr float widthOfDefeated = 420;
  // What several states share must not be switched off by the next list.
  SetSeen(defeatedObjs, false);
  SetSeen(lockedObjs, false);
  SetSeen(currentObjs, false);
  SetSeen(state == EState::Defeated ? defeatedObjs
          : state == EState::Locked ? lockedObjs
                                    : currentObjs,
          true);
  if (state != EState::Defeated) return;
  // Only a defeated card gets the fixed width; its height is read back and kept as it was.
  auto& rect = static_cast<RectTransform&>(transform());
  rect.SetSize({widthOfDefeated, rect.Size().y});
}

// The effect starts at once and the task ends half a second later. That time is fixed and not read
// from the effect, so a longer effect needs a larger value here. Unscaled time keeps it running
// when the game's time is slowed or stopped.
Task<> BossMapItem::Play(const Calls& effect) {
  constexpr double seconds = 0.5;
  effect();
  return Delay(seconds, TimeFlow::Unscaled, Life());
}

// ---- The list ----

BossMapItem& BossMapList::SpawnItem() {
  spawnedItems_.push_back(Instantiate(itemPrefab, &*spawnPivot));
  return *spawnedItems_.back();
}
Task<> BossMapList::ScrollToItem(int index, float duration) {
  // A scroll still under way is stopped first, or two routines would move the list at once. The
  // index isn't checked, so it must belong to a spawned card.
  scrollRoutine.Stop();
  scrollRoutine = UI::ScrollUtilities::ScrollToElementByYCoroutine(
      this, scroll, &static_cast<RectTransform&>(spawnedItems_[size_t(index)]->transform()), duration);
  return scrollRoutine;
}
void BossMapList::ScrollToItemInstantly(int index) {
  scrollRoutine.Stop();
  UI::ScrollUtilities::ScrollToElementByYInstant(
      *scroll, static_cast<RectTransform&>(spawnedItems_[size_t(index)]->transform()));
}
void BossMapList::DeleteAllItems() {
  // The exchange empties the member before the first object is destroyed, so the list never holds
  // cards that are already gone.
  for (const auto& item : std::exchange(spawnedItems_, {}))
    DestroyNow(Ref<SceneObject>(&item->sceneObject()));
}

// ---- The window ----

int BossMapScreenUI::GetBossIndexFromRelativeToCurrentIndex(int bossIndex) {
  const int bosses = BossFightHelper::MaxBossIndex() + 1;
  if (bosses < 1) throw StateError("there are no bosses");
  // In C++ the remainder takes the sign of the left side, hence the second step. With 5 bosses, -1
  // gives -1 + 5 = 4, the last boss, and 7 gives (2 + 5) % 5 = 2.
  return (bossIndex % bosses + bosses) % bosses;
}

BossMapScreenUI::Range BossMapScreenUI::CalculateBossIndexesForUIView(int defeatedBossIndex) {
  // One is taken off for the boss just beaten, who has a card of his own. With 3 passed and index
  // 2 this gives 2 cards before him, so positions 0 to 6; with 10 passed and index 1 the limit of
  // 4 applies, so positions -3 to 5.
  const int defeated = std::min(BossFightHelper::TotalBossPassedCount() - 1, CountOfItemsToSpawnBefore);
  return {defeatedBossIndex - defeated, defeatedBossIndex + CountOfItemsToSpawnAfter, defeated};
}

void BossMapScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  // Old cards go even when no new ones follow; the empty list then tells ShowTheWay to finish at
  // once.
  bossList->DeleteAllItems();
  auto own = As<Parameters>(parameters);
  // Without a boss the index wrapping would throw, and with none passed the beaten card's index
  // would become -1.
  if (own && BossFightHelper::MaxBossIndex() >= 0 && BossFightHelper::TotalBossPassedCount() > 0)
    SpawnAndConfigureBossListItems(own->defeatedBossIndex);
}

void BossMapScreenUI::SpawnAndConfigureBossListItems(int defeatedBossIndex) {
  const Range range = CalculateBossIndexesForUIView(defeatedBossIndex);
  currentlyDefeatedBossIndexInUIList = range.defeated;
  for (int position = range.first; position <= range.last; ++position) {
    const int index = GetBossIndexFromRelativeToCurrentIndex(position), card = position - range.first;
    const BossParameters& boss = BossFightHelper::GetBossParameters(index);
    const BossSettings& settings = BossFightHelper::GetBossSettings(index);
    BossMapItem& item = bossList->SpawnItem();
    item.SetAvatar(boss.Avatar, boss.AvatarBeaten);
    item.SetName(boss.Name);
    item.bossWordLabel->SetValue(boss.WordBefore);
    item.SetReward(settings.CurrencyReward);
    item.SetPremiumReward(settings.PremiumCurrencyReward);
    // If range.defeated is 2, cards 0 and 1 are Defeated, card 2 is Current and the rest are
    // Locked. The boss just beaten thus starts as Current, and ShowTheWay plays the defeat effect
    // on him.
    item.SetState(card < range.defeated    ? BossMapItem::EState::Defeated
                  : card == range.defeated ? BossMapItem::EState::Current
                                           : BossMapItem::EState::Locked);
    item.ShowCurrencyMode(settings.CurrencyReward > 0);
    item.ShowPremiumCurrencyMode(settings.PremiumCurrencyReward > 0);
    // Each new card moves in front of its older siblings, so the sibling order is the reverse of
    // the spawn order. Indexes into the list of spawned items still rise with the position.
    item.transform().SetAsFirstSibling();
  }
  bossList->ScrollToItemInstantly(range.defeated);
}

void BossMapScreenUI::OnWindowShown() {
  UIScreenWithoutWayBack::OnWindowShown();
  ShowTheWay().Forget();
}

Routine BossMapScreenUI::ShowTheWay() {
  const auto& cards = bossList->SpawnedItems();
  // Whoever waits for the callback gets it even when there is nothing to animate.
  if (cards.empty()) {
    Finish();
    co_return;
  }
  // The next card exists whenever there are cards, as the range goes CountOfItemsToSpawnAfter
  // positions past the beaten one.
  const int beaten = currentlyDefeatedBossIndexInUIList, next = beaten + 1;
  co_await Delay(afterShowedDelay, TimeFlow::Unscaled);
  defeatSound.Play();
  co_await cards[size_t(beaten)]->PlayDefeat();
  co_await Delay(afterDefeatAnimDelay, TimeFlow::Unscaled);
  co_await bossList->ScrollToItem(next, scrollToNewDuration);
  co_await Delay(afterScrollToNewDelay, TimeFlow::Unscaled);
  unlockSound.Play();
  co_await cards[size_t(next)]->PlayUnlock();
  co_await Delay(afterUnlockNewDelay, TimeFlow::Unscaled);
  Finish();
}

void BossMapScreenUI::Finish() {
  if (auto parameters = As<Parameters>(WindowParameters())) parameters->UnlockAnimationCompleted();
}

}  // namespace Ortavia::Velodash
