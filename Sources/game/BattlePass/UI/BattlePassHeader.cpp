/*
 * Fills the battle pass header, sells the premium pass, animates the currency counters when a
 * prize raises them, and shows the points towards a stage. The header and the points text look the
 * season up through Season at each use and check it, as it may be null. A purchase goes from the
 * popup's offer to BuyPremium and on to the store's answer, which refreshes the header or explains
 * the failure.
 */
#include "Sources/game/BattlePass/UI/BattlePassHeader.h"

#include "Sources/game/BattlePass/UI/BattlePassPopups.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeList.h"
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/PurchaseFailure.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassHeader) {
  BASE(Component);
  FIELD(premiumButton);
  FIELD(seasonNumberTextField);
  FIELD(seasonLeftTimeTextField);
  FIELD(nextStageTextField);
  FIELD(battlePassPremiumIcon);
  FIELD(messageTemplate);
}
REFLECT(BattlePassHeaderCurrencyGroup::Counter) {
  FIELD(indicator);
  FIELD(dropAnimator);
  // Set for a counter that is shown only while its icons fly.
  FIELD(isSeenOnlyThen);
}
REFLECT(BattlePassHeaderCurrencyGroup) {
  BASE(Component);
  FIELD(currency);
  FIELD(premiumCurrency);
  FIELD(adsSkipTickets);
  FIELD(nitroBoosters);
  FIELD(shieldBoosters);
  FIELD(maxDropVisualCurrencyAmount);
}
REFLECT(BattlePassExperienceTextValue) {
  BASE(Component);
  FIELD(experienceValueTextField);
  FIELD(experienceValueTextFormat);
  FIELD(needShowJustUnlockedValues);
}

/// Unset between seasons.
static Ref<BattlePassSeason> Season() {
  return The::BattlePassManager() ? The::BattlePassManager()->CurrentBattlePassSeason() : nullptr;
}

// ---- The header ----

void BattlePassHeader::OnEnable() {
  listens_.To<&BattlePassHeader::OnPremiumClicked>(premiumButton->Clicked, this);
  // Unlocking a stage moves the next stage number, so the header is filled again.
  listens_.To<&BattlePassHeader::Refresh>(GetInParents<BattlePassScreenUI>()->list->OnUnlockNextStage, this);
  Refresh();
}
void BattlePassHeader::OnDisable() {
  listens_.Clear();
  timer_ = nullptr;
}

void BattlePassHeader::Refresh() {
  const Ref<BattlePassSeason> season = Season();
  if (!season) return;
  // The indices count from 0, the shown numbers from 1.
  seasonNumberTextField->SetValue(std::to_string(season->SeasonIndex() + 1));
  nextStageTextField->SetValue(std::to_string(season->Stages().NextStageIndex() + 1));
  // Offered only while it makes sense to buy: without premium and before the season's time is up.
  premiumButton->sceneObject().SetActive(!season->HasPremium() && !season->IsSeasonTimeEnded());
  battlePassPremiumIcon->SetActive(season->HasPremium());
  timer_ = New<UITimerController>(
      Bind<&Text::SetValue>(seasonLeftTimeTextField), Bind<&BattlePassHeader::TimeLeft>(this),
      UITimerController::Configuration{
          .MainFormat = Localization::LocalizedText("{1}:{2:D2}:{3:D2}"),
          .UseDifferentFormatForDays = true,
          .DaysFormat = Localization::LocalizedText("timer_d_h_controller", "{0}d {1}h")});
}

// The timer asks through this, so the season is looked up again; once it is gone, the time left is
// zero.
TimeSpan BattlePassHeader::TimeLeft() const {
  const Ref<BattlePassSeason> season = Season();
  return season ? season->Time().TimeSpanLeftSeasonTime() : TimeSpan();
}

// The popup gets BuyPremium as its callback, and the result is the popup's.
Task<bool> BattlePassHeader::TryPurchasePremium() {
  return BattlePassPurchasePremiumPopup::Offer(Bind<&BattlePassHeader::BuyPremium>(this));
}

void BattlePassHeader::BuyPremium() {
  const Ref<BattlePassSeason> season = Season();
  if (!season) return;
  const EProductName product = season->CurrentStoreProductName();
  // Shared with the store's callback, so the block on the window lasts until the answer comes.
  auto block = std::make_shared<WindowInputBlock>(GetInParents<BattlePassScreenUI>());
  The::StoreProductManager()->PurchaseProduct(
      product, {this, [this, product, block](bool isBought) mutable {
                  // Released first, so that neither the failure message nor the refresh happens
                  // under the block.
                  block.reset();
                  if (!isBought)
                    return void(ExplainPurchaseFailure(*The::StoreProductManager()->GetProduct(product),
                                                       messageTemplate, transform()));
                  Refresh();
                  OnPremiumPurchased();
                }});
}

// ---- Counters ----

using Group = BattlePassHeaderCurrencyGroup;

// Points into this component. Null means that the prize has no counter: customizations, and
// boosters other than nitro and shield.
const Group::Counter* Group::CounterOf(const BattlePassPrizeSettings& prize) const {
  switch (prize.BattlePassPrizeType) {
    case EBattlePassPrizeType::Currency:
      return &currency;
    case EBattlePassPrizeType::PremiumCurrency:
      return &premiumCurrency;
    case EBattlePassPrizeType::AdsSkipTicket:
      return &adsSkipTickets;
    case EBattlePassPrizeType::Booster:
      return prize.BoosterType == EBoosterType::Nitro    ? &nitroBoosters
             : prize.BoosterType == EBoosterType::Shield ? &shieldBoosters
                                                         : nullptr;
    case EBattlePassPrizeType::Customization:
      break;
  }
  return nullptr;
}

// Read before the prize is given, this is the amountBefore that PlayCurrencyIndicatorAnimation
// needs; it is 0 if there is no counter.
int Group::GetCurrencyAmount(const BattlePassPrizeSettings& prize) const {
  const Counter* counter = CounterOf(prize);
  return counter ? counter->indicator->CurrentAmount() : 0;
}

void Group::PlayCurrencyIndicatorAnimation(const Ref<RectTransform>& start, int amountBefore,
                                           const BattlePassPrizeSettings& prize) {
  const Counter* counter = CounterOf(prize);
  const int amountAfter = GetCurrencyAmount(prize);
  // Also covers a null counter: its amount is 0, which never exceeds an amountBefore of 0 or more.
  if (amountAfter <= amountBefore) return;
  counter->dropAnimator->CurrencyStart = start;
  Fly(*counter, amountBefore, amountAfter).Forget();
}

// Takes the counter by value, so that the coroutine keeps its own copy across the wait.
Task<> Group::Fly(Counter counter, int amountBefore, int amountAfter) {
  if (counter.isSeenOnlyThen) counter.indicator->sceneObject().SetActive(true);
  // Only the icons are capped: going from 100 to 150 with a cap of 10 asks for 10 icons, while the
  // end amount stays 150.
  co_await counter.indicator->CountWithIcons(
      counter.dropAnimator, std::min(amountAfter - amountBefore, maxDropVisualCurrencyAmount), amountBefore,
      amountAfter);
  if (counter.isSeenOnlyThen) counter.indicator->sceneObject().SetActive(false);
}

// ---- Points ----

void BattlePassExperienceTextValue::OnEnable() {
  if (!Season()) return;
  // The amount sent is ignored; Refresh reads the points from the profile.
  listens_.To(The::BattlePassEvents()->BattlePassExperienceAmountChanged, {this, [this](int) { Refresh(); }});
  Refresh();
}

void BattlePassExperienceTextValue::Refresh() {
  const Ref<BattlePassSeason> season = Season();
  if (!season) return;
  const BattlePassSeasonStages& stages = season->Stages();
  const bool showsLast = needShowJustUnlockedValues && season->IsStageJustUnlocked();
  // With 5 as the next stage index this is 4, or 3 while the stage just unlocked is still shown.
  // It does not go below 0.
  const int stage = std::max(stages.NextStageIndex() - (showsLast ? 2 : 1), 0);
  // Past the last stage the last threshold is repeated, so way becomes 0 there instead of the
  // index running out of range.
  const auto threshold = [&](int index) {
    return stages.GetBattlePassSeasonStageByStageIndex(std::min(index, stages.MaxStageIndex()))
        .NeedExperienceToUnlock;
  };
  const int from = threshold(stage), way = threshold(stage + 1) - from;
  // With thresholds 100 and 250, 180 points show as 80 of 150. When the stage just unlocked is
  // shown, 260 points are cut to 150 of 150.
  const int done = std::min(The::PlayerProfile()->BattlePassData().currentExperience - from, way);
  experienceValueTextField->SetValue(
      FormatOr(ToText(done) + "/" + ToText(way), experienceValueTextFormat, done, way));
}

}  // namespace Ortavia::Velodash
