// Asks before changes are lost.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class ResetChangesConfirmationDialog : public UITweenedPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    bool isConfirmed = false;  // known once it is gone
  };
  void Confirm();
  void Cancel() { Close(); }
  REFLECTED(ResetChangesConfirmationDialog);
};

}  // namespace Ortavia::Velodash
