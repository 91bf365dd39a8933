/*
 * Shows the two ladders while the event runs, lets the player claim a reached prize, and keeps the
 * start screen's widget up to date. A press on a ready slot goes through HandleOnCollectStart to
 * Claim, which opens the prize's window, waits for it and draws the ladders anew. The input
 * blocker is the shared state: while it is active a claim is under way, so no second one starts
 * and the end of the event doesn't close the popup.
 */
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/UI/UILiveOpsPopupRecordOfTheDay.h"

#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventRecordOfTheDay.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/UI/UILiveOpsPopupRecordOfTheDayRewards.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Text.h"

using engine::Ref;
using engine::Task;

namespace Ortavia::Velodash::LiveOpsEvents {

using Popup = UILiveOpsPopupRecordOfTheDay;
using Widget = UILiveOpsWidgetRecordOfTheDay;

REFLECT(UILiveOpsPopupRecordOfTheDayTutorial) { BASE(UILiveOpsPopup); }
REFLECT(UILiveOpsPopupRecordOfTheDay) {
  BASE(UILiveOpsPopup);
  FIELD(starsLadder);
  FIELD(coinsLadder);
  FIELD(inputBlocker);
  METHOD(OnInfoButtonClicked);
}
REFLECT(UILiveOpsWidgetRecordOfTheDay) {
  BASE(UILiveOpsWidget);
  FIELD(rootIndicator);
  FIELD(textIndicator);
  FIELD(rootTimeLeft);
}

// ---- The window ----

void Popup::InitInternal() {
  UILiveOpsPopup::InitInternal();
  for (const auto& ladder : {starsLadder, coinsLadder})
    ladder->ReadyClicked.Subscribe<&Popup::HandleOnCollectStart>(this);
}

Ref<LiveOpsEventRecordOfTheDay> Popup::Record() const {
  return engine::As<LiveOpsEventRecordOfTheDay>(Event());
}

void Popup::Show(const Ref<UIWindowParameters>& parameters) {
  UILiveOpsPopup::Show(parameters);
  ShowLadders();
}

void Popup::ShowLadders() {
  // Runs at opening and after each claim. The blocker has to go first, also on the way to Close.
  inputBlocker->SetActive(false);
  const auto record = Record();
  // This catches a day that ended during a claim, when OnEventCompleted left the popup open.
  if (!record || !record->IsEventActive() || !record->IsEventTriggered()) return Close();
  for (const auto& ladder : {starsLadder, coinsLadder}) ladder->Show(*record);
}

void Popup::OnEventCompleted() {
  if (!inputBlocker->ActiveSelf()) Close();  // else when he has claimed his prize
}

/// Its window lies over this one, which stays.
Task<> Popup::Claim(ECurrencyType currencyType, int index) {
  using Window = UILiveOpsPopupRecordOfTheDayChestRewards;
  // The blocker is set before the first wait, so a second press during loading ends here.
  if (inputBlocker->ActiveSelf()) co_return;
  inputBlocker->SetActive(true);
  auto loading =
      engine::Assets::Instantiate("UI/Screen/UILiveOpsPopupRecordOfTheDayChestRewards", &transform());
  co_await loading.Ended();
  // If loading gave no window, the prize stays unclaimed, and the lines below still release the
  // loading and lift the blocker.
  if (const Ref<engine::SceneObject> window = loading.Result()) {
    auto parameters = engine::New<Window::Parameters>(Record());
    parameters->Add(currencyType, index);
    window->Get<Window>()->Show(parameters);
    co_await engine::Cancellable(engine::Task<bool>(parameters->Gone), Life());
  }
  loading.Release();
  ShowLadders();
}

// ---- On the start screen ----

void Widget::Refresh() {
  const int count = engine::As<LiveOpsEventRecordOfTheDay>(Event())->GetAvailableRewardsCount();
  rootIndicator->SetActive(count > 0);
  textIndicator->SetValue(std::to_string(count));
  // The widget stays after the day for as long as prizes wait, but then there is no time to count
  // down.
  rootTimeLeft->SetActive(Event()->IsEventTriggered());
}

void Widget::HandleOnButtonClicked() {
  const auto record = engine::As<LiveOpsEventRecordOfTheDay>(Event());
  // While the day runs, waiting prizes are claimed in the popup, so the press goes to the base
  // class. Only after it does the press open the window with what is left.
  const bool isOver = !record->IsEventActive() || !record->IsEventTriggered();
  if (isOver && record->GetAvailableRewardsCount() > 0) {
    record->ShowFinishRewards().Forget();
  } else {
    UILiveOpsWidget::HandleOnButtonClicked();
  }
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
