/*
 * Runs a window's coming or going, by an animator state or by a tween, and calls onEnd when it is
 * over. An animated motion can end in two ways, by clipEnded_ or by the polling in EndWithClip.
 * Both lead to OnClipEnded, which empties onEnd_, so the slower one finds nothing left to do. A
 * tweened motion blocks touches, sets its first frame and lets the tween do the rest.
 */
#include "Sources/game/UI/Windows/WindowHidingBehaviour/WindowMotions.h"

#include "engine/animation/Animator.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Graphic.h"

namespace Ortavia::Velodash {

void AnimatedWindowMotion::Start(engine::Action<> onEnd) {
  if (!animator_) {
    if (state_ == "Hiding") {
      engine::LogWarning(
          "[UIWindowAnimatedHidingBehaviour] Animator is null. Closing window instantly to prevent "
          "soft-lock.");
    }
    onEnd();
    return;
  }
  if (!animator_->IsActiveAndEnabled()) return onEnd();  // nobody sees it
  // Stored before Play, because Update(0) may already raise clipEnded_. onEnd_ is then empty again
  // below, and no polling starts.
  onEnd_ = std::move(onEnd);
  subscription_ =
      clipEnded_.Subscribe(engine::Action<>(engine::Bind<&AnimatedWindowMotion::OnClipEnded>(this)));
  animator_->Play(state_);
  animator_->Update(0);
  if (onEnd_) EndWithClip().Forget();
}
bool AnimatedWindowMotion::IsOver() const {
  if (!animator_) return true;
  engine::Animator::StateInfo now = animator_->Current();
  // Having left the state or having a clip without length counts as over too. Time is in clip
  // lengths: 0.5 is half way, 1.02 is past the end.
  return now.name != state_ || now.length <= 0 || now.normalizedTime > 1;
}
engine::Task<> AnimatedWindowMotion::EndWithClip() {
  // Also wakes once onEnd_ is empty, after Stop or a regular end, so that the task doesn't wait
  // on.
  co_await engine::Until([this] { return !onEnd_ || IsOver(); });
  if (!onEnd_ || !animator_) co_return;
  engine::LogWarning(animator_->sceneObject().Path() + ": nothing says when its motion \"" + state_ +
                     "\" has ended");
  OnClipEnded();
}
void AnimatedWindowMotion::OnClipEnded() {
  engine::Ref<AnimatedWindowMotion> keep(this);  // a window may let go of it at its end
  subscription_ = {};
  animator_->SetTrigger("AnimationCompleted");
  animator_->Update(0);
  // Emptied before the call, so a Start from inside the callback can store its own onEnd without
  // losing it.
  std::exchange(onEnd_, {})();
}

TweenedWindowMotion::TweenedWindowMotion(Settings settings, bool shows)
    : settings_([&] {
        // settings_ is const, so values are put right before it is built: -0.5 seconds becomes 0,
        // which Start treats as instant.
        settings.seconds = std::max(settings.seconds, 0.f);
        if (settings.scale <= 0) settings.scale = 1;
        return std::move(settings);
      }()),
      shows_(shows) {}

void TweenedWindowMotion::SetTouchable(bool touchable) {
  if (settings_.group) settings_.group->interactable = settings_.group->blocksRaycasts = touchable;
}
// An easing may overshoot. Alpha is cut to 0..1, while the scale may pass its goal, say to 1.1,
// and swing back.
void TweenedWindowMotion::Show(float alpha, float scale) {
  if (settings_.group) settings_.group->alpha = std::clamp(alpha, 0.f, 1.f);
  if (settings_.rect) settings_.rect->SetLocalScale(engine::Vec3(scale));
}
void TweenedWindowMotion::Start(engine::Action<> onEnd) {
  SetTouchable(false);
  // A window that goes may still have been on its way.
  float fromAlpha = shows_ || !settings_.group ? 0 : settings_.group->alpha;
  // Hiding starts from the present scale: a window caught at 0.9 goes on from there instead of
  // jumping to 1.
  float fromScale = shows_ || !settings_.rect ? settings_.scale : settings_.rect->LocalScale().x;
  float toAlpha = shows_ ? 1 : 0, toScale = shows_ ? 1 : settings_.scale;
  auto show = [=, this](float time) {
    Show(engine::LerpUnclamped(fromAlpha, toAlpha, engine::Eased(settings_.fade, time)),
         engine::LerpUnclamped(fromScale, toScale, engine::Eased(settings_.grow, time)));
  };
  if (settings_.seconds == 0) {
    show(1);
    SetTouchable(shows_);
    onEnd();
    return;
  }
  show(0);
  // Linear, because show applies the easings itself and a second one would bend them.
  tween_ = engine::Tween::Make(this, settings_.seconds, show)->SetEase(engine::Ease::Linear)->SetUnscaled();
  tween_->OnComplete({this, [this, onEnd] {
                        SetTouchable(shows_);
                        onEnd();
                      }});
}
// A second Stop finds no tween and does nothing.
void TweenedWindowMotion::Stop() {
  if (tween_) std::exchange(tween_, nullptr)->Kill();
}

}  // namespace Ortavia::Velodash
