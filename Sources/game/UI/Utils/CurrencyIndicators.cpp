#include "Sources/game/UI/Utils/CurrencyIndicators.h"

#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"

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
}
REFLECT(PlayerPremiumCurrencyIndicator) {
  BASE(CurrencyItemIndicatorBase);
  FIELD(showOnlyAfterFirstBoss);
  FIELD(UIObjectsToToggle);
}

using Base = CurrencyItemIndicatorBase;

void Base::SetValue(int currencyAmount) { currencyLabel->SetValue(std::to_string(currencyAmount)); }
void Base::SetValueAnimated(int fromAmount, int toAmount, float duration) {
  engine::Tween::Make(this, duration, [=, this](float way) {
    SetValue(fromAmount + engine::RoundToInt(double(way) * (double(toAmount) - fromAmount)));
  });
}

void Base::SetManualUpdateModeState(bool manualUpdateMode) {
  if (std::exchange(_manualUpdateMode, manualUpdateMode) == manualUpdateMode) return;
  if (!sceneObject().ActiveInTree()) return;
  if (!manualUpdateMode) SetValue(CurrentAmount());
  SubscribeAmountChanged(!manualUpdateMode);
}

void Base::OnEnable() {
  if (!_manualUpdateMode) {
    SetValue(CurrentAmount());
    SubscribeAmountChanged(true);
  }
  Initialize();
}
void Base::OnDisable() {
  SubscribeAmountChanged(false);
  Deinitialize();
}
void Base::SubscribeAmountChanged(bool subscribe) {
  AmountChangedEvent().Unsubscribe<&Base::HandleAmountChanged>(this);
  if (subscribe) AmountChangedEvent().Subscribe<&Base::HandleAmountChanged>(this);
}

int PlayerCurrencyIndicator::CurrentAmount() const { return The::PlayerProfile()->CurrencyAmount(); }
Events::IGameEvent<int>& PlayerCurrencyIndicator::AmountChangedEvent() const {
  return The::EventManager()->PlayerCurrencyAmountChanged;
}
void PlayerCurrencyIndicator::Initialize() {
  _isShopButtonInited = _allowShopNavigate && The::PlayerProfile()->CompletedLevelsCount() > 0;
  if (_shopIndicator) _shopIndicator->SetActive(_isShopButtonInited);
  if (_isShopButtonInited) _showButton->Clicked.Subscribe<&PlayerCurrencyIndicator::GoToStore>(this);
}
void PlayerCurrencyIndicator::Deinitialize() {
  if (!std::exchange(_isShopButtonInited, false)) return;
  _showButton->Clicked.Unsubscribe<&PlayerCurrencyIndicator::GoToStore>(this);
  if (_shopIndicator) _shopIndicator->SetActive(false);
}
void PlayerCurrencyIndicator::GoToStore() { The::UIController()->ChangeScreenUIToStore(); }

using Gems = PlayerPremiumCurrencyIndicator;

int Gems::CurrentAmount() const { return The::PlayerProfile()->PremiumCurrencyAmount(); }
Events::IGameEvent<int>& Gems::AmountChangedEvent() const {
  return The::EventManager()->PlayerPremiumCurrencyAmountChanged;
}
void Gems::OnCreate() {
  if (UIObjectsToToggle.empty()) UIObjectsToToggle.push_back(&sceneObject());
  RefreshVisibility();
}
void Gems::SetValue(int currencyAmount) {
  Base::SetValue(currencyAmount);
  RefreshVisibility();
}
void Gems::Initialize() { The::EventManager()->LevelCompleted.Subscribe<&Gems::OnLevelCompleted>(this); }
void Gems::Deinitialize() { The::EventManager()->LevelCompleted.Unsubscribe<&Gems::OnLevelCompleted>(this); }

engine::Task<> Gems::RefreshLater() {
  co_await engine::Delay(0.1, Life());  // the boss of this level counts by then
  RefreshVisibility();
}
void Gems::RefreshVisibility() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  bool isKnown = CurrentAmount() > 0 || !showOnlyAfterFirstBoss ||
                 The::PlayerProfile()->BossData().TotalBossPassedCount > 0;
  bool isVisible = isKnown && parameters && parameters->data.ShowPremiumCurrency;
  for (const auto& object : UIObjectsToToggle) object->SetActive(isVisible);
}

}  // namespace Ortavia::Velodash
