// The player gives himself a name.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace engine {
class InputField;
}

namespace Ortavia::Velodash {

/// Only Latin letters: those stand in the fonts of all who see them.
class EditNicknameDialog : public UITweenedPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    std::string CurrentNickname;
    int MinLength = 2, MaxLength = 15;
    /// True and the new name, or false and the old one.
    engine::Action<bool, const std::string&> OnCompleted;
  };
  enum class NicknameFault { None, Empty, Length, NonLatin };

  engine::Ref<engine::InputField> inputField;
  engine::Ref<UI::AnimatedButton> saveButton;            // seen when there is something to save
  engine::Ref<engine::SceneObject> tooltip;              // says what a name is made of
  engine::Ref<engine::SceneObject> validatingIndicator;  // while the player types
  int validationDebounceMs = 300;

  static NicknameFault Check(const std::string& nickname, int minLength, int maxLength);
  void OnSaveClicked() { Finish(true); }
  void Cancel() { Finish(false); }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  void OnTyped(const std::string& text);
  engine::Task<> ValidateLater(engine::CancelToken token);
  void Validate();
  void Finish(bool isSaved);

  engine::Ref<Parameters> parameters_;
  engine::CancelSource validation_;
  std::optional<std::string> saved_;  // what is typed while the dialog goes doesn't count
  REFLECTED(EditNicknameDialog);
};

}  // namespace Ortavia::Velodash
