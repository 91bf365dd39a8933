/*
 * Keeps a queue of popups and gives the screen to one at a time. A request goes through Enqueue,
 * TryShowNext takes the first one that fits the current context, the provider loads its window,
 * and OnWindowReady shows it or puts it back. Once it has hidden, GoOn frees the place and
 * TryShowNext looks again. isAnyPopupShownOrBeingLoaded_ holds that place from the choice until
 * GoOn.
 */
#include "Sources/game/UI/Windows/Base/UIPopupWindowsController.h"

#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Contexts = EPopupShowingContexts;

// True when every bit of part is in all: StartScreen|Garage is 6 and holds Garage, 4, but 4
// doesn't hold 6. A part of None is held by anything, so Fits tests for None itself.
static bool Holds(Contexts all, Contexts part) { return (int(all) & int(part)) == int(part); }

static void Cancel(const Ref<UIWindowParameters>& parameters) {
  // Whoever awaits Gone gets an exception here, while Refuse ends it with false.
  if (parameters) parameters->Gone.Fail(std::make_exception_ptr(engine::Cancelled()));
}

using Popups = UIPopupWindowsController;

void Popups::ShowPopup(const engine::TypeInfo& popupType, Contexts contexts, Parameters parameters,
                       Behaviour behaviour) {
  Enqueue({contexts, &popupType, std::move(parameters)}, behaviour);
  TryShowNext(false).Forget();
}
void Popups::ShowPopup(const engine::TypeInfo& popupType, Parameters parameters, Behaviour behaviour) {
  // Enqueue widens an answer to All in the end, so this context only decides which waiting popup
  // counts as the same.
  const Contexts here = currentContext_ == Contexts::None ? Contexts::All : currentContext_;
  Enqueue({here, &popupType, std::move(parameters), true}, behaviour);
  GiveWayToAnswer();
  TryShowNext(false).Forget();
}
/// Another one of its own kind waits for its turn.
void Popups::GiveWayToAnswer() {
  // Only a popup that leaves the touches to others is closed. Its hiding leads to GoOn, which
  // brings the answer.
  if (!activePopup_ || activePopup_->DisableBackgroundInputWhenShown() || popupsQueue.empty()) return;
  const QueuedPopupData& next = popupsQueue.front();
  if (next.isAnswer && next.PopupType != &engine::TypeOf(*activePopup_)) activePopup_->Close();
}
void Popups::TriggerPopup(const engine::TypeInfo& popupType, Contexts contexts, Parameters parameters,
                          Behaviour behaviour) {
  Enqueue({contexts, &popupType, std::move(parameters)}, behaviour);
}
void Popups::Enqueue(QueuedPopupData popup, Behaviour behaviour) {
  engine::LogInfo("<color=olive>SHOW POPUP:</color> " + std::string(popup.PopupType->name));
  if (behaviour < Behaviour::EnqueueNew || behaviour > Behaviour::KeepLastIgnoreNew)
    return Refuse(popup.WindowParameters);
  // Searches from the back, so the latest one is found. It must cover all contexts of the new one:
  // one waiting for StartScreen|Garage matches a new one for Garage, but not the other way round.
  auto same = std::find_if(popupsQueue.rbegin(), popupsQueue.rend(), [&](const QueuedPopupData& other) {
    return other.PopupType == popup.PopupType && Holds(other.ShowingContext, popup.ShowingContext);
  });
  Parameters replaced;
  if (same != popupsQueue.rend()) {
    if (behaviour == Behaviour::KeepLastIgnoreNew) return Refuse(popup.WindowParameters);
    if (behaviour == Behaviour::RemoveLastAndEnqueueNew) {
      replaced = same->WindowParameters;
      // base() of a reverse iterator points one past its element, so the step by one is needed to
      // erase the right popup.
      popupsQueue.erase(std::next(same).base());
    }
  }
  if (popup.isAnswer) popup.ShowingContext = Contexts::All;  // his screen may go first
  // Answers stay in the order they came, before the rest: A1, A2, B and a new A3 become A1, A2,
  // A3, B.
  const auto place =
      popup.isAnswer ? std::ranges::find(popupsQueue, false, &QueuedPopupData::isAnswer) : popupsQueue.end();
  // The new popup is in the queue before the replaced one is refused, so whoever reacts to that
  // finds the queue complete.
  popupsQueue.insert(place, std::move(popup));
  Refuse(replaced);
}

bool Popups::Fits(const QueuedPopupData& popup) const {
  return currentContext_ != Contexts::None && Holds(popup.ShowingContext, currentContext_);
}

bool Popups::CanShow(const QueuedPopupData& popup) {
  return !popup.WindowParameters || popup.WindowParameters->CanShowWindow();
}

engine::Task<> Popups::TryShowNext(bool needFrameDelay) {
  // Keeps the controller alive over the frames this waits.
  Ref<Popups> keep(this);
  if (needFrameDelay) co_await engine::EndOfFrame();
  do {
    co_await engine::NextFrame();
    // Must come before the provider is asked, which needs to live only until Dispose().
    if (isDisposed_) co_return;
  } while (windowsProvider.ScreenTransitionState() != EScreenTransitionState::None);
  // Several of these tasks may be waiting at once. The state is read after the waits, and nothing
  // waits between here and the setting of the flag, so just one of them takes a popup.
  if (isAnyPopupShownOrBeingLoaded_ || currentContext_ == Contexts::None) co_return;
  auto next = std::ranges::find_if(popupsQueue, [&](const QueuedPopupData& popup) {
    return Fits(popup) && (popup.isAnswer || !arePopupsMuted_);
  });
  if (next == popupsQueue.end()) {
    if (arePopupsMuted_) co_return;
    // Popups for other contexts may still wait at this point. The actions are taken out before
    // they run, so one added meanwhile is kept for the next time.
    std::exchange(onAfterAllPopupsShown, {})();
    co_return;
  }
  QueuedPopupData popup = std::move(*next);
  popupsQueue.erase(next);
  isAnyPopupShownOrBeingLoaded_ = true;
  wasClearedWhileLoading_ = false;
  beingLoaded_ = popup.WindowParameters;
  try {
    if (!CanShow(popup)) {
      GoOn();
      co_return Refuse(popup.WindowParameters);
    }
    windowsProvider.GetWindowAsync(*popup.PopupType, {this, [this, popup](const Ref<UIWindowBase>& window) {
                                                        OnWindowReady(popup, window);
                                                      }});
  } catch (const std::exception&) {
    engine::LogException(std::current_exception(), popup.PopupType->name);
    // The window came before the exception did, so the popup holds the place until it hides; GoOn
    // would give that place away.
    if (activePopup_) co_return;
    GoOn();
    Refuse(popup.WindowParameters);
  }
}

void Popups::OnWindowReady(QueuedPopupData popup, const Ref<UIWindowBase>& window) {
  beingLoaded_ = nullptr;
  activePopup_ = engine::As<UIPopupWindowBase>(window);
  if (window && !activePopup_) engine::LogError(std::string(popup.PopupType->name) + " is no popup");
  // Asked again, because loading takes time and Show asserts the same condition.
  if (activePopup_ && !wasClearedWhileLoading_ && !CanShow(popup)) {
    GoOn();
    return Refuse(popup.WindowParameters);
  }
  if (activePopup_ && !wasClearedWhileLoading_ && Fits(popup)) {
    // Subscribed before Show, since a listener may hide the popup during it, and without this call
    // the queue would stop.
    activePopup_->WindowHidden.Subscribe<&Popups::OnActivePopupHidden>(this);
    try {
      activePopup_->Show(popup.WindowParameters);
      if (activePopup_ && activePopup_->DisableBackgroundInputWhenShown())
        IgnoreHastyTouches(activePopup_).Forget();
      // An answer may have been queued while this one was loading.
      GiveWayToAnswer();
    } catch (const std::exception&) {
      engine::LogException(std::current_exception(), popup.PopupType->name);
      activePopup_->Hide();
      Refuse(popup.WindowParameters);
    }
    return;
  }
  // Read before GoOn, which unsets activePopup_.
  const bool isLoaded = bool(activePopup_), isDropped = wasClearedWhileLoading_;
  // The context changed during the load, so the popup goes back to the front and waits for a
  // screen that fits.
  if (isLoaded && !isDropped) popupsQueue.insert(popupsQueue.begin(), popup);
  GoOn();
  if (isDropped) {
    Cancel(popup.WindowParameters);
  } else if (!isLoaded) {
    Refuse(popup.WindowParameters);
  }
}
void Popups::OnActivePopupHidden() {
  // The same window can be shown again later, and a subscription left over would call this twice.
  activePopup_->WindowHidden.Unsubscribe<&Popups::OnActivePopupHidden>(this);
  if (The::ViewTriggerService()) The::ViewTriggerService()->MarkAsShownForced(engine::TypeOf(*activePopup_));
  GoOn();
}
void Popups::GoOn() {
  activePopup_ = nullptr;
  isAnyPopupShownOrBeingLoaded_ = false;
  TryShowNext(true).Forget();
}

void Popups::OnPopupShowingContextHasChanged(Contexts currentContext) {
  // A context that stays the same starts no new search.
  if (std::exchange(currentContext_, currentContext) != currentContext) TryShowNext(false).Forget();
}
void Popups::ClearPopupsQueue(bool executeActionAfterAllPopupsWillBeShown) {
  // The queue is emptied before anyone is told, so a popup asked for in response isn't dropped
  // with the old ones. One that is open stays open, and one being loaded is cancelled in
  // OnWindowReady.
  const std::vector<QueuedPopupData> dropped = std::exchange(popupsQueue, {});
  wasClearedWhileLoading_ = true;
  engine::Action<> after = std::exchange(onAfterAllPopupsShown, {});
  for (const QueuedPopupData& popup : dropped) Cancel(popup.WindowParameters);
  if (executeActionAfterAllPopupsWillBeShown) after();
}
void Popups::RefuseWaiting(Contexts screen) {
  const auto insists = [](const Parameters& parameters) { return parameters && parameters->Insists; };
  std::vector<Parameters> refused;
  std::erase_if(popupsQueue, [&](const QueuedPopupData& popup) {
    // With StartScreen as the screen, a popup for All is refused and one for Garage stays.
    if (!Holds(popup.ShowingContext, screen) || insists(popup.WindowParameters)) return false;
    refused.push_back(popup.WindowParameters);
    return true;
  });
  // The place is taken but no popup is active, so one is being loaded. The flag makes
  // OnWindowReady drop it when it arrives.
  if (isAnyPopupShownOrBeingLoaded_ && !activePopup_ && !insists(beingLoaded_)) {
    wasClearedWhileLoading_ = true;
    refused.push_back(std::exchange(beingLoaded_, nullptr));
  }
  // Told after the loop, so that a reaction can't change the queue while it is being filtered.
  for (const Parameters& parameters : refused) Refuse(parameters);
}
void Popups::ExecuteActionAfterAllPopupsWillBeShown(const engine::Action<>& action) {
  // One that was asked for just now waits for the next frame.
  const bool isAnyNext =
      std::ranges::any_of(popupsQueue, [&](const QueuedPopupData& popup) { return Fits(popup); });
  if (isAnyPopupShownOrBeingLoaded_ || isAnyNext) {
    onAfterAllPopupsShown += action;
  } else {
    action();
  }
}
std::vector<const engine::TypeInfo*> Popups::GetPresentPopupTypes() const {
  std::vector<const engine::TypeInfo*> types;
  // The active one is first, then the queue in its order, with repeats. One being loaded is in
  // neither and is left out.
  if (activePopup_) types.push_back(&engine::TypeOf(*activePopup_));
  for (const QueuedPopupData& popup : popupsQueue) types.push_back(popup.PopupType);
  return types;
}

}  // namespace Ortavia::Velodash
