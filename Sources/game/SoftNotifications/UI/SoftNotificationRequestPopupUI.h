// May the game send notifications? Asked by the game itself, before the system asks.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class SoftNotificationRequestPopupUIBase : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> AllowAction, SkipAction;
    std::string TriggerName;
  };
  engine::Ref<UI::AnimatedButton> _allowButton, _skipButton;
  /// The moment at which it came.
  std::string TriggerName() const;

 protected:
  void InitInternal() override;

 private:
  void OnAllowClicked() { Answer(&Parameters::AllowAction); }
  void OnSkipClicked() { Answer(&Parameters::SkipAction); }
  void Answer(engine::Action<> Parameters::* action);
  REFLECTED(SoftNotificationRequestPopupUIBase);
};

/// Over the start screen, after a good moment.
class SoftNotificationRequestStartScreenPopupUI final : public SoftNotificationRequestPopupUIBase {
  REFLECTED(SoftNotificationRequestStartScreenPopupUI);
};
/// While the game starts for the first time.
class SoftNotificationsRequestPopupUI final : public SoftNotificationRequestPopupUIBase {
 protected:
  void OnUpdate() override;  // nobody else hears the back key yet
  REFLECTED(SoftNotificationsRequestPopupUI);
};

}  // namespace Ortavia::Velodash
