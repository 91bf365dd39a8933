/*
 * Tells of a failed bundle process and lets the player retry or give up. ApplyWindowParameters
 * takes the process and fills the title from its labels and the message from its error; the
 * buttons then act on the same parameters.
 */
#include "Sources/game/Bundles/UI/DownloadErrorPopup.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "packages/bundles/Runtime/IBundlesService.h"

using namespace RiruzuraVozav::Bundles;
using engine::Ref;
using Ortavia::Localization::LocalizedText;

namespace Ortavia::Velodash {

REFLECT(DownloadErrorPopup) {
  BASE(UIPopupWindowBase);
  FIELD(titleLabel);
  FIELD(errorMessageLabel);
  FIELD(retryButton);
  FIELD(cancelButton);
}

void DownloadErrorPopup::InitInternal() {
  UIPopupWindowBase::InitInternal();
  LeaveBy<&DownloadErrorPopup::OnRetryButtonClicked>(retryButton, this);
  LeaveBy<&DownloadErrorPopup::OnCancelButtonClicked>(cancelButton, this);
}

/// In words that help; the error's own are for developers, and for a language without texts.
static LocalizedText MessageOf(const BundleLoadError& error) {
  // The fallback text is never empty, even if the error brings no message.
  const std::string message = error.Message.empty() ? "Unknown error" : error.Message;
  switch (error.ErrorType) {
    case BundleErrorType::InsufficientStorage:
      return {"content_no_space", message};
    case BundleErrorType::Timeout:
    case BundleErrorType::ConnectionLost:
    case BundleErrorType::DnsFailure:
    case BundleErrorType::Stalled:
      return {"content_no_connection", message};
    default:
      return {"download_error_text", message};
  }
}

void DownloadErrorPopup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  // Null and parameters of another type both end up unset here; the labels then keep their former
  // texts.
  parameters_ = engine::As<Parameters>(parameters);
  if (!parameters_) {
    engine::LogError("'DownloadErrorPopup' parameters can't be null");
    return;
  }
  const IBundlesProcess& process = *parameters_->BundlesProcess;
  // Only the first label is named, even if the process has several.
  const std::string label = process.Labels().empty() ? "Unknown" : process.Labels().front();
  titleLabel->SetValue(LocalizedText("download_error_title", "Asset {0} download failed").Formatted({label}));
  errorMessageLabel->SetValue(MessageOf(process.Error()));
}

void DownloadErrorPopup::OnRetryButtonClicked() {
  // Hidden before the retry, so that a new failure can show the popup again. The parameters stay
  // set and can still be read.
  Hide();
  // A given Retry replaces the default below, so the content isn't requested twice.
  if (parameters_->Retry) return parameters_->Retry();
  // A process that has failed stays so.
  The::BundlesService()->CreateProcess(parameters_->BundlesProcess->Labels())->LoadAsync().Forget();
}
void DownloadErrorPopup::OnCancelButtonClicked() {
  Hide();
  parameters_->BundlesProcess->Cancel();
}

}  // namespace Ortavia::Velodash
