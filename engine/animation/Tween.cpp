/*
 * Moves values over time, singly or as parts of a sequence. Running tweens sit in a shared list
 * that RunAll advances once a frame; a step passes the delay, then MoveTo splits it into cycles,
 * and ShowAt shows each piece. A sequence is itself a tween whose ShowAt passes time on to its
 * parts, which therefore leave the list. End closes a tween once, and its callbacks may start or
 * kill others meanwhile.
 */
#include "engine/animation/Tween.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/scene/RectTransform.h"

namespace engine {

// These references keep a tween alive while it runs, even if its maker drops it.
static Static<std::vector<Ref<Tween>>> running;

const bool Tween::hooked_ = FrameLoop::On(Phase::Tweens, [] { RunAll(); });

Ref<Tween> Tween::Make(const Ref<const Object>& owner, float seconds, std::function<void(float)> show) {
  Ref<Tween> tween = New<Tween>();
  tween->length_ = std::max(seconds, 0.f);
  tween->show_ = std::move(show);
  tween->Start(owner);
  return tween;
}

void Tween::Start(const Ref<const Object>& owner) {
  owner_ = owner;
  // Remembered apart, so that a tween made without an owner isn't taken for one whose owner is
  // gone.
  hasOwner_ = bool(owner);
  // It first moves in the next frame, so settings chained onto its making are in place by then.
  firstFrame_ = Time::Frame() + 1;
  running->push_back(this);
}

bool Tween::OwnerIsGone() const { return hasOwner_ && !owner_.Lock(); }

void Tween::RunAll() {
  std::vector<Ref<Tween>> now = *running;  // callbacks start new ones
  for (const Ref<Tween>& tween : now) {
    if (tween->ended_ || tween->inSequence_ || Time::Frame() < tween->firstFrame_) continue;
    try {
      if (tween->OwnerIsGone()) {
        tween->End(false);
      } else if (!tween->paused_) {
        tween->Advance((tween->unscaled_ ? Time::UnscaledStep() : Time::Step()) * tween->speed_);
      }
    } catch (...) {
      LogException(std::current_exception());
      // A tween that throws is ended, or it would throw again in each frame.
      tween->End(false);
    }
  }
  std::erase_if(*running, [](const Ref<Tween>& tween) { return tween->ended_ || tween->inSequence_; });
}

void Tween::Advance(double seconds) {
  if (waited_ < delay_) {
    waited_ += seconds;
    if (waited_ < delay_) return;
    // Time left over from the delay isn't lost: with a delay of 0.5, 0.4 waited and a step of 0.2,
    // the tween moves by 0.1.
    seconds = waited_ - delay_;
  }
  MoveTo(position_ + seconds);
}

void Tween::MoveTo(double position) {
  position_ = position;
  if (!begun_) {
    begun_ = true;
    // The start value is read here, after the delay, and so includes what others changed until
    // then.
    if (begin_) begin_();
    onStart_();
  }
  double length = CycleLength();
  // One step may cross several cycles. With length 1, three loops and position 2.5, the first two
  // cycles are shown to their ends and the third to 0.5.
  while (!ended_) {
    double reached = std::min(position - loop_ * length, length);
    bool backwards = backAndForth_ && loop_ % 2 == 1;
    double from = std::exchange(shown_, reached);
    if (backwards) {
      // On the way back, times are mirrored within the cycle, so from is the larger one.
      ShowAt(length - from, length - reached, true);
    } else {
      ShowAt(from, reached, false);
    }
    onUpdate_();
    if (ended_ || reached < length) return;
    bool last = loops_ >= 0 ? loop_ + 1 >= loops_ : length <= 0;  // for ever, in no time: once is enough
    if (last) return End(true);
    ++loop_;
    shown_ = 0;
    if (!backAndForth_) Rewind();
    // Exactly on the border the end of the finished cycle stays visible, instead of the start of
    // the next.
    if (position <= loop_ * length) return;
  }
}

void Tween::ShowAt(double, double to, bool) {
  // A tween of no length goes straight to its end value.
  if (show_) show_(ease_(length_ > 0 ? float(to / length_) : 1.f));
}

void Tween::End(bool completed) {
  // Marked before the callbacks, so a Kill or Complete from inside them does nothing.
  if (std::exchange(ended_, true)) return;
  if (completed) onComplete_();
  onEnd_();
  end_.Set();
  if (!inSequence_) Release();  // else it may run again
}

// Lets go of whatever the functions captured, even if someone still holds the tween.
void Tween::Release() {
  begin_ = nullptr;
  show_ = nullptr;
  onStart_ = onUpdate_ = onComplete_ = onEnd_ = {};
}

void Tween::Kill() { End(false); }

void Tween::Complete() {
  if (ended_) return;
  // What runs for ever has no end to show, so it stops where it is and onComplete_ isn't called.
  if (loops_ < 0) return End(false);
  waited_ = delay_;
  MoveTo(CycleLength() * loops_);
  // Does nothing if MoveTo already came to the end.
  End(true);
}

float Tween::Duration() const { return loops_ < 0 ? INFINITY : float(CycleLength() * loops_); }

void Tween::KillAllOf(const Object& owner) {
  // A copy, as the callbacks of a killed tween may start new ones. Parts of a sequence leave this
  // list at the next RunAll and are then reached through their sequence.
  std::vector<Ref<Tween>> now = *running;
  for (const Ref<Tween>& tween : now) {
    if (tween->owner_ == Weak<const Object>(&owner)) tween->Kill();
  }
}

Ref<Tween> Tween::SetEase(Ease ease) {
  return SetEase([ease](float t) { return Eased(ease, t); });
}
Ref<Tween> Tween::SetEase(std::function<float(float)> curve) { return ease_ = std::move(curve), this; }
Ref<Tween> Tween::SetDelay(float seconds) { return delay_ = seconds, this; }
Ref<Tween> Tween::SetLoops(int times, bool backAndForth) {
  // Zero counts as once, a negative number as for ever.
  return loops_ = times == 0 ? 1 : times, backAndForth_ = backAndForth, this;
}
Ref<Tween> Tween::SetUnscaled(bool unscaled) { return unscaled_ = unscaled, this; }
Ref<Tween> Tween::SetSpeed(float speed) { return speed_ = speed, this; }
Ref<Tween> Tween::OnStart(Action<> action) { return onStart_ += action, this; }
Ref<Tween> Tween::OnUpdate(Action<> action) { return onUpdate_ += action, this; }
Ref<Tween> Tween::OnComplete(Action<> action) { return onComplete_ += action, this; }
Ref<Tween> Tween::OnEnd(Action<> action) { return onEnd_ += action, this; }

// ---- What is moved most ----

Ref<Tween> Tween::Move(Transform& what, Vec3 to, float seconds) {
  Transform* t = &what;  // the owner: it is asked for before each step
  return To<Vec3>(
      t, [t] { return t->LocalPosition(); }, [t](Vec3 v) { t->SetLocalPosition(v); }, to, seconds);
}
Ref<Tween> Tween::MoveInWorld(Transform& what, Vec3 to, float seconds) {
  Transform* t = &what;
  return To<Vec3>(t, [t] { return t->Position(); }, [t](Vec3 v) { t->SetPosition(v); }, to, seconds);
}
Ref<Tween> Tween::Anchor(Transform& what, Vec2 to, float seconds) {
  auto* t = dynamic_cast<RectTransform*>(&what);
  if (!t) throw ArgumentError("only a rectangle has an anchored position");
  return To<Vec2>(
      t, [t] { return t->AnchoredPosition(); }, [t](Vec2 v) { t->SetAnchoredPosition(v); }, to, seconds);
}
Ref<Tween> Tween::Scale(Transform& what, Vec3 to, float seconds) {
  Transform* t = &what;
  return To<Vec3>(t, [t] { return t->LocalScale(); }, [t](Vec3 v) { t->SetLocalScale(v); }, to, seconds);
}
Ref<Tween> Tween::Scale(Transform& what, float to, float seconds) { return Scale(what, Vec3(to), seconds); }

Ref<Tween> Tween::Turn(Transform& what, Quat to, float seconds) {
  Transform* t = &what;
  // Shared, because begin_ writes the start that the other function reads.
  auto from = std::make_shared<Quat>();
  Ref<Tween> tween = Make(t, seconds, [=](float way) { t->SetLocalRotation(Slerp(*from, to, way)); });
  tween->begin_ = [=] { *from = t->LocalRotation(); };
  return tween;
}

Ref<Tween> Tween::Path(Transform& what, std::vector<Vec3> points, float seconds) {
  Transform* t = &what;
  auto path = std::make_shared<std::vector<Vec3>>(std::move(points));
  if (path->empty()) throw ArgumentError("a path needs a point");
  Ref<Tween> tween = Make(t, seconds, [=](float way) {
    const std::vector<Vec3>& p = *path;
    int last = int(p.size()) - 1;
    float place = std::clamp(way, 0.f, 1.f) * float(last);
    // At the very end i stays one short and s becomes 1, so p[i + 1] exists. With four points and
    // way 0.5, place is 1.5: halfway from p[1] to p[2].
    int i = std::min(int(place), last - 1);
    float s = place - float(i);
    // The curve passes through b and c, with a and d shaping its bends; at the ends the outermost
    // point stands in for a missing neighbour.
    Vec3 a = p[std::max(i - 1, 0)], b = p[i], c = p[i + 1], d = p[std::min(i + 2, last)];
    t->SetPosition(0.5f * (2.f * b + (c - a) * s + (2.f * a - 5.f * b + 4.f * c - d) * s * s +
                           (3.f * b - a - 3.f * c + d) * s * s * s));
  });
  // The current position becomes the first point, so even a path given one point has two to run
  // between.
  tween->begin_ = [=] { path->insert(path->begin(), t->Position()); };
  return tween;
}

/// Half swings that fall off to nothing, the first one out by the whole length.
static float Swing(float way, int swings, float elasticity) {
  // With 4 swings, way 0.25 gives 0.75 and way 0.75 gives -0.25, which elasticity then scales. At
  // way 1 the result is 0.
  float out = std::sin(way * float(swings) * pi / 2) * (1 - way);
  return out < 0 ? out * elasticity : out;
}

Ref<Tween> Tween::PunchScale(Transform& what, Vec3 by, float seconds, int swings, float elasticity) {
  Transform* t = &what;
  auto from = std::make_shared<Vec3>();
  Ref<Tween> tween =
      Make(t, seconds, [=](float way) { t->SetLocalScale(*from + by * Swing(way, swings, elasticity)); });
  tween->begin_ = [=] { *from = t->LocalScale(); };
  // The swing has its own fall-off, which another ease would distort.
  return tween->SetEase(Ease::Linear);
}

// ---- Sequences ----

Ref<Sequence> Sequence::Make(const Ref<const Object>& owner) {
  Ref<Sequence> sequence = New<Sequence>();
  sequence->Start(owner);
  return sequence;
}

void Sequence::Add(Item item) {
  if (item.tween) {
    item.tween->inSequence_ = true;
    // Reckoned once: changing the part's delay or loops afterwards doesn't move the sequence's
    // end.
    end_ = std::max(end_, item.at + item.tween->delay_ + item.tween->Duration());
  }
  end_ = std::max(end_, item.at);
  // Items at the same time stay in the order in which they were added.
  auto place = std::ranges::upper_bound(items_, item.at, {}, &Item::at);
  items_.insert(place, std::move(item));
}

// Join starts with whatever was appended last. Append 0.5 seconds, append 0.3, join 0.4: the last
// two both start at 0.5 and the sequence ends at 0.9.
Ref<Sequence> Sequence::Append(const Ref<Tween>& tween) { return Insert(float(lastAppended_ = end_), tween); }
Ref<Sequence> Sequence::Join(const Ref<Tween>& tween) { return Insert(float(lastAppended_), tween); }
Ref<Sequence> Sequence::Insert(float at, const Ref<Tween>& tween) {
  if (tween->loops_ < 0) throw ArgumentError("a tween that runs for ever has no place in a sequence");
  Add({at, tween, {}});
  return this;
}
Ref<Sequence> Sequence::AppendInterval(float seconds) {
  // A Join after an interval starts together with the interval, not after it.
  lastAppended_ = end_;
  end_ += seconds;
  return this;
}
Ref<Sequence> Sequence::AppendCallback(Action<> action) {
  return InsertCallback(float(end_), std::move(action));
}
Ref<Sequence> Sequence::InsertCallback(float at, Action<> action) {
  Add({at, nullptr, std::move(action)});
  return this;
}

void Sequence::Release() {
  for (Item& item : items_) {
    // Parts keep their functions when they end, as they may be played again; here they finally let
    // go.
    if (item.tween) item.tween->Release();
  }
  items_.clear();
  Tween::Release();
}

void Sequence::ShowAt(double from, double to, bool backwards) {
  std::vector<Item> items = items_;  // a callback may kill the sequence
  if (backwards) std::ranges::reverse(items);
  for (const Item& item : items) {
    if (!IsRunning()) return;
    if (!item.tween) {
      // The border belongs to one side, so a call at the turning point is made going forward and
      // not again on the way back.
      bool passed = backwards ? item.at < from && item.at >= to
                              : item.at <= to && (item.at > from || (item.at == 0 && from == 0));
      if (passed) item.call();
      continue;
    }
    Tween& tween = *item.tween;
    double start = item.at + tween.delay_;
    if (backwards) {
      double length = tween.Duration();
      // A part that has already ended must still be shown going back, so this uses ShowAt, not
      // MoveTo. If the step passes the part's start, clamping shows exactly that start.
      if (tween.begun_ && to < start + length && from > start) {
        tween.ShowAt(from - start, std::clamp(to - start, 0.0, length), true);
      }
      continue;
    }
    if (to < start || tween.ended_) continue;
    if (tween.OwnerIsGone()) {
      tween.End(false);
    } else {
      // The part gets its time from the sequence, so its own speed, pause and choice of clock have
      // no effect.
      tween.MoveTo(to - start);
    }
  }
}

void Sequence::Rewind() {
  for (Item& item : items_) {
    if (!item.tween) continue;
    // Each time over, the parts begin from where they began at first.
    item.tween->position_ = item.tween->shown_ = 0;
    item.tween->loop_ = 0;
    // Without this, ShowAt would pass over the parts that finished in the previous cycle.
    item.tween->ended_ = false;
    item.tween->Rewind();
  }
}

}  // namespace engine
