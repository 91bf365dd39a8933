// How a window appears and disappears.
#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Callback.h"
#include "engine/tasks/Task.h"

namespace engine {
class Animator;
class CanvasGroup;
class RectTransform;
}  // namespace engine

namespace Ortavia::Velodash {

class WindowMotion : public engine::Object {
 public:
  virtual void Start(engine::Action<> onEnd) = 0;
  /// Another one has begun.
  virtual void Stop() {}
};

class InstantWindowMotion final : public WindowMotion {
 public:
  void Start(engine::Action<> onEnd) override { onEnd(); }
};

/// Plays a state of an animator until the window says that its clip has ended, or until it has: a clip that
/// forgets to say so must not lock the game. Where nothing can play it ends at once.
class AnimatedWindowMotion final : public WindowMotion {
 public:
  AnimatedWindowMotion(engine::Ref<engine::Animator> animator, std::string state, engine::Event<>& clipEnded)
      : animator_(std::move(animator)), state_(std::move(state)), clipEnded_(clipEnded) {}
  void Start(engine::Action<> onEnd) override;
  void Stop() override { subscription_ = {}, onEnd_ = {}; }

 private:
  void OnClipEnded();
  engine::Task<> EndWithClip();
  bool IsOver() const;
  const engine::Ref<engine::Animator> animator_;
  const std::string state_;
  engine::Event<>& clipEnded_;
  engine::Subscription subscription_;
  engine::Action<> onEnd_;
};

/// Fades and scales. A window takes no touches meanwhile.
class TweenedWindowMotion final : public WindowMotion {
 public:
  struct Settings {
    engine::Ref<engine::CanvasGroup> group;  // either may be unset
    engine::Ref<engine::RectTransform> rect;
    float seconds = 0;
    float scale = 1;  // at the hidden end; 0 or less: no change
    engine::Ease fade{}, grow{};
  };
  TweenedWindowMotion(Settings settings, bool shows);
  void Start(engine::Action<> onEnd) override;
  void Stop() override;

 private:
  void Show(float alpha, float scale);
  void SetTouchable(bool touchable);
  const Settings settings_;
  const bool shows_;
  engine::Ref<engine::Tween> tween_;
};

}  // namespace Ortavia::Velodash
