// Values that glide from here to there.
#pragma once

#include <functional>

#include "engine/animation/Ease.h"
#include "engine/core/Callback.h"
#include "engine/core/Maths.h"
#include "engine/tasks/Task.h"

namespace engine {

class Transform;

/// Runs by itself from the next frame on, in the phase after the updates, and ends quietly with its owner.
///
///   Tween::Scale(plate, 0.95f, 0.15f)->SetEase(Ease::OutQuad)->OnComplete({this, [this] { Open(); }});
class Tween : public Object {
 public:
  /// Calls `show` with the way done, 0 to 1 and beyond where the ease goes beyond.
  static Ref<Tween> Make(const Ref<const Object>& owner, float seconds, std::function<void(float)> show);
  /// From whatever `get` gives when it begins. For everything that `Lerp`s unclamped or adds and scales.
  template <class T, class Get, class Set>
  static Ref<Tween> To(const Ref<const Object>& owner, Get get, Set set, T to, float seconds) {
    auto from = std::make_shared<T>(to);
    Ref<Tween> tween = Make(owner, seconds, [=](float t) { set(T(*from + (to - *from) * t)); });
    tween->begin_ = [=] { *from = get(); };
    return tween;
  }

  static Ref<Tween> Move(Transform& what, Vec3 to, float seconds);  // in its parent
  static Ref<Tween> MoveInWorld(Transform& what, Vec3 to, float seconds);
  static Ref<Tween> Anchor(Transform& what, Vec2 to, float seconds);  // a rectangle's anchored position
  static Ref<Tween> Turn(Transform& what, Quat to, float seconds);    // the shorter way, in its parent
  static Ref<Tween> Scale(Transform& what, float to, float seconds);
  static Ref<Tween> Scale(Transform& what, Vec3 to, float seconds);
  /// Through these points of the world, in one smooth line from where it is.
  static Ref<Tween> Path(Transform& what, std::vector<Vec3> points, float seconds);
  /// Out by so much and back in a few swings that get smaller.
  static Ref<Tween> PunchScale(Transform& what, Vec3 by, float seconds, int swings = 10,
                               float elasticity = 1);

  Ref<Tween> SetEase(Ease ease);
  Ref<Tween> SetEase(std::function<float(float)> curve);
  Ref<Tween> SetDelay(float seconds);
  /// How often it runs in all; -1: for ever. With `backAndForth` every second time backwards.
  Ref<Tween> SetLoops(int times, bool backAndForth = false);
  Ref<Tween> SetUnscaled(bool unscaled = true);  // goes on while the game is paused
  Ref<Tween> SetSpeed(float speed);
  Ref<Tween> OnStart(Action<> action);  // after the delay
  Ref<Tween> OnUpdate(Action<> action);
  Ref<Tween> OnComplete(Action<> action);
  Ref<Tween> OnEnd(Action<> action);  // completed or killed

  void Pause() { paused_ = true; }
  void Play() { paused_ = false; }
  /// Stays where it is; nothing more is called but OnEnd.
  void Kill();
  /// Jumps to its end. One that loops for ever only stops.
  void Complete();
  bool IsRunning() const { return !ended_; }
  float Elapsed() const { return float(position_); }
  float Duration() const;  // with all loops, without the delay

  /// Ends when it has completed or was killed.
  Task<> Ended() { return end_; }

  /// All that this owner has running.
  static void KillAllOf(const Object& owner);

 protected:
  Tween() = default;
  template <class T, class... Args>
  friend Ref<T> engine::New(Args&&... args);

  virtual double CycleLength() const { return length_; }
  /// Within one time of it. `backwards` only tells in which order the parts are passed.
  virtual void ShowAt(double from, double to, bool backwards);
  virtual void Rewind() {}
  /// What the closures keep may lead back here.
  virtual void Release();

 private:
  friend class Sequence;
  static void RunAll();
  static const bool hooked_;
  void Start(const Ref<const Object>& owner);
  bool OwnerIsGone() const;
  void Advance(double seconds);
  void MoveTo(double position);
  void End(bool completed);

  Weak<const Object> owner_;
  bool hasOwner_ = false;
  double length_ = 0, delay_ = 0, position_ = 0, waited_ = 0;
  double shown_ = 0;  // in the present time of it
  int loops_ = 1, loop_ = 0;
  int64_t firstFrame_ = 0;
  float speed_ = 1;
  bool backAndForth_ = false, unscaled_ = false, paused_ = false, begun_ = false, ended_ = false,
       inSequence_ = false;
  std::function<void()> begin_;
  std::function<void(float)> show_;
  std::function<float(float)> ease_ = [](float t) { return Eased(Ease::OutQuad, t); };
  Action<> onStart_, onUpdate_, onComplete_, onEnd_;
  Completion<> end_;
};

/// Tweens one after another or side by side, as one.
class Sequence : public Tween {
 public:
  static Ref<Sequence> Make(const Ref<const Object>& owner);

  Ref<Sequence> Append(const Ref<Tween>& tween);  // when all so far has ended
  Ref<Sequence> Join(const Ref<Tween>& tween);    // with the one appended last
  Ref<Sequence> Insert(float atSeconds, const Ref<Tween>& tween);
  Ref<Sequence> AppendInterval(float seconds);
  Ref<Sequence> AppendCallback(Action<> action);
  Ref<Sequence> InsertCallback(float atSeconds, Action<> action);

 protected:
  double CycleLength() const override { return end_; }
  void ShowAt(double from, double to, bool backwards) override;
  void Rewind() override;
  void Release() override;

 private:
  struct Item {
    double at;
    Ref<Tween> tween;
    Action<> call;
  };
  void Add(Item item);
  std::vector<Item> items_;  // by time
  double end_ = 0, lastAppended_ = 0;
};

}  // namespace engine
