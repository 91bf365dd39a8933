// Keeps a hint at something that may be scrolled away.
#pragma once

#include "Sources/game/UI/Utils/SimpleTooltip.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"
#include "engine/ui/ScrollView.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// Of several calls in a row the latest counts. It runs until Dispose.
class TooltipVisibilityController final : public engine::Object {
 public:
  enum class TooltipState : int { Hidden = 0, Hiding = 1, Sown = 2, Showing = 3 };

  /// Hiding takes so many seconds, and showing waits as long for a hint that is seen elsewhere.
  TooltipVisibilityController(engine::Ref<engine::RectTransform> layer,
                              engine::Ref<engine::ScrollView> scrollRect,
                              engine::Ref<UI::SimpleTooltip> tooltip, float hideDuration);
  void Dispose();

  /// It goes by itself after so many seconds; 0: it stays. With `checkVisibility` it is seen only while the
  /// anchor is.
  void Show(const engine::Ref<engine::RectTransform>& anchor, bool checkVisibility,
            float visibilityDuration = 0);
  void Hide();
  TooltipState State() const { return state_; }

  static void MatchUIPosition(const engine::RectTransform& source, engine::RectTransform& target,
                              const engine::RectTransform& layer);
  /// Its middle is.
  static bool IsVisible(const engine::ScrollView& scrollRect, const engine::RectTransform& item);

 private:
  engine::Task<> Follow(engine::CancelToken token);
  void Tick();
  void Place();
  engine::Task<> ShowLater(engine::Ref<engine::RectTransform> anchor, engine::CancelToken token);
  engine::Task<> HideLater(engine::CancelToken token);
  engine::CancelToken BeginOperation(TooltipState state);

  const engine::Ref<engine::RectTransform> _layer;  // in which the hint lies, around its middle
  const engine::Ref<engine::ScrollView> _scrollRect;
  const engine::Ref<UI::SimpleTooltip> _tooltip;
  const float _hideDuration;

  engine::Ref<engine::RectTransform> _currentRoot;
  bool _checkVisibility = false, _isShowing = false, _suspendVisibilityCheck = false;
  std::optional<float> _hidingCountDown;  // seconds
  TooltipState state_ = TooltipState::Hidden;
  engine::CancelSource running_, operation_;
};

}  // namespace Ortavia::Velodash::MonthlyEvent
