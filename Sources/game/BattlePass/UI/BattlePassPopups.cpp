/*
 * Runs the popups around the battle pass: selling the next stage, selling premium, and telling
 * what is still locked or already over. A caller puts callbacks and data into a Parameters object
 * and hands it to the UIController; ApplyWindowParameters fills the widgets from it, and a click
 * runs the callback, so the purchase itself stays with the caller. Popups built on
 * BattlePassPopupBase also close when the season's time runs out. There may be no season, so it is
 * tested before its data is shown.
 */
#include "Sources/game/BattlePass/UI/BattlePassPopups.h"

#include "Sources/game/BattlePass/UI/BattlePassPrizeContentUI.h"
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassPopupBase) { BASE(UIPopupWindowBase); }
REFLECT(BattlePassGetPrizePopup) { BASE(BattlePassPopupBase); }
REFLECT(BattlePassSeasonOverPopup) {
  BASE(UIPopupWindowBase);
  METHOD(ShowPrizes);
}
REFLECT(BattlePassUnlockNextStagePopup) {
  BASE(BattlePassPopupBase);
  FIELD(currentStageLevelTextField);
  FIELD(nextStageLevelTextField);
  FIELD(unlockNextStageButton);
}
REFLECT(BattlePassPurchasePremiumPopup) {
  BASE(BattlePassPopupBase);
  FIELD(buyPremiumButton);
  FIELD(checkBattlePassButton);
  FIELD(productRealPriceIndicator);
  FIELD(topItemsHolder);
  FIELD(topItemPrefab);
}

static const Ref<BattlePassSeason>& Season() { return The::BattlePassManager()->CurrentBattlePassSeason(); }

// Clears first, so that showing it twice without a Hide between leaves a single subscription.
// Without a season there is no end to listen for.
void BattlePassPopupBase::Show(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::Show(parameters);
  listens_.Clear();
  if (Season()) listens_.To<&BattlePassPopupBase::Close>(Season()->Time().SeasonTimeEnded, this);
}
// A hidden popup must not be closed by the season's end, so the subscription goes first.
void BattlePassPopupBase::Hide() {
  listens_.Clear();
  UIPopupWindowBase::Hide();
}

void BattlePassSeasonOverPopup::ShowPrizes() { The::UIController()->ChangeScreenUITo<BattlePassScreenUI>(); }

// ---- The next stage ----

void BattlePassUnlockNextStagePopup::InitInternal() {
  BattlePassPopupBase::InitInternal();
  unlockNextStageButton->Clicked.Subscribe<&BattlePassUnlockNextStagePopup::OnUnlockClicked>(this);
}

// Stage indices count from zero and the labels from one: at index 4 they read 5 and 6. Without a
// season the fields keep their former text.
void BattlePassUnlockNextStagePopup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  BattlePassPopupBase::ApplyWindowParameters(parameters);
  if (!Season()) return;
  const BattlePassSeasonStages& stages = Season()->Stages();
  currentStageLevelTextField->SetValue(std::to_string(stages.CurrentStageIndex() + 1));
  nextStageLevelTextField->SetValue(std::to_string(stages.CurrentStageIndex() + 2));
  unlockNextStageButton->SetText(std::to_string(stages.UnlockNextStageCost()));
}

// The popup closes before the callback runs. Without parameters of its own type it just closes.
void BattlePassUnlockNextStagePopup::OnUnlockClicked() {
  Close();
  if (const auto own = As<Parameters>(WindowParameters())) own->UnlockNextStageButtonClicked();
}

// ---- Premium ----

using Premium = BattlePassPurchasePremiumPopup;

// True tells that the popup has gone, not that premium was bought: the purchase goes through the
// buy action, which the popup's button calls.
Task<bool> Premium::Offer(Action<> buy) {
  const Ref<BattlePassSeason> season = Season();
  if (!season || season->IsSeasonTimeEnded() || season->HasPremium()) co_return false;
  const auto product = The::StoreProductManager()->GetProduct(season->CurrentStoreProductName());
  if (!product) co_return false;  // a remote config may name what this store doesn't have
  auto parameters = New<Parameters>();
  parameters->OnBuyPremiumButtonClick = buy;
  parameters->ProductRealPriceProvider = product;
  parameters->TopStages = season->GetSeasonTopStages();
  The::UIController()->ShowPopup<Premium>(EPopupShowingContexts::All, parameters);
  co_return co_await parameters->Gone;
}

void Premium::InitInternal() {
  BattlePassPopupBase::InitInternal();
  buyPremiumButton->Clicked.Subscribe<&Premium::OnBuyClicked>(this);
  checkBattlePassButton->Clicked.Subscribe<&Premium::OnCheckClicked>(this);
}

void Premium::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  BattlePassPopupBase::ApplyWindowParameters(parameters);
  const auto own = As<Parameters>(parameters);
  if (!own || !Season()) return;
  The::BattlePassEvents()->BattlePassPremiumPopupOpened.Invoke(Season()->Stages().CurrentStageIndex());
  productRealPriceIndicator->Init(own->ProductRealPriceProvider);
  ShowTopPrizes(own->TopStages).Forget();
}

// Takes the stages by value because it goes on after the wait, when the caller's parameters may be
// gone. ApplyWindowParameters doesn't wait for it, so the popup can be seen before its prizes are.
Task<> Premium::ShowTopPrizes(std::vector<BattlePassStageSettings> stages) {
  const auto views = BattlePassPreloadedPrizeContentUI::EnsureInstanceCreated();
  co_await views->TryPreloadPrizeContentUIs(*Season());
  // Clears after the wait, not before: from here on nothing suspends, so if two runs overlap, the
  // later one replaces the cells of the earlier instead of adding to them.
  for (const Ref<SceneObject>& old : topItemsHolder->Children()) Destroy(old);
  for (const BattlePassStageSettings& stage : stages) {
    const auto view = views->GetBattlePassPrizeContentUI(stage.PremiumPrizeSettings);
    // A prize whose template couldn't be loaded is left out, without an empty cell in its place.
    if (!view) continue;
    const Ref<SceneObject> cell = Instantiate(topItemPrefab, &*topItemsHolder);
    // The cell prefab must have a child called Face, as the result is used untested.
    Instantiate(view, &*cell->transform().FindBelow("Face"))->SetPrizeData(stage.PremiumPrizeSettings);
  }
}

void Premium::OnBuyClicked() {
  if (const auto own = As<Parameters>(WindowParameters())) own->OnBuyPremiumButtonClick();
  Close();
}
void Premium::OnCheckClicked() {
  The::UIController()->ChangeScreenUITo<BattlePassScreenUI>();
  Close();
}

}  // namespace Ortavia::Velodash
