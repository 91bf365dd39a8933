// Covers the game while something runs.
#pragma once

#include "Sources/game/UI/Windows/Base/UIBackButtonHandler.h"
#include "engine/core/Static.h"
#include "engine/scene/RectTransform.h"
#include "engine/tasks/Task.h"
#include "engine/ui/Pointer.h"

namespace Ortavia::Velodash {

/// Covers the game while something runs, and stays loaded.
class LevelTransitionWindowUI : public UIAnimatedWindowBase {
 public:
  using Operation = std::function<engine::Task<>()>;
  struct Parameters : UIWindowParameters {
    Operation AsyncOperation;
  };
  static engine::Task<> LoadLevelTransitionWindow();
  static const engine::Ref<LevelTransitionWindowUI>& Current() { return *current_; }

  bool UnloadWindowWhenHidden() const override { return false; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::None;
  }
  using UIAnimatedWindowBase::Hide;
  void Hide() override;

  /// Takes the touches from the first moment on: what is behind could start something else still.
  engine::Ref<engine::SceneObject> touches;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  /// Starts the operation. The window hides when it has ended, also by a failure, which is logged. One that
  /// came meanwhile runs before that.
  void OnWindowShown() override;

 private:
  engine::Task<> Run();
  Operation _asyncOperation;  // that hasn't begun
  bool isRunning_ = false;
  inline static engine::Static<engine::Ref<LevelTransitionWindowUI>> current_;
  REFLECTED(LevelTransitionWindowUI);
};

}  // namespace Ortavia::Velodash
