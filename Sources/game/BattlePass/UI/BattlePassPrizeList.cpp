/*
 * Fills the scrolling list of stages, keeps the line with the next stage's button in place, and
 * carries out claims and stage purchases. Init waits for the prize templates, makes the rows and
 * only then places the line and scrolls, since both need the rows' positions. After a purchase of
 * premium or of a stage, Refresh updates the spawned rows, the line and the scroll position. Claim
 * is called by a row for an unlocked prize and may leave the screen. Clear undoes Init, and also
 * runs when the component is disabled.
 */
#include "Sources/game/BattlePass/UI/BattlePassPrizeList.h"

#include "Sources/game/BattlePass/UI/BattlePassHeader.h"
#include "Sources/game/BattlePass/UI/BattlePassPopups.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeContentUI.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeItem.h"
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/host/Input.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassPrizeList) {
  BASE(Component);
  FIELD(battlePassHeader);
  FIELD(headerCurrencyGroup);
  FIELD(scrollRectAdvanced);
  FIELD(progressLineTransform);
  FIELD(unlockNextStageButton);
  FIELD(cachedPrizeItemsHolder);
  FIELD(lineProgresAnimTime);
  FIELD(stopScrollByTouch);
}

using List = BattlePassPrizeList;

/// Unset between seasons.
static const Ref<BattlePassSeason>& Season() { return The::BattlePassManager()->CurrentBattlePassSeason(); }

// Clears what an earlier run left, so it can be called again. The templates must be there before
// the rows are made, because a cell looks its template up at once and doesn't wait.
Routine List::Init() {
  const Ref<BattlePassSeason> season = Season();
  if (!season) co_return;
  Clear();
  co_await BattlePassPreloadedPrizeContentUI::EnsureInstanceCreated()->TryPreloadPrizeContentUIs(*season);
  const int stages = season->Stages().MaxStageIndex() + 1;
  std::vector<Ref<Object>> datas;
  for (int i = 0; i < stages; ++i) datas.push_back(New<BattlePassCombinedPrizeItem::PrizeItemData>(i));
  scrollRectAdvanced->Init(datas, *cachedPrizeItemsHolder);
  progressLineTransform->SetAsLastSibling();
  // The line is placed from the position of a row, which the layout has to work out first.
  Layout::RebuildNow(scrollRectAdvanced->transform());
  UpdateProgressLine(true);
  UpdateUnlockNextStageButtonAvailability();
  ScrollToPrizes();
  listens_.To<&List::Refresh>(battlePassHeader->OnPremiumPurchased, this);
  listens_.To<&List::ShowPurchase>(unlockNextStageButton->Clicked, this);
  isInited_ = true;
}

// Dropping the subscriptions here keeps a repeated Init from opening the purchase popup twice for
// one click.
void List::Clear() {
  isInited_ = false;
  listens_.Clear();
  if (lineProgressAnim) lineProgressAnim->Kill();
  scrollRectAdvanced->Clear();
  scrollRectAdvanced->SetScrolled({0, 0});
}

void List::Refresh() {
  for (const auto& container : scrollRectAdvanced->SpawnedItemContentContainersReadOnly()) {
    if (const auto row = As<BattlePassCombinedPrizeItem>(container->CurrentItemContent())) row->Refresh();
  }
  UpdateProgressLine(false);
  ScrollToPrizes();
}

// ---- The line ----

void List::UpdateProgressLine(bool atOnce) {
  const BattlePassSeasonStages& stages = Season()->Stages();
  // An earlier slide that is still running would go on pulling the line to its old place.
  if (lineProgressAnim) lineProgressAnim->Kill();
  progressLineTransform->sceneObject().SetActive(!stages.IsMaxStage());
  // After the last stage there is no next row to stand at and nothing to sell.
  if (stages.IsMaxStage()) return;
  unlockNextStageButton->SetText(std::to_string(stages.UnlockNextStageCost()));
  const RectTransform& next =
      scrollRectAdvanced->GetContentContainerRectTransformByIndex(stages.NextStageIndex());
  // The top edge of the next stage's row: its anchored position plus the upper end of its own
  // rect. A row at y -300 whose rect reaches up to 50 puts the line at -250.
  const Vec2 place(0, next.AnchoredPosition().y + next.Rect().Max().y);
  if (atOnce) {
    progressLineTransform->SetAnchoredPosition(place);
  } else {
    lineProgressAnim = Tween::Anchor(*progressLineTransform, place, lineProgresAnimTime)->SetUnscaled();
  }
}

void List::UpdateUnlockNextStageButtonAvailability() {
  unlockNextStageButton->sceneObject().SetActive(Season() && !Season()->IsSeasonTimeEnded());
}

void List::ShowPurchase() {
  auto parameters = New<BattlePassUnlockNextStagePopup::Parameters>();
  parameters->UnlockNextStageButtonClicked = Bind<&List::UnlockNextStage>(this);
  The::UIController()->ShowPopup<BattlePassUnlockNextStagePopup>(EPopupShowingContexts::All, parameters);
}
// A refused unlock changes nothing. The event comes last, when the rows and the line already show
// the new stage.
void List::UnlockNextStage() {
  if (!Season() || !Season()->Stages().TryUnlockNextStage()) return;
  IgnoreHastyTouches(GetInParents<BattlePassScreenUI>()).Forget();  // below the button lies premium
  Refresh();
  OnUnlockNextStage();
}

// ---- Where it stands ----

void List::ScrollToPrizes() {
  // Prizes that wait come first: with the free one of stage 4 and the premium one of stage 2
  // unclaimed, it goes to 2. With none waiting it goes to the current stage.
  const BattlePassSeasonStageClaim& claim = Season()->Claim();
  const int target = claim.IsAnyNotClaimedRewardAvailable()
                         ? std::min(claim.MinNotClaimedFreeStage(), claim.MinNotClaimedPremiumStage())
                         : Season()->Stages().CurrentStageIndex();
  ScrollToItem(target, 1.5f);
}

void List::ScrollToItem(int index, float duration) {
  // Two scrolls at once would pull the list to different places.
  scrolling_.Stop();
  scrolling_ = UI::ScrollUtilities::ScrollToElementByYCoroutine(
      this, scrollRectAdvanced, &scrollRectAdvanced->GetContentContainerRectTransformByIndex(index),
      duration);
}

void List::OnUpdate() {
  // A touch takes the list over from the automatic scroll.
  if (stopScrollByTouch && scrolling_.Running() && !Input::Touches().empty()) scrolling_.Stop();
}

// ---- Prizes ----

void List::Claim(int stageIndex, BattlePassPrizeItem& prizeItem) {
  const Ref<BattlePassSeason> season = Season();
  const BattlePassPrizeSettings prize = prizeItem.PrizeSettings();
  // Read before the claim, so that the header's counter can start from the old amount.
  const int before = headerCurrencyGroup->GetCurrencyAmount(prize);
  prizeItem.ClaimPrize();
  if (prizeItem.prizeItemType == BattlePassPrizeItem::EPrizeItemType::Premium) {
    season->Claim().ClaimPremiumAtStage(stageIndex);
  } else {
    season->Claim().ClaimFreeAtStage(stageIndex);
  }
  headerCurrencyGroup->PlayCurrencyIndicatorAnimation(&static_cast<RectTransform&>(prizeItem.transform()),
                                                      before, prize);
  BattlePassScreenUI& screen = *GetInParents<BattlePassScreenUI>();
  // Comes before the check for the season's end, so a customization as the very last prize still
  // leads to the garage.
  if (prize.BattlePassPrizeType == EBattlePassPrizeType::Customization && screen.HasWayToGarage())
    return screen.OpenGarageScreenAfterCustomizationPrize();
  if (season->IsSeasonEnded()) return screen.Hide();
  ScrollToPrizes();
}

}  // namespace Ortavia::Velodash
