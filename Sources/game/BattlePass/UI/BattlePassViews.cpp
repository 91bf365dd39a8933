/*
 * Registers three views with ViewTriggerService and keeps them in step with the season. Those for
 * the season's end and for premium are registered from the start, the tutorial's only when the
 * time is synced while the start screen is up. Each ExecuteView tests its conditions when it is
 * called and returns false if they don't hold. The season's events load the prize contents, drop
 * them again and unload a hidden season screen.
 */
#include "Sources/game/BattlePass/UI/BattlePassViews.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/BattlePass/UI/BattlePassPopups.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeContentUI.h"
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/BattlePass/UI/BattlePassTutorial.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

using Views = BattlePassViews;

/// Unset between seasons.
static const Ref<BattlePassSeason>& Season() { return The::BattlePassManager()->CurrentBattlePassSeason(); }

Views::BattlePassViews() {
  BattlePassEvents& events = *The::BattlePassEvents();
  listens_.To<&Views::OnTimeWasSynced>(events.BattlePassTimeWasSynced, this);
  listens_.To<&Views::OnSeasonStarted>(events.BattlePassSeasonHasStarted, this);
  listens_.To<&Views::OnSeasonEnded>(events.BattlePassSeasonHasEnded, this);
  The::ViewTriggerService()->RegisterView(seasonOver_->GetViewType(), seasonOver_);
  The::ViewTriggerService()->RegisterView(premium_->GetViewType(), premium_);
  // A season may already be running, and its start event won't be repeated for this object.
  // Without one the call returns at once.
  OnSeasonStarted();
}

void Views::Dispose() {
  listens_.Clear();
  // This subscription isn't among listens_, so it has to be dropped on its own.
  seasonTime_ = {};
  if (battlePassTutorial) battlePassTutorial->Stop();
  The::ViewTriggerService()->UnregisterView(GetViewType());
  The::ViewTriggerService()->UnregisterView(seasonOver_->GetViewType());
  The::ViewTriggerService()->UnregisterView(premium_->GetViewType());
  BattlePassPreloadedPrizeContentUI::Dispose();
}

void Views::OnSeasonStarted() {
  if (!Season()) return;
  BattlePassPreloadedPrizeContentUI::EnsureInstanceCreated()->TryPreloadPrizeContentUIs(*Season()).Forget();
  // Only one season's time is listened to: assigning drops the subscription to the season before.
  seasonTime_ = Season()->Time().SeasonTimeEnded.Subscribe(Bind<&Views::OnSeasonTimeEnded>(this));
}
// Takes out the tutorial's view only. The other two stay registered for the next season, until
// Dispose.
void Views::OnSeasonEnded() {
  BattlePassPreloadedPrizeContentUI::Dispose();
  The::ViewTriggerService()->Reset(GetViewType());
  The::ViewTriggerService()->UnregisterView(GetViewType());
}
void Views::OnSeasonTimeEnded() {
  // While prizes wait, the screen is still needed and stays loaded.
  if (Season()->Claim().IsAnyNotClaimedRewardAvailable() || !The::HasUIController()) return;
  const auto screen = The::UIController()->GetLoadedScreen<BattlePassScreenUI>();
  // A screen that is open isn't unloaded under the player; it closes itself in its own
  // OnSeasonTimeEnded.
  if (screen && !screen->IsActive()) The::UIController()->UnloadWindow(screen);
}

// ---- Its end ----

const TypeInfo& BattlePassSeasonOverView::GetViewType() const { return TypeOf<BattlePassSeasonOverPopup>(); }

Task<bool> BattlePassSeasonOverView::ExecuteView() {
  const auto season = Season();
  // Whether the season is over can't be judged before the time has been received, so that is asked
  // first.
  if (!UnixTimeProvider::Instance()->IsTimeReceived() || !season || !season->IsSeasonTimeEnded() ||
      !season->Claim().IsAnyNotClaimedRewardAvailable())
    co_return false;
  auto parameters = New<UIWindowParameters>();
  The::UIController()->ShowPopup<BattlePassSeasonOverPopup>(EPopupShowingContexts::StartScreen, parameters);
  // The view lasts until the popup is gone, and takes its result from there.
  co_return co_await parameters->Gone;
}

// ---- Its last day ----

const TypeInfo& BattlePassPremiumView::GetViewType() const {
  return TypeOf<BattlePassPurchasePremiumPopup>();
}

Task<bool> BattlePassPremiumView::ExecuteView() {
  // The tutorial goes before any offer. With 23 hours left the offer comes; with exactly 24 it
  // doesn't yet.
  if (!The::BattlePassManager()->IsBattlePassUIAvailable() ||
      !The::PlayerProfile()->BattlePassData().tutorialWasPresented ||
      Season()->Time().TimeSpanLeftSeasonTime() >= TimeSpan::FromDays(1))
    co_return false;
  co_return co_await BattlePassPurchasePremiumPopup::Offer(Bind<&BattlePassPremiumView::Buy>(this));
}

/// He sees what it has brought him, or how he gets the gems.
void BattlePassPremiumView::Buy() {
  const auto product = The::StoreProductManager()->GetProduct(Season()->CurrentStoreProductName());
  // The callback is tied to the UIController, not to this view, and keeps the product so that its
  // price can be read after a failure.
  The::StoreProductManager()->PurchaseProduct(
      product->Name(), {The::UIController(), [product](bool isBought) {
                          if (isBought) return The::UIController()->ChangeScreenUITo<BattlePassScreenUI>();
                          // Reported whatever the purchase failed for, but only if the product has
                          // a price in game currency.
                          if (const auto price = product->PriceInGameCurrency())
                            The::CurrencyEvents()->PurchaseFailed.Invoke(
                                ECurrencyOutcomeSource::StorePurchase, price->Type, price->Value);
                        }});
}

// ---- The tutorial ----

void Views::OnTimeWasSynced() {
  // A sync that finds no season, another screen or a tutorial already made registers nothing; a
  // later sync can still do so.
  if (!battlePassTutorial && Season() && The::UIController()->IsOnScreen<StartScreenUI>())
    The::ViewTriggerService()->RegisterView(GetViewType(), Ref<IViewExecutor>(this));
}

const TypeInfo& Views::GetViewType() const { return TypeOf<BattlePassTutorial>(); }

// False from the moment the tutorial exists, though the profile records it only once the prize is
// taken.
bool Views::HasToExplain() const {
  return !battlePassTutorial && !The::PlayerProfile()->BattlePassData().tutorialWasPresented &&
         The::BattlePassManager()->IsBattlePassUIAvailable();
}
Task<bool> Views::ExecuteView() {
  // Asked again, as the player may have left the start screen since the view was registered.
  if (!HasToExplain() || !The::UIController()->IsOnScreen<StartScreenUI>()) co_return false;
  battlePassTutorial = New<BattlePassTutorial>();
  // After a success the object is kept, and its presence prevents a second run in this game.
  if (co_await battlePassTutorial->RunTutorial()) co_return true;
  battlePassTutorial = nullptr;  // after the next race it may go better
  co_return false;
}

}  // namespace Ortavia::Velodash
