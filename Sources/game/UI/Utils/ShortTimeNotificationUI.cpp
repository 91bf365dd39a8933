/*
 * Plays a message as one sequence: glide in, wait, glide out, then hide. TriggerShow builds it and
 * HideImmediately ends it, whether called by the sequence's last callback or from outside. A new
 * run first kills the old one through Rest, so at most one sequence drives the alpha, position and
 * scale. Notifications made by the static Show are destroyed at the end, so each is good for a
 * single run.
 */
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::UI {

using Toast = ShortTimeNotificationUI;

REFLECT(ShortTimeNotificationUI) {
  BASE(UiComponent);
  FIELD(messageText);
  FIELD(canvasGroup);
  FIELD(animatedRect);
  FIELD(animationMode);
  FIELD(showDuration);
  FIELD(visibleDuration);
  FIELD(hideDuration);
  FIELD(slideOffset);
  FIELD(scaleFrom);
  FIELD(fadeEaseIn);
  FIELD(fadeEaseOut);
  FIELD(moveEaseIn);
  FIELD(moveEaseOut);
  FIELD(scaleEaseIn);
  FIELD(scaleEaseOut);
  FIELD(deactivateAfterHide);
  FIELD(allowActivateWhenInactive);
  FIELD(playOnEnable);
  FIELD(startHidden);
}

void Toast::OnCreate() {
  Prepare();
  if (startHidden) canvasGroup->alpha = 0;
}
void Toast::OnEnable() {
  if (playOnEnable) TriggerShow();
}
/// Once; it may be asked to play before its window has been active.
void Toast::Prepare() {
  if (canvasGroup && animatedRect) return;
  if (!canvasGroup) canvasGroup = Extensions::AddComponentIfNone<CanvasGroup>(sceneObject());
  if (!animatedRect) animatedRect = &rect();
  _initialAnchoredPos = animatedRect->AnchoredPosition();
  _initialScale = animatedRect->LocalScale();
}

Ref<Toast> Toast::Show(const Ref<Toast>& prefab, const std::string& message, Transform* parent,
                       std::optional<Vec3> position) {
  if (!prefab) return LogError("ShortTimeNotificationUI.Show called with null prefab."), nullptr;
  Ref<Toast> toast = Instantiate(prefab, parent);
  toast->_spawnedRuntime = true;
  if (position) toast->transform().SetPosition(*position);
  toast->sceneObject().SetActive(true);
  toast->TriggerShow(message);
  return toast;
}

void Toast::SetMessage(const std::string& message) {
  if (messageText) messageText->SetValue(message);
}
void Toast::TriggerShow(const std::string& message) {
  SetMessage(message);
  TriggerShow();
}
void Toast::TriggerShow() {
  // With playOnEnable set, this may already start a run through OnEnable; Rest below kills it.
  if (allowActivateWhenInactive) sceneObject().SetActive(true);
  Prepare();
  Rest();
  _sequence = Sequence::Make(this);
  _sequence->SetUnscaled();
  Glide(true, showDuration, fadeEaseIn, moveEaseIn, scaleEaseIn);
  _sequence->AppendInterval(std::max(visibleDuration, 0.f));
  Glide(false, hideDuration, fadeEaseOut, moveEaseOut, scaleEaseOut);
  _sequence->AppendCallback({this, [this] { HideImmediately(); }});
}

/// From nothing to its place, or back.
void Toast::Glide(bool in, float seconds, Ease fade, Ease move, Ease scale) {
  auto show = [&](Ease ease, std::function<void(float)> at) {
    // The start state is applied at once, so nothing is seen at full strength before the first
    // step.
    if (in) at(0);
    // The value handed to at is 0 for hidden and 1 for in place, so the way out runs as 1 - way.
    // With an offset of 64, a way of 0.25 leaves 48 of it when coming in and 16 when going out.
    // The copies made by [=] are needed, as the tween runs on after Glide has returned.
    return Tween::Make(this, std::max(seconds, 0.001f), [=](float way) { at(in ? way : 1 - way); })
        ->SetEase(ease);
  };
  _sequence->Append(show(fade, [this](float here) { canvasGroup->alpha = here; }));
  if (animationMode == AnimationMode::FadeAndSlide || animationMode == AnimationMode::FadeSlideAndScale) {
    _sequence->Join(show(move, [this](float here) {
      animatedRect->SetAnchoredPosition(_initialAnchoredPos + slideOffset * (1 - here));
    }));
  }
  if (animationMode == AnimationMode::FadeAndScale || animationMode == AnimationMode::FadeSlideAndScale) {
    _sequence->Join(show(scale, [this](float here) {
      // Unclamped, so that an ease that overshoots shows: from 0.9, a value of 1.1 gives 1.01. The
      // lower bound keeps the scale off zero.
      animatedRect->SetLocalScale(_initialScale * LerpUnclamped(std::max(scaleFrom, 0.0001f), 1.f, here));
    }));
  }
}

// Leaves the alpha alone; Glide and HideImmediately set it themselves.
void Toast::Rest() {
  if (_sequence) _sequence->Kill();
  animatedRect->SetAnchoredPosition(_initialAnchoredPos);
  animatedRect->SetLocalScale(_initialScale);
}
void Toast::HideImmediately() {
  Prepare();
  Rest();
  canvasGroup->alpha = 0;
  if (deactivateAfterHide) sceneObject().SetActive(false);
  if (_spawnedRuntime) Destroy(&sceneObject());
}

}  // namespace Ortavia::UI
