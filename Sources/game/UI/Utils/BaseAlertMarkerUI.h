// A mark that comes and goes with a motion: something here wants to be seen.
#pragma once

#include "engine/animation/Animator.h"

namespace Ortavia::Velodash {

/// Its animator has the states "Showing" and "Hiding"; the clip of the second calls
/// AlertMarketHidingAnimationCallback at its end.
class BaseAlertMarkerUI : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> alertMarker;
  engine::Ref<engine::Animator> m_Animator;

  virtual void SetInitialState();
  /// For whoever knows that something has changed.
  virtual void RefreshMarkerState();
  void AlertMarketHidingAnimationCallback();

 protected:
  void OnEnable() override { SetInitialState(); }
  virtual bool IsMarkerMustBeShowed() const = 0;

 private:
  void Play(std::string_view state);
  bool isShown_ = false;  // or on its way; while it hides it isn't
  REFLECTED(BaseAlertMarkerUI);
};

}  // namespace Ortavia::Velodash
