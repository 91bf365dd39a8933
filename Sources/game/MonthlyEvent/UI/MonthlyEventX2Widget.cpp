/*
 * A button that opens the double tokens popup for the season it was given. Initialize takes the
 * season from the parameters, CanShow asks that season whether the button may appear, and a click
 * passes it on to the popup. Without a season it can't show, and a click does nothing.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventX2Widget.h"

#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupDoubleTokens.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventX2Widget) {
  BASE(Component);
  FIELD(button);
}

void MonthlyEventX2Widget::Initialize(const engine::Ref<OfferScreenSlotButtonParameters>& parameters,
                                      EPopupShowingContexts) {
  // Parameters of another type leave the season as it was.
  if (const auto own = engine::As<MonthlyEventX2ScreenSlotButtonParameters>(parameters))
    _monthlyEvent = own->MonthlyEvent;
}

bool MonthlyEventX2Widget::CanShow() const {
  if (!_monthlyEvent) {
    engine::LogInfo("[X2Widget] CanShow=FALSE — _monthlyEvent is null");
    return false;
  }
  const bool canShow = _monthlyEvent->CanShowX2Widget();
  engine::LogInfo(engine::Format("[X2Widget] CanShow={0}", canShow));
  return canShow;
}

// Paired with OnDisable: without the unsubscribing there, a button switched off and on again would
// be subscribed twice.
void MonthlyEventX2Widget::OnEnable() {
  transform().SetAsFirstSibling();
  button->Clicked.Subscribe<&MonthlyEventX2Widget::OnButtonClicked>(this);
}
void MonthlyEventX2Widget::OnDisable() {
  button->Clicked.Unsubscribe<&MonthlyEventX2Widget::OnButtonClicked>(this);
}

void MonthlyEventX2Widget::OnButtonClicked() {
  if (!_monthlyEvent) return;
  auto parameters = engine::New<MonthlyEventPopupDoubleTokens::Parameters>();
  parameters->OpenType = OpenType::Manual;
  parameters->MonthlyEvent = _monthlyEvent;
  The::UIController()->ShowPopup<MonthlyEventPopupDoubleTokens>(EPopupShowingContexts::All, parameters);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
