/*
 * Fills a place on the screen with offer buttons that load asynchronously. SetOffers leads to
 * Show, which compares the wanted offers with buttons_, removes what is no longer wanted and
 * starts loading what is new. InitializeLoaded finishes a button once its instance is there,
 * unless it was removed meanwhile. buttons_ holds loading buttons too, with an empty view, so
 * loops over it have to check for that. The stack variant sorts its buttons whenever one is
 * finished.
 */
#include "Sources/game/SpecialOffers/OfferButtonScreenSlot.h"

#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "engine/ui/Layout.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(OfferButtonScreenSlot) {
  BASE(Component);
  FIELD(slotType);
}
REFLECT(StackOfferButtonScreenSlot) {
  BASE(OfferButtonScreenSlot);
  FIELD(noTimerOfferShowUpper);
  FIELD(sortByPriority);
  FIELD(lessTimeOfferShowUpper);
  FIELD(buttonsContainer);
}

using Slot = OfferButtonScreenSlot;

void Slot::OnEnable() {
  isEnabled_ = true;
  // A copy, since Remove erases from buttons_ during the loop.
  std::vector<Ref<Button>> buttons = buttons_;
  for (const Ref<Button>& button : buttons) {
    if (!button->view) continue;
    button->view->CanShow() ? button->view->OnScreenSlotEnabled() : Remove(button);
  }
  TakeRoom();
  if (The::OfferButtonScreenSlotsManager())
    The::OfferButtonScreenSlotsManager()->RegisterOfferButtonScreenSlot(this);
}
void Slot::OnDisable() {
  isEnabled_ = false;
  if (The::OfferButtonScreenSlotsManager())
    The::OfferButtonScreenSlotsManager()->UnregisterOfferButtonScreenSlot(this);
  for (const Ref<Button>& button : buttons_) {
    if (button->view) button->view->OnScreenSlotDisabled();
  }
}

void Slot::OnDestroy() {
  // Emptying buttons_ first makes a load that is still running find its button gone and stop.
  for (const Ref<Button>& button : std::exchange(buttons_, {})) button->instance.Release();
}

void Slot::SetOffers(const std::vector<Offer>& offers) {
  // A plain slot has room for one: of A, B and C it shows C.
  Show(offers.empty() ? offers : std::vector{offers.back()});
}

// Offers that stay keep their button: going from A and B to B and C removes A, leaves B alone and
// loads C.
void Slot::Show(const std::vector<Offer>& offers) {
  std::vector<Ref<Button>> buttons = buttons_;
  for (const Ref<Button>& button : buttons) {
    if (!std::ranges::count(offers, button->offer)) Remove(button);
  }
  for (const Offer& offer : offers) {
    if (!std::ranges::count(buttons_, offer, &Button::offer)) CreateOfferButtonInSlot(offer);
  }
  TakeRoom();
}

void Slot::CreateOfferButtonInSlot(const Offer& offer) {
  auto button = engine::New<Button>();
  button->offer = offer;
  button->instance = engine::Assets::Instantiate(offer->OfferSlotButtonAssetReference(), &ButtonsContainer());
  // Listed before it has loaded, so another Show in the meantime does not create a second one for
  // the same offer.
  buttons_.push_back(button);
  InitializeLoaded(button).Forget();
}
engine::Task<> Slot::InitializeLoaded(Ref<Button> button) {
  co_await button->instance.Ended();
  if (!std::ranges::count(buttons_, button)) co_return;  // it was taken away meanwhile
  const Ref<engine::SceneObject> made = button->instance.Result();
  button->view = made ? made->Get<IOfferScreenSlotButton>() : nullptr;
  if (!button->view) {
    Remove(button);  // the next time it may work
    TakeRoom();
    co_return;
  }
  button->parameters = button->offer->GetOfferScreenSlotButtonParameters();
  button->view->Initialize(button->parameters,
                           ESpecialOfferButtonScreenPositionsExtensions::GetPopupShowingContexts(slotType));
  // If the slot was disabled during the load, OnEnable tells the view later.
  if (isEnabled_) button->view->OnScreenSlotEnabled();
  OnButtonCreated();
}
// The argument must not refer to an element of buttons_ itself, because the erase would change it
// before it is used below. Callers pass one from a copy or their own.
void Slot::Remove(const Ref<Button>& button) {
  std::erase(buttons_, button);
  if (button->view) button->view->OnScreenSlotDisabled();
  button->instance.Release();
}

void Slot::TakeRoom() {
  // An empty slot leaves no gap in the layout; a button that is still loading already takes its
  // room.
  if (Ref<engine::LayoutElement> element = Get<engine::LayoutElement>())
    element->ignoreLayout = buttons_.empty();
}

// ---- Several buttons ----

void StackOfferButtonScreenSlot::OnButtonCreated() {
  // Ascending; of buttons without a special offer only the first member counts.
  auto order = [this](const Ref<Button>& button) -> std::tuple<bool, bool, int, float> {
    auto parameters = engine::As<SpecialOfferScreenSlotButtonParameters>(button->parameters);
    if (!parameters || !parameters->Implementation) return {};
    const SpecialOfferImplementationBase& offer = *parameters->Implementation;
    // False sorts before true: with noTimerOfferShowUpper set, a button without a timer gives
    // false and comes first. Then priority 5 becomes -5 and precedes 2, and last, 60 left precedes
    // 300 if lessTimeOfferShowUpper is set, or follows it if not.
    return {true, button->view->HasTimer() == noTimerOfferShowUpper, sortByPriority ? -offer.Priority() : 0,
            lessTimeOfferShowUpper ? offer.TimeLeft() : -offer.TimeLeft()};
  };
  std::ranges::stable_sort(buttons_, {}, order);
  // Moving each to the end in turn leaves the siblings in the sorted order.
  for (const Ref<Button>& button : buttons_) {
    if (button->view) button->instance.Result()->transform().SetAsLastSibling();
  }
}

}  // namespace Ortavia::Velodash
