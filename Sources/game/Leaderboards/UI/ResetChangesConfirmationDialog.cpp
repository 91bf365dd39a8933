/*
 * Leaves the answer in the opener's parameters: Confirm sets it before closing, while Cancel
 * closes and leaves it false.
 */
#include "Sources/game/Leaderboards/UI/ResetChangesConfirmationDialog.h"

namespace Ortavia::Velodash {

REFLECT(ResetChangesConfirmationDialog) {
  BASE(UITweenedPopupWindowBase);
  METHOD(Confirm);
  METHOD(Cancel);
}

void ResetChangesConfirmationDialog::Confirm() {
  engine::As<Parameters>(WindowParameters())->isConfirmed = true;
  Close();
}

}  // namespace Ortavia::Velodash
