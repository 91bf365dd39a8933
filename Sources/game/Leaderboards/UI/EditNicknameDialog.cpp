/*
 * Lets the player type a name and hands the outcome to whoever opened the window. Each change of
 * the text hides the save button and starts a wait; once it runs out, Validate compares the text
 * with the current name and the rules, and shows the tooltip, the button or neither. Finish only
 * keeps the text and closes; the answer goes out from OnWindowHidden.
 */
#include "Sources/game/Leaderboards/UI/EditNicknameDialog.h"

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/InputField.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(EditNicknameDialog) {
  BASE(UITweenedPopupWindowBase);
  FIELD(inputField);
  FIELD(saveButton);
  FIELD(tooltip);
  FIELD(validatingIndicator);
  FIELD(validationDebounceMs);
  METHOD(OnSaveClicked);
  METHOD(Cancel);
}

using Dialog = EditNicknameDialog;

Dialog::NicknameFault Dialog::Check(const std::string& nickname, int minLength, int maxLength) {
  // Odd limits are mended first: 0 and 0 become 1 and 1, 5 and 3 become 5 and 5. The length is
  // counted in bytes, so a letter outside ASCII counts more than once in UTF-8.
  const int least = std::max(minLength, 1), most = std::max(maxLength, least);
  if (nickname.empty()) return NicknameFault::Empty;
  if (int(nickname.size()) < least || int(nickname.size()) > most) return NicknameFault::Length;
  const bool isLatin =
      std::ranges::all_of(nickname, [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); });
  return isLatin ? NicknameFault::None : NicknameFault::NonLatin;
}

void Dialog::InitInternal() {
  UITweenedPopupWindowBase::InitInternal();
  inputField->ValueChanged.Subscribe<&Dialog::OnTyped>(this);
}
void Dialog::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UITweenedPopupWindowBase::ApplyWindowParameters(parameters);
  parameters_ = As<Parameters>(parameters);
  saved_.reset();
  inputField->characterLimit = parameters_->MaxLength;
  // Set without notice, so OnTyped doesn't start a wait; Validate follows at once instead.
  inputField->SetWithoutNotify(parameters_->CurrentNickname);
  Validate();
}

void Dialog::OnWindowShown() {
  UITweenedPopupWindowBase::OnWindowShown();
  inputField->Focus();
}

void Dialog::OnTyped(const std::string&) {
  saveButton->sceneObject().SetActive(false);
  validatingIndicator->SetActive(true);
  ValidateLater(validation_.Renew()).Forget();
}
Task<> Dialog::ValidateLater(CancelToken token) {
  // Dividing by 1000.0 keeps the fraction: 300 gives 0.3 seconds, where whole numbers would give
  // 0.
  co_await Delay(validationDebounceMs / 1000.0, TimeFlow::Unscaled, token);
  Validate();
}
void Dialog::Validate() {
  const std::string& nickname = inputField->Value();
  const bool isValid = Check(nickname, parameters_->MinLength, parameters_->MaxLength) == NicknameFault::None;
  // An unchanged name shows neither tooltip nor button, whatever Check says of it.
  const bool isChanged = nickname != parameters_->CurrentNickname;
  validatingIndicator->SetActive(false);
  tooltip->SetActive(isChanged && !isValid);  // the first name is the game's own, and has digits
  saveButton->sceneObject().SetActive(isChanged && isValid);
}

void Dialog::Finish(bool isSaved) {
  // A second click while the window goes must not change the answer already given.
  if (IsHidingOrHidden()) return;
  if (isSaved) saved_ = inputField->Value();
  Close();
}
void Dialog::OnWindowHidden() {
  validation_.Cancel();
  // parameters_ and saved_ are still read after the base call, so the dialog must outlive it and
  // the callback.
  const Ref<Dialog> keep(this);
  UITweenedPopupWindowBase::OnWindowHidden();
  parameters_->OnCompleted(saved_.has_value(), saved_.value_or(parameters_->CurrentNickname));
}

}  // namespace Ortavia::Velodash
