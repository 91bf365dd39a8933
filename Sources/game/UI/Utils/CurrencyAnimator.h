// Icons that fly from where something was won to the counter that gets it.
#pragma once

#include <deque>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace engine {
class Animator;
}

namespace Ortavia::UI {

/// What a counter does when an icon hits it.
class ICurrencyAnimatorTarget {
 public:
  virtual void PlayHitAnimaion() = 0;

 protected:
  ~ICurrencyAnimatorTarget() = default;
};

/// Plays a motion of the counter's animator.
class LiveOpsWidgetCurrencyAnimatorTarget : public engine::Component, public ICurrencyAnimatorTarget {
 public:
  engine::Ref<engine::Animator> animator;
  std::string triggerName;
  void PlayHitAnimaion() override;
  REFLECTED(LiveOpsWidgetCurrencyAnimatorTarget);
};

/// What else happens when an icon hits its counter.
class CurrencyAnimatorAddonBase : public engine::Component {
 public:
  virtual void OnTargetHit(const engine::RectTransform&) {}
  REFLECTED(CurrencyAnimatorAddonBase);
};

/// Lets the counter answer, if it has an ICurrencyAnimatorTarget or stands in one that has.
class AnimateTargetOnHitAddon : public CurrencyAnimatorAddonBase {
 public:
  void OnTargetHit(const engine::RectTransform& target) override;
  REFLECTED(AnimateTargetOnHitAddon);
};

/// Icons scatter around the start, then fly. Start and finish may stand in other windows: what is under way
/// lands there, even if this one is gone by then.
class CurrencyAnimatorBase : public engine::Component {
 public:
  float CurrencyAnimationDuration = 0.5f;           // seconds to the counter
  float CurrencySpawnRadius = 160;                  // of the scatter, in units
  float CurrencySpawnDurationMultiplier = 1;        // of the scatter's time
  engine::Ref<engine::RectTransform> targetObject;  // the icons are its children; none: this object's
  engine::Ref<engine::RectTransform> CurrencyStart, CurrencyFinish;
  std::vector<engine::Ref<CurrencyAnimatorAddonBase>> Addons;
  engine::Ref<engine::SceneObject> vfxOnFinish;  // a template; none: no effect
  float vfxCooldown = 0, vfxDestroyTime = 1;     // seconds; the first in real time
  engine::Ref<engine::Transform> vfxTarget;      // none: the counter

  /// Calls back for each icon that arrives. An icon that can't be made never does.
  virtual void PlayCurrency(int count, const engine::Action<>& onDelivered);
  void PlayCurrency(int count) { PlayCurrency(count, {}); }
  /// Ends when all have arrived, but not before `minDuration` seconds; and soon after the time that a flight
  /// takes, whatever became of the icons. So what follows always comes.
  engine::Task<> PlayCurrencyAndWait(int count, float minDuration, engine::CancelToken cancellationToken);
  /// Lets the counter swell for a moment.
  virtual void CurrencyFinishAnimation();

 protected:
  /// A child of Area(), ready to be seen; unset when there is none.
  virtual engine::Ref<engine::RectTransform> Spawn() = 0;
  virtual void Return(const engine::Ref<engine::RectTransform>& icon) = 0;

  engine::RectTransform& Area() const;
  // In the space of the area, whatever canvases they stand on.
  engine::Vec3 StartPlace() const;
  engine::Vec3 FinishPlace() const;
  void Arrive(const engine::Ref<engine::RectTransform>& icon);

 private:
  void FlyToFinish(const engine::Ref<engine::RectTransform>& icon, const engine::Action<>& onDelivered);
  void SpawnVfx();
  engine::Ref<engine::Sequence> _currencyFinishPunchAnimaSequence;
  double _lastVfxSpawn = -INFINITY;  // real time
  REFLECTED(CurrencyAnimatorBase);
};

/// One picture for all its icons.
class CurrencyAnimator : public CurrencyAnimatorBase {
 public:
  engine::Vec2 CurrencyImageSize{92, 92};
  engine::Ref<engine::Sprite> CurrencyImage;

 protected:
  engine::Ref<engine::RectTransform> Spawn() override;
  void Return(const engine::Ref<engine::RectTransform>& icon) override;
  void OnDestroy() override;

 private:
  std::deque<engine::Ref<engine::Image>> _imagePool;  // those that rest
  REFLECTED(CurrencyAnimator);
};

/// The icons appear one after another and hover for a while before they fly.
class CurrencyAnimatorLevelCompletedReward : public CurrencyAnimator {
 public:
  float appearingInterval = 0.01f, appearingScale = 1.3f, appearingTime = 0.3f;
  int hoveringCycles = 3;
  float hoveringTime = 1.5f;
  float currencyTargetRadius = 40;  // in units, around the counter's middle

  using CurrencyAnimatorBase::PlayCurrency;
  /// Calls back once, when the last has arrived; never when there is none.
  void PlayCurrency(int count, const engine::Action<>& onDelivered) override;
  REFLECTED(CurrencyAnimatorLevelCompletedReward);
};

}  // namespace Ortavia::UI
