// The way back: the key, and the screens that were open before.
#pragma once

#include <vector>

#include "Sources/Common/Update/IUpdatable.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

class UIController;

/// A window that was opened, with the parameters that it had.
struct UIWindowData {
  int InstanceID;
  const engine::TypeInfo* WindowType;
  engine::Ref<UIWindowParameters> WindowParameters;
  EUIWindowType Type;

  explicit UIWindowData(const engine::Ref<UIWindowBase>& window);
  bool IsScreen() const { return Type == EUIWindowType::Screen; }
  bool IsSame(const engine::Ref<UIWindowBase>& window) const {
    return InstanceID == window->sceneObject().InstanceId();
  }
  std::string ToText() const;  // "Popup RewardPopup 12"
};

/// Beside a screen that isn't always there: the way back passes it over then.
///   static const WindowCondition condition(&engine::TypeOf<MissionsScreenUI>, &AreMissionsUnlocked);
struct WindowCondition {
  WindowCondition(engine::TypeGetter window, bool (*isAvailable)());
  const engine::TypeGetter window;
  bool (*const isAvailable)();
  const WindowCondition* const next;
};

struct UIWindowAvailabilityHelper {
  static bool IsWindowAvailable(const engine::TypeInfo& windowType,
                                const engine::Ref<UIWindowParameters>& parameters);
};

class UIBackButtonHandler final : public engine::Object, public ::IUpdatable {
 public:
  /// The controller must live as long.
  explicit UIBackButtonHandler(UIController& uiController);
  void Dispose();

  void OnTopActiveWindowIsChanged(const engine::Ref<UIWindowBase>& window);
  void OnWindowHidden(const engine::Ref<UIWindowBase>& window);
  void GoToPreviousScreen();
  void ClearOpenedWindowsData() { openedWindowsDataStack.clear(); }

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 private:
  /// Takes records off until one is a screen that can be shown, and shows that.
  void Unwind();
  bool RemoveLast(const engine::Ref<UIWindowBase>& window);

  UIController& uiController;
  std::vector<UIWindowData> openedWindowsDataStack;  // the top at the end
  engine::Ref<UIWindowBase> activeWindow;
};

}  // namespace Ortavia::Velodash
