/*
 * Keeps labels in step with amounts from the player's profile. The base class handles the
 * subscription, the counting tween and the manual mode, while the derived indicators supply the
 * current amount and the event that reports changes. New amounts pass through HandleAmountChanged
 * to the virtual SetValue, where some indicators also show or hide objects. An indicator that hid
 * itself stays subscribed while disabled, since a later amount has to bring it back.
 */
#include "Sources/game/UI/Utils/CurrencyIndicators.h"

#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"

using engine::Task;
using engine::Tween;

namespace Ortavia::Velodash {

REFLECT(CurrencyItemIndicatorBase) {
  BASE(Component);
  FIELD(currencyLabel);
  FIELD(_manualUpdateMode);
}
REFLECT(PlayerCurrencyIndicator) {
  BASE(CurrencyItemIndicatorBase);
  FIELD(_allowShopNavigate);
  FIELD(_showButton);
  FIELD(_shopIndicator);
  FIELD(_returnScreen);
}
REFLECT(PlayerPremiumCurrencyIndicator) {
  BASE(CurrencyItemIndicatorBase);
  FIELD(showOnlyAfterFirstBoss);
  FIELD(UIObjectsToToggle);
}
REFLECT(PlayerBoosterIndicator) {
  BASE(CurrencyItemIndicatorBase);
  FIELD(boosterType);
}
REFLECT(AvailableBoosterAmountIndicator) {
  BASE(PlayerBoosterIndicator);
  FIELD(_allowShopNavigate);
  FIELD(_showButton);
  FIELD(_shopIndicator);
  FIELD(_returnScreen);
}
REFLECT(PlayerExperienceIndicator) { BASE(CurrencyItemIndicatorBase); }
REFLECT(IndicatorHiddenAtZero) { BASE(CurrencyItemIndicatorBase); }
REFLECT(PlayerAdsSkipTicketIndicator) { BASE(IndicatorHiddenAtZero); }
REFLECT(SeasonCurrencyIndicator) {
  BASE(IndicatorHiddenAtZero);
  FIELD(goToStoreButton);
  FIELD(plusIcon);
  FIELD(showGoToStoreButton);
  FIELD(unsubscribeInOnDisable);
  FIELD(hideIfNoCurrency);
}

using Base = CurrencyItemIndicatorBase;

void Base::SetValue(int currencyAmount) { currencyLabel->SetValue(std::to_string(currencyAmount)); }

void Base::SetValueAnimated(int fromAmount, int toAmount, float duration) {
  // Two counts at once would both write to the label.
  if (counting_) counting_->Kill();
  countsTo_ = toAmount;
  counting_ = Tween::Make(this, duration, [=, this](float way) {
    // The difference is taken in double, so large amounts neither overflow an int nor lose digits.
    // From 10 to 20, half the way gives 10 + 5 = 15.
    SetValue(fromAmount + engine::RoundToInt(double(way) * (double(toAmount) - fromAmount)));
  });
  // The count may end at something else than the real amount, so the label is brought up to date
  // afterwards, unless manual mode holds it.
  counting_->OnComplete(engine::Bind<&Base::TellAmount>(this));
}

Task<> Base::CountWithIcons(engine::Ref<UI::CurrencyAnimatorBase> icons, int count, int fromAmount,
                            int toAmount) {
  constexpr float seconds = 1;
  SetValueAnimated(fromAmount, toAmount, seconds);
  // The shortest wait equals the length of the count, so quick icons don't end the task early.
  return icons->PlayCurrencyAndWait(count, seconds, Life());
}
Task<> Base::ShowGift(engine::Ref<UI::CurrencyAnimatorBase> icons, int amountBefore, int count) {
  // The gift brings what was kept back, so from here on the full amount is told.
  keptBack_ = 0;
  co_await CountWithIcons(std::move(icons), count, amountBefore, CurrentAmount());
  // Leaving manual mode tells the amount once more, which also covers changes that were ignored
  // during the flight.
  SetManualUpdateModeState(false);
}

void Base::HandleAmountChanged(int amount) {
  if (_manualUpdateMode) return;
  // With 100 owned and 30 kept back, the label says 70.
  amount -= keptBack_;
  const bool isOnItsWay = counting_ && counting_->IsRunning();
  // A count that already leads to this amount may finish. One that leads elsewhere is stopped, and
  // the new amount appears at once.
  if (isOnItsWay && countsTo_ == amount) return;
  if (isOnItsWay) counting_->Kill();
  SetValue(amount);
}

void Base::TellAmount() {
  if (isFollowing_) HandleAmountChanged(CurrentAmount());
}
void Base::SetManualUpdateModeState(bool manualUpdateMode) {
  // Only a real change of mode tells the amount; setting the same mode twice does nothing.
  if (std::exchange(_manualUpdateMode, manualUpdateMode) != manualUpdateMode) TellAmount();
}
void Base::KeepBack(int amount) {
  keptBack_ = amount;
  TellAmount();
}

void Base::OnEnable() {
  Initialize();
  Follow(true);
  TellAmount();
}
void Base::OnDisable() {
  // Being disabled normally ends the subscription, but not if the indicator caused it through
  // ShowItself.
  Follow(hidItself_);
  Deinitialize();
}
void Base::ShowItself(bool show) {
  // Set before the object is switched, because OnDisable reads it to decide whether to go on
  // listening.
  hidItself_ = !show;
  sceneObject().SetActive(show);
}
void Base::Follow(bool follow) {
  isFollowing_ = follow;
  SubscribeAmountChanged(follow);
}
void Base::SubscribeAmountChanged(Events::IGameEvent<int>& event, bool subscribe) {
  // Removed first in either case, so following twice in a row, as when a hidden indicator is
  // enabled again, doesn't have each amount handled twice.
  event.Unsubscribe<&Base::HandleAmountChanged>(this);
  if (subscribe) event.Subscribe<&Base::HandleAmountChanged>(this);
}

// ---- The way to the store ----

void StoreLink::Connect(const engine::Action<>& goToStore) {
  // Decided at each Connect, so a store that opens later is noticed when the indicator is next
  // enabled.
  _isShopButtonInited =
      _allowShopNavigate && ParametersOf<RewardsAndProgressionGameParameters>()->data.IsStoreOpen();
  if (_shopIndicator) _shopIndicator->SetActive(_isShopButtonInited);
  if (_showButton) _showButton->SetInteractable(_isShopButtonInited);
  if (_isShopButtonInited) clicks_ = _showButton->Clicked.Subscribe(goToStore);
}
void StoreLink::Disconnect() {
  // Nothing to undo when the last Connect found the way to the store closed, or when it was
  // already disconnected.
  if (!std::exchange(_isShopButtonInited, false)) return;
  clicks_ = engine::Subscription();
  if (_shopIndicator) _shopIndicator->SetActive(false);
}

void PlayerCurrencyIndicator::GoToStore() {
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Regular, StorePanelScrollPosition::CurrencyOffer,
                                             StoreReturnScreenHelper::ResolveReturnScreen(_returnScreen),
                                             StoreOpenType::CurrencyIndicator);
}
void AvailableBoosterAmountIndicator::GoToStore() {
  // Shield and Nitro have offers to scroll to; other boosters open the same tab without one.
  const auto offer = boosterType == EBoosterType::Shield  ? StorePanelScrollPosition::ShieldOffer
                     : boosterType == EBoosterType::Nitro ? StorePanelScrollPosition::NitroOffer
                                                          : StorePanelScrollPosition::None;
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Regular, offer, _returnScreen,
                                             StoreOpenType::CurrencyIndicator);
}
void SeasonCurrencyIndicator::GoToStore() {
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Offers);
}

// ---- What they count ----

int PlayerCurrencyIndicator::CurrentAmount() const { return The::PlayerProfile()->CurrencyAmount(); }
void PlayerCurrencyIndicator::SubscribeAmountChanged(bool subscribe) {
  Base::SubscribeAmountChanged(The::CurrencyEvents()->PlayerCurrencyAmountChanged, subscribe);
}

int PlayerBoosterIndicator::CurrentAmount() const {
  return The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(boosterType);
}
void PlayerBoosterIndicator::SubscribeAmountChanged(bool subscribe) {
  auto& event = The::ItemEvents()->BoostersChargesAmountChanged;
  // This event also carries the booster's type, so it needs a handler of its own in place of the
  // base's. As there, removing it first prevents a double subscription.
  event.Unsubscribe<&PlayerBoosterIndicator::OnChargesAmountChanged>(this);
  if (subscribe) event.Subscribe<&PlayerBoosterIndicator::OnChargesAmountChanged>(this);
}
void PlayerBoosterIndicator::OnChargesAmountChanged(EBoosterType type, int amount) {
  // Charges of other boosters come through the same event and must not reach this label.
  if (type == boosterType) HandleAmountChanged(amount);
}

int PlayerExperienceIndicator::CurrentAmount() const {
  return The::PlayerProfile()->BattlePassData().currentExperience;
}
void PlayerExperienceIndicator::SubscribeAmountChanged(bool subscribe) {
  Base::SubscribeAmountChanged(The::BattlePassEvents()->BattlePassExperienceAmountChanged, subscribe);
}

int PlayerAdsSkipTicketIndicator::CurrentAmount() const {
  return The::PlayerProfile()->AdsSkipTicketAmount();
}
void PlayerAdsSkipTicketIndicator::SubscribeAmountChanged(bool subscribe) {
  Base::SubscribeAmountChanged(The::CurrencyEvents()->PlayerAdsSkipTicketAmountChanged, subscribe);
}

int SeasonCurrencyIndicator::CurrentAmount() const { return The::PlayerProfile()->MonthlyEventCurrency(); }
void SeasonCurrencyIndicator::SubscribeAmountChanged(bool subscribe) {
  Base::SubscribeAmountChanged(The::LiveEvents()->MonthlyEventCurrencyAmountChanged, subscribe);
}
void SeasonCurrencyIndicator::Initialize() {
  if (plusIcon) plusIcon->SetActive(showGoToStoreButton);
  // Deinitialize checks the same flag, so it must not change while the indicator is enabled, or
  // the two no longer pair up.
  if (showGoToStoreButton) goToStoreButton->Clicked.Subscribe<&SeasonCurrencyIndicator::GoToStore>(this);
}
void SeasonCurrencyIndicator::Deinitialize() {
  if (showGoToStoreButton) goToStoreButton->Clicked.Unsubscribe<&SeasonCurrencyIndicator::GoToStore>(this);
}
void SeasonCurrencyIndicator::OnDisable() {
  IndicatorHiddenAtZero::OnDisable();
  // Takes up the subscription again that the base may just have ended, so amounts still arrive
  // while disabled. OnDestroy ends it.
  if (!unsubscribeInOnDisable) Follow(true);
}

// ---- Hidden at zero ----

void IndicatorHiddenAtZero::SetValue(int currencyAmount) {
  Base::SetValue(currencyAmount);
  // Runs for every step of a count too, so a count down to 0 hides the object at its end.
  if (HidesAtZero()) ShowItself(currencyAmount > 0);
}

void IndicatorHiddenAtZero::SetValueAnimated(int fromAmount, int toAmount, float duration) {
  // A tween that starts at 0 would hide the object with its first step. Counting from 0 to 5 on a
  // hidden object therefore begins at 1, while the object grows from nothing to full size.
  if (toAmount > 0 && !sceneObject().ActiveSelf()) {
    ShowItself(true);
    transform().SetLocalScale(engine::Vec3(0));
    Tween::Scale(transform(), 1, 0.3f)->SetEase(engine::Ease::OutBack);
    fromAmount = std::max(fromAmount, 1);  // at 0 it would vanish again
  }
  Base::SetValueAnimated(fromAmount, toAmount, duration);
}

// ---- Gems ----

using Gems = PlayerPremiumCurrencyIndicator;

int Gems::CurrentAmount() const { return The::PlayerProfile()->PremiumCurrencyAmount(); }
void Gems::SubscribeAmountChanged(bool subscribe) {
  Base::SubscribeAmountChanged(The::CurrencyEvents()->PlayerPremiumCurrencyAmountChanged, subscribe);
  // A completed level can make gems known without changing their amount, so it is followed along
  // with the amount and under the same rule against double handlers.
  The::LevelEvents()->LevelCompleted.Unsubscribe<&Gems::OnLevelCompleted>(this);
  if (subscribe) The::LevelEvents()->LevelCompleted.Subscribe<&Gems::OnLevelCompleted>(this);
}
void Gems::OnCreate() {
  // With no objects given, the indicator toggles its own.
  if (UIObjectsToToggle.empty()) UIObjectsToToggle.push_back(&sceneObject());
}
void Gems::SetValue(int currencyAmount) {
  Base::SetValue(currencyAmount);
  RefreshVisibility();
}

engine::Task<> Gems::RefreshLater() {
  co_await engine::Delay(0.1, Life());  // the boss of this level counts by then
  RefreshVisibility();
}
void Gems::RefreshVisibility() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  // With 0 gems and showOnlyAfterFirstBoss set, one beaten boss is enough. Missing parameters hide
  // the gems in any case.
  bool isKnown = CurrentAmount() > 0 || !showOnlyAfterFirstBoss ||
                 The::PlayerProfile()->BossData().TotalBossPassedCount > 0;
  bool isVisible = isKnown && parameters && parameters->data.ShowPremiumCurrency;
  // Its own object goes through ShowItself, which keeps the subscriptions alive while hidden; a
  // plain SetActive would end them.
  for (const auto& object : UIObjectsToToggle)
    object == &sceneObject() ? ShowItself(isVisible) : object->SetActive(isVisible);
}

}  // namespace Ortavia::Velodash
