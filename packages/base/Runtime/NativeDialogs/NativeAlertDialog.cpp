/*
 * Complains in the log about a blank title or message when the parameters are made, then shows
 * them in the system's alert and waits for a press. The alert counts its buttons from 0 and
 * callers count from 1, so the answer is shifted by one. Whatever is thrown on the way is logged
 * and becomes -1.
 */
#include "packages/base/Runtime/NativeDialogs/NativeAlertDialog.h"

#include <array>

#include "engine/core/Strings.h"
#include "engine/sdk/System.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::sdk::Alert;

namespace RiruzuraVozav::Base::NativeDialog {

NativeDialogParams::NativeDialogParams(std::string title, std::string message,
                                       Eandroid_IconStatus androidIconStatus, EiOS_DialogType iosDialogType,
                                       std::string button1Text, EiOS_ButtonStyle iosButton1Style,
                                       std::string button2Text, EiOS_ButtonStyle iosButton2Style,
                                       std::string button3Text, EiOS_ButtonStyle iosButton3Style)
    : Title(std::move(title)),
      Message(std::move(message)),
      AndroidIconStatus(androidIconStatus),
      IosDialogType(iosDialogType),
      Button1Text(std::move(button1Text)),
      IosButton1Style(iosButton1Style),
      Button2Text(std::move(button2Text)),
      IosButton2Style(iosButton2Style),
      Button3Text(std::move(button3Text)),
      IosButton3Style(iosButton3Style) {
  // Reads the members, as the parameters have been moved from by now. Assert only logs, so the
  // object is made all the same.
  Log::Assert(!engine::IsBlank(Title), "a dialog without a title");
  Log::Assert(!engine::IsBlank(Message), "a dialog without a message");
}

engine::Task<int> NativeAlertDialog::ShowAsync(NativeDialogParams dialogParams) {
  static constexpr std::array names{"setPositiveButton", "setNeutralButton", "setNegativeButton"};
  try {
    // The parameters were taken by value, so they live in the coroutine for as long as the alert
    // is open.
    int button = co_await engine::sdk::AlertDialogs::Current().Show(
        {.title = dialogParams.Title,
         .message = dialogParams.Message,
         .icon = dialogParams.AndroidIconStatus == Eandroid_IconStatus::Info ? Alert::Icon::Information
                                                                             : Alert::Icon::Warning,
         .buttons = {dialogParams.Button1Text, dialogParams.Button2Text, dialogParams.Button3Text}});
    // Button 0 is logged as setPositiveButton and returned as 1. A number outside 0 to 2, a
    // negative one too, makes at() throw and so ends as -1.
    Log::Print(std::string(names.at(size_t(button))) + " Button pressed");
    co_return button + 1;
  } catch (...) {
    Log::Exception(std::current_exception());
    co_return -1;
  }
}

}  // namespace RiruzuraVozav::Base::NativeDialog
