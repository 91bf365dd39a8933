/*
 * Keeps a tooltip at an anchor and hides it while the anchor is scrolled out of view. Show and
 * Hide both hide the tooltip at once and finish after a delay; a newer call cancels the older
 * one's delay. Meanwhile Follow runs Tick late in each frame, which moves the tooltip, counts down
 * its time and checks visibility. The flags shared by the two sides keep Tick from showing it
 * again during a delay.
 */
#include "Sources/game/MonthlyEvent/UI/TooltipVisibilityController.h"

#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

using Controller = TooltipVisibilityController;

Controller::TooltipVisibilityController(Ref<engine::RectTransform> layer, Ref<engine::ScrollView> scrollRect,
                                        Ref<UI::SimpleTooltip> tooltip, float hideDuration)
    : _layer(std::move(layer)),
      _scrollRect(std::move(scrollRect)),
      _tooltip(std::move(tooltip)),
      _hideDuration(hideDuration) {
  Follow(running_.Token()).Forget();
}
void Controller::Dispose() {
  // Both tasks are cancelled first, so that no delayed Show follows. The tooltip goes without the
  // usual wait.
  running_.Cancel();
  operation_.Cancel();
  _isShowing = false;
  if (_tooltip) _tooltip->Hide();
  state_ = TooltipState::Hidden;
}

// ---- Coming and going ----

engine::CancelToken Controller::BeginOperation(TooltipState state) {
  state_ = state;
  // Without this, Tick would find the anchor in view and show the tooltip again during the delay.
  _suspendVisibilityCheck = true;
  _tooltip->Hide();
  return operation_.Renew();
}

void Controller::Show(const Ref<engine::RectTransform>& anchor, bool checkVisibility,
                      float visibilityDuration) {
  _hidingCountDown.reset();
  if (visibilityDuration > 0) _hidingCountDown = visibilityDuration;
  _isShowing = true;
  _checkVisibility = checkVisibility;
  ShowLater(anchor, BeginOperation(TooltipState::Showing)).Forget();
}
engine::Task<> Controller::ShowLater(Ref<engine::RectTransform> anchor, engine::CancelToken token) {
  co_await engine::Delay(_hideDuration, token);
  _suspendVisibilityCheck = false;
  // Set after the delay, so that a tooltip still on its way out stays at its old anchor.
  _currentRoot = anchor;
  if (!_currentRoot || !_tooltip) co_return;
  // Placed before it is shown, or it could appear at the old place first.
  Place();
  _tooltip->Show();
  state_ = TooltipState::Sown;
}

void Controller::Hide() { HideLater(BeginOperation(TooltipState::Hiding)).Forget(); }
engine::Task<> Controller::HideLater(engine::CancelToken token) {
  co_await engine::Delay(_hideDuration, token);
  // _isShowing holds until here, so that Tick keeps moving the tooltip with its anchor while it
  // disappears.
  _suspendVisibilityCheck = _isShowing = false;
  state_ = TooltipState::Hidden;
}

// ---- In each frame ----

engine::Task<> Controller::Follow(engine::CancelToken token) {
  while (true) {
    Tick();
    co_await engine::NextFrame(engine::Point::Late, token);
  }
}

void Controller::Tick() {
  if (!_isShowing || !_currentRoot || !_tooltip) return;
  Place();
  // Time also runs while the anchor is out of view. With 0.5 seconds and steps of 0.2 it goes 0.3,
  // 0.1, -0.1, and the third step hides.
  if (_hidingCountDown && (*_hidingCountDown -= engine::Time::Step()) < 0) {
    // Without the reset the next frames would call Hide again, and each call would restart its
    // delay.
    _hidingCountDown.reset();
    Hide();
  }
  if (!_checkVisibility || _suspendVisibilityCheck) return;
  if (IsVisible(*_scrollRect, *_currentRoot)) {
    // Called in every frame, and state_ isn't touched: it stays Sown while the anchor is scrolled
    // away.
    _tooltip->Show();
  } else {
    _tooltip->Hide();
  }
}

void Controller::Place() { MatchUIPosition(*_currentRoot, *_tooltip->TooltipRect(), *_layer); }

void Controller::MatchUIPosition(const engine::RectTransform& source, engine::RectTransform& target,
                                 const engine::RectTransform& layer) {
  const engine::Vec3 place = layer.PointToLocal(source.Position());
  target.SetAnchoredPosition(engine::Vec2(place));
}

// An item 100 high still counts as visible with 40 cut off, but not with 60.
bool Controller::IsVisible(const engine::ScrollView& scrollRect, const engine::RectTransform& item) {
  const engine::RectTransform& view = scrollRect.View();
  const engine::Vec3 middle = view.PointToLocal(item.PointToWorld(engine::Vec3(item.Rect().Center(), 0)));
  return view.Rect().Contains(engine::Vec2(middle));
}

}  // namespace Ortavia::Velodash::MonthlyEvent
