// Keeps windows clear of the camera's notch and of round corners.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/ui/Graphic.h"

namespace Ortavia::UI {

/// Notices when the screen's safe area has changed.
class SafeAreaBaseBehaviour : public engine::UiComponent {
 public:
  virtual void Refresh() = 0;

 protected:
  void OnCreate() override { Check(); }
  void OnLateUpdate() override { Check(); }

 private:
  void Check();
  engine::Rect lastSafeArea;
  engine::Vec2 lastScreen_{0};
  REFLECTED(SafeAreaBaseBehaviour);
};

/// Hangs its rectangle on the edges of the safe area. Its parent covers the screen.
class SafeAreaFitter : public SafeAreaBaseBehaviour {
 public:
  engine::Event<> Refreshed;
  bool ignoreBottom = false, ignoreSides = false;
  // The lower anchors stay at or below the first, the upper ones at or above the second: so the sides go to
  // the edges, unless (1, 1) and (0, 0) stand here.
  engine::Vec2 minAnchorRestriction{0, 1}, maxAnchorRestriction{1, 0};
  void Refresh() override;
  REFLECTED(SafeAreaFitter);
};

enum class SafeAreaCompensationMode : uint8_t { None = 0, Top = 1, Bottom = 2 };

/// Lets a background below a fitter reach the edge of the screen all the same.
class SafeAreaCompensator : public engine::UiComponent {
 public:
  engine::Ref<SafeAreaFitter> safeAreaFitter;
  SafeAreaCompensationMode compensationMode = SafeAreaCompensationMode::Top;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Refresh();
  struct Offsets {
    engine::Vec2 min, max;
  };
  std::optional<Offsets> first_;
  engine::Subscriptions listens_;
  REFLECTED(SafeAreaCompensator);
};

}  // namespace Ortavia::UI
