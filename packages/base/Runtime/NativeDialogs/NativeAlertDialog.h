// The system's own alert, for moments when the game's windows may not be there.
#pragma once

#include <string>

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base::NativeDialog {

enum class Eandroid_IconStatus : int { Info = 0, Alert = 1 };
enum class EiOS_DialogType : int { AlertDefault = 0, ActionSheet = 1 };
enum class EiOS_ButtonStyle : int { Default = 0, Cancel = 1, Destructive = 2 };

struct NativeDialogParams {
  std::string Title, Message;
  Eandroid_IconStatus AndroidIconStatus;
  EiOS_DialogType IosDialogType;
  std::string Button1Text;
  EiOS_ButtonStyle IosButton1Style;
  std::string Button2Text;  // empty: no such button
  EiOS_ButtonStyle IosButton2Style;
  std::string Button3Text;
  EiOS_ButtonStyle IosButton3Style;

  /// Complains about a blank title or message.
  NativeDialogParams(std::string title, std::string message, Eandroid_IconStatus androidIconStatus,
                     EiOS_DialogType iosDialogType = EiOS_DialogType::AlertDefault,
                     std::string button1Text = "OK",
                     EiOS_ButtonStyle iosButton1Style = EiOS_ButtonStyle::Default,
                     std::string button2Text = {},
                     EiOS_ButtonStyle iosButton2Style = EiOS_ButtonStyle::Default,
                     std::string button3Text = {},
                     EiOS_ButtonStyle iosButton3Style = EiOS_ButtonStyle::Default);
};

class NativeAlertDialog final : public engine::Object {
 public:
  /// The button that was pressed, 1 to 3. -1 when the dialog couldn't be shown: then wait before trying
  /// again.
  engine::Task<int> ShowAsync(NativeDialogParams dialogParams);
};

}  // namespace RiruzuraVozav::Base::NativeDialog
