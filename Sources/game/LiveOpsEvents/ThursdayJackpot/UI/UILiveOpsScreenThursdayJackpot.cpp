/*
 * Runs the wheel screen from the first spin to the payout. SpinWheel draws the lot first and then
 * lets Spin turn the wheel to its sector, so the animation only shows a result that is already
 * fixed. Prizes gather in _bankAmount until an earned ad lets CollectBank move them to the wallet.
 * _isSpinning decides who may turn the wheel: RotateTo during a spin, the idle swing in OnUpdate
 * otherwise.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/UILiveOpsScreenThursdayJackpot.h"

#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventConfigThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/ThursdayJackpotWheelLights.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash::LiveOpsEvents {

using Screen = UILiveOpsScreenThursdayJackpot;

REFLECT(UILiveOpsThursdayJackpotSector) {
  BASE(Component);
  FIELD(currencyAmountText);
  FIELD(lotId);
}
REFLECT(UILiveOpsScreenThursdayJackpot::Landing) {
  FIELD(overshoot);
  FIELD(effect);
  FIELD(sound);
}
REFLECT(UILiveOpsScreenThursdayJackpot) {
  BASE(UIScreenWithoutWayBack);
  FIELD(coins);
  FIELD(currencyAnimator);
  FIELD(bankAmountText);
  FIELD(spinsLeftText);
  FIELD(oneFreeSpinLeftText);
  FIELD(manyFreeSpinsLeftText);
  FIELD(spinButton);
  FIELD(getBankButton);
  FIELD(wheelTransform);
  FIELD(wheelLights);
  FIELD(sectors);
  FIELD(landings);
  FIELD(startSpinSound);
  FIELD(spinClickSound);
  FIELD(prizeCollectedSound);
  FIELD(minTimeBetweenTicks);
  FIELD(idleSwingAngle);
  FIELD(idleSwingSpeed);
  FIELD(revolutions);
  FIELD(startVelocity);
  FIELD(maxSpinVelocity);
  FIELD(endVelocity);
  FIELD(constantMaxVelocityRange);
  FIELD(moneyBackMoveDuration);
}

void Screen::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  spinButton->Clicked.Subscribe<&Screen::SpinWheel>(this);
  getBankButton->Init(EAdPlacementType::ThursdayJackpotGetMoney, Bind<&Screen::OnAdAnswered>(this), false);
}

void Screen::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  const auto own = As<Parameters>(parameters);
  if (!own) throw ArgumentError("Invalid window parameters for UILiveOpsScreenThursdayJackpot");
  _event = own->Event;
  // Sectors and lots are matched by lotId, not by their order. A sector without a lot keeps the
  // text it has.
  for (const auto& sector : sectors) {
    for (const ThursdayJackpotLotItem& lot : LotConfig().lotItems) {
      if (lot.lotId == sector->lotId)
        sector->currencyAmountText->SetValue(std::to_string(lot.currencyAmount));
    }
  }
  StartIdleRotation();
  UpdateUI();
}

const ThursdayJackpotLotsConfig& Screen::LotConfig() const {
  return _event->ThursdayJackpotConfig()->data.lotConfig;
}

// Has to run after each change of the spins, the bank or _isSpinning. When the last spin starts,
// both buttons are hidden; once it is over and the bank holds something, the bank button appears.
void Screen::UpdateUI() {
  const int spins = _event->SpinsCount();
  spinsLeftText->SetValue((spins == 1 ? oneFreeSpinLeftText : manyFreeSpinsLeftText).Formatted({spins}));
  spinsLeftText->sceneObject().SetActive(spins > 0);
  bankAmountText->SetValue(std::to_string(_bankAmount));
  spinButton->sceneObject().SetActive(spins > 0);
  getBankButton->sceneObject().SetActive(spins <= 0 && !_isSpinning && _bankAmount > 0);
}

// ---- A spin ----

const UILiveOpsThursdayJackpotSector& Screen::SectorOf(const ThursdayJackpotLotItem& lot) const {
  const auto found = std::ranges::find(sectors, lot.lotId, [](const auto& sector) { return sector->lotId; });
  if (found == sectors.end()) throw KeyError("the wheel has no sector for lot " + std::to_string(lot.lotId));
  return **found;
}

void Screen::SpinWheel() {
  if (_isSpinning || _event->SpinsCount() <= 0) return;
  // Whatever is wrong with the lots shows before a spin is spent.
  const ThursdayJackpotLotItem lot = LotConfig().GetRandomLotItem();
  // A sector at 90 degrees on the wheel comes to the top when the wheel itself stands at -90.
  const float targetAngle = -SectorOf(lot).transform().LocalEuler().z;
  // A rotation type without a landing throws here, while the spin is still unspent.
  const Landing& landing = landings.at(size_t(lot.rotationType));
  if (_event->TrySpendSpin()) Spin(lot, targetAngle, landing).Forget();
}

// Lot and landing are taken by value because the coroutine runs on long after SpinWheel has
// returned.
Task<> Screen::Spin(ThursdayJackpotLotItem lot, float targetAngle, Landing landing) {
  const WindowInputBlock block(this);
  // Set before the first wait, so that OnUpdate stops swinging the wheel while RotateTo turns it.
  _isSpinning = true;
  UpdateUI();
  wheelLights->PlaySpinAnimation();
  startSpinSound.Play();
  co_await RotateTo(targetAngle, landing.overshoot * SectorAngle());

  if (landing.effect) landing.effect->SetActive(true);
  wheelLights->PlayWinAnimation();
  landing.sound.Play();
  // The prize counts from here on, but its text changes only with UpdateUI after the two seconds
  // of the effect.
  _bankAmount = SaturatingSum(_bankAmount, lot.currencyAmount);
  co_await Delay(2, Life());
  if (landing.effect) landing.effect->SetActive(false);
  // Makes the angle of the landing the new centre of the swing. If OnUpdate ran again without
  // this, the wheel would jump back to where it rested before the spin.
  StartIdleRotation();
  _isSpinning = false;
  UpdateUI();
}

/// Clockwise, and back from the overshoot.
Task<> Screen::RotateTo(float targetAngle, float overshoot) {
  const float start = WheelAngle();
  // From 0 to a target of -90 with 4 revolutions and no overshoot, the way is 1440 + 90 = 1530,
  // and -1530 is the same angle as -90. An overshoot of 20 makes it 1550, which ends at -110, 20
  // past the target.
  const float way = 360 * float(revolutions) + Repeat(start - targetAngle + overshoot, 360);
  // The velocity comes from the share already turned, so startVelocity has to be above 0: at share
  // 0 nothing else gets the wheel going.
  for (float turned = 0; turned < way; turned += VelocityAt(turned / way) * Time::Step()) {
    SetWheelAngle(start - turned);
    co_await NextFrame(Point::Update, Life());
  }
  // Runs the easing backwards, from the full overshoot to none. With a duration of 0 the loop is
  // skipped, and so is the division by it.
  for (float left = overshoot > 0 ? moneyBackMoveDuration : 0; left > 0; left -= Time::Step()) {
    SetWheelAngle(targetAngle - overshoot * Eased(Ease::InOutSine, left / moneyBackMoveDuration));
    co_await NextFrame(Point::Update, Life());
  }
  // The loops stop short of their ends by part of a frame; this sets the exact angle.
  SetWheelAngle(targetAngle);
}

// With the defaults, share 0.1 is halfway through speeding up and gives 370, shares from 0.2 to
// 0.8 give 720, and 0.9 is halfway through slowing down and gives 410.
float Screen::VelocityAt(float shareOfWay) const {
  const auto [from, to] = std::pair(constantMaxVelocityRange.x, constantMaxVelocityRange.y);
  return shareOfWay < to ? Lerp(startVelocity, maxSpinVelocity, InverseLerp(0, from, shareOfWay))
                         : Lerp(maxSpinVelocity, endVelocity, InverseLerp(to, 1, shareOfWay));
}

// ---- The wheel ----

float Screen::WheelAngle() const { return wheelTransform->LocalEuler().z; }
void Screen::SetWheelAngle(float angle) { wheelTransform->SetLocalEuler({0, 0, angle}); }

void Screen::StartIdleRotation() {
  restingAngle_ = WheelAngle();
  idleSwingTime_ = 0;
  wheelLights->PlayIdleAnimation();
}
void Screen::OnUpdate() {
  if (_isSpinning) return;
  idleSwingTime_ += Time::Step() * idleSwingSpeed;
  // The sine starts at 0, so the swing leaves the resting angle without a jump.
  SetWheelAngle(restingAngle_ - idleSwingAngle * std::sin(idleSwingTime_));
}

// Half a sector is added because a sector's angle is that of its middle. With 8 sectors of 45
// degrees, angles from -22.5 up to 22.5 are sector 0, and 23 is already sector 1.
void Screen::PlayTickSound() {
  // Each edge between two sectors clicks at the pointer.
  const int sector = int(Repeat(WheelAngle() + SectorAngle() / 2, 360) / SectorAngle());
  // A click that comes too early leaves _lastSector as it is, so it is made up for later if the
  // wheel is still in another sector by then.
  if (sector == _lastSector || Time::Game() - _lastTickTime < minTimeBetweenTicks) return;
  spinClickSound.Play();
  _lastSector = sector;
  _lastTickTime = Time::Game();
}

// ---- The bank ----

void Screen::OnAdAnswered(bool earned) {
  if (earned) CollectBank().Forget();
}

Task<> Screen::CollectBank() {
  // The bank is emptied at once, so a second answer finds nothing to pay. The wallet is read
  // before the money is added, since the icons count up from the old amount.
  const int paid = std::exchange(_bankAmount, 0), before = The::Wallet()->CurrencyAmount();
  if (paid <= 0) co_return;
  constexpr int mostIcons = 300;
  // One icon for each 10 of currency: 500 gives 50, and anything from 3000 on gives 300.
  coins->CountWithIcons(currencyAnimator, std::min(paid / 10, mostIcons), before, SaturatingSum(before, paid))
      .Forget();
  The::Wallet()->AddCurrency(paid, ECurrencyIncomeSource::ThursdayJackpot, -1);
  prizeCollectedSound.Play();
  // Only the first payout finds the flag set. Its spin is added before UpdateUI, so the spin
  // button comes back and the screen stays open below.
  if (std::exchange(hasExtraSpin_, false)) _event->OnCollected();
  UpdateUI();
  if (_event->SpinsCount() > 0) co_return;
  co_await Delay(3, Life());
  // The screen may have been hidden by other means during the wait.
  if (!IsHidingOrHidden()) Hide();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
