/*
 * Lets the player choose a number of stars and reports it once the window is hidden. The buttons
 * only change the count or hide the window; OnWindowHidden is the one place that calls finish.
 */
#include "Sources/game/Support/UI/RateAppPopup.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

using UI::ProgressStickItem;

REFLECT(RateAppPopup::StarButtonPair) {
  FIELD(Star);
  FIELD(Button);
}
REFLECT(RateAppPopup) {
  BASE(UIPopupWindowBase);
  FIELD(notNowButton);
  FIELD(submitButton);
  FIELD(starButtons);
}

void RateAppPopup::InitInternal() {
  UIPopupWindowBase::InitInternal();
  notNowButton->Clicked.Subscribe<&RateAppPopup::OnNotNowClicked>(this);
  submitButton->Clicked.Subscribe<&RateAppPopup::Close>(this);
  // The index is captured by value, as the loop variable is gone by the time of a click; button 0
  // means one star.
  for (int i = 0; i < std::ssize(starButtons); ++i)
    starButtons[i].Button->Clicked += {this, [this, i] { Choose(i + 1); }};
  Choose(0);
}

void RateAppPopup::Choose(int count) {
  stars = count;
  submitButton->sceneObject().SetActive(stars > 0);
  // A count of 3 fills stars 0, 1 and 2 and empties the rest.
  for (int i = 0; i < std::ssize(starButtons); ++i)
    starButtons[i].Star->SetState(i < stars ? ProgressStickItem::State::Fill
                                            : ProgressStickItem::State::Empty);
}

void RateAppPopup::OnNotNowClicked() {
  // Must come before Hide, or four stars chosen earlier would still be reported.
  stars = 0;
  Hide();
}

void RateAppPopup::OnWindowHidden() {
  UIPopupWindowBase::OnWindowHidden();
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->finish(stars);
}

}  // namespace Ortavia::Velodash
