/*
 * Turns the store's view of a label's asset packs into decisions: how to go on after a stall,
 * whether a download can be skipped, and what kind of error a provider failure is. Each of these
 * public methods gets the packs from PlayAssetDeliveryHelper and walks them in order, asking
 * GetStateAsync() where needed, until one pack settles the answer. Nothing is kept between calls,
 * so each decision rests on the states at that moment. The class enters itself in the registry at
 * the CodeLoaded stage.
 */
#include "packages/bundles/Runtime/PAD/PadStallResolver.h"

#include <filesystem>

#include "engine/core/Format.h"
#include "engine/host/FrameLoop.h"
#include "engine/reflection/Type.h"
#include "packages/base/Runtime/Extensions/UniTaskExtensions.h"
#include "packages/bundles/Runtime/PAD/PlayAssetDeliveryHelper.h"

using namespace engine;
using Helper = RiruzuraVozav::Bundles::PAD::PlayAssetDeliveryHelper;
using Status = sdk::AssetPacks::Status;
using ErrorCode = sdk::AssetPacks::ErrorCode;

namespace RiruzuraVozav::Bundles::PAD {

static void Register() { DownloadStallResolverRegistry::Resolver() = New<PadStallResolver>(); }
static const bool registers = FrameLoop::On(LoadStage::CodeLoaded, &Register);

static const std::string tag = "[Bundles.PAD] ";

Task<std::optional<PadStallResolver::State>> PadStallResolver::GetStateAsync(std::string pack,
                                                                             const Silence* silence,
                                                                             CancelToken token) {
  constexpr double statusCheckTimeout = 10;
  std::string why;
  try {
    const sdk::AssetPacks::States answer = co_await Base::UniTaskExtensions::Timeout(
        Helper::GetAssetPackStatesAsync(pack), statusCheckTimeout, token);
    if (!answer.states.empty()) co_return answer.states.front();
    if (silence) why = Format(silence->nothing, pack);
  } catch (const Cancelled&) {
    // Passed on before the handlers below, so that none of them can turn a cancellation into a
    // missing state.
    throw;
  } catch (const Base::TimeoutException&) {
    if (silence) why = Format(silence->timeout, pack);
  } catch (const Error& error) {
    if (silence) why = Format(silence->failure, pack, error.Message());
  }
  // A null silence keeps the log quiet for callers to whom a missing state is an ordinary answer,
  // as in CanSkipDownloadAsync().
  if (silence) LogWarning(tag + why);
  co_return std::nullopt;
}

// An error while cancelling is logged and swallowed, so the caller's decision stands whether or
// not the session could be cancelled.
void PadStallResolver::CancelPackSafely(const State& state) {
  try {
    sdk::AssetPacks::Current().Cancel({state.pack});
    LogInfo(Format("{0}Cancelled PAD session for pack '{1}' (status={2}, error={3})", tag, state.pack,
                   NameOf(state.status), NameOf(state.error)));
  } catch (const Error& error) {
    LogWarning(tag + "Failed to cancel PAD session for pack '" + state.pack + "': " + error.Message());
  }
}

// With status Unknown the error code decides. The first four codes give Fail and leave the session
// alone, AccessDenied gives WaitAndRetry, and the rest cancel the session and give Retry. The flag
// has a say for AccessDenied only.
StallResolution PadStallResolver::ResolveUnknownStatus(const State& state, bool cancelBeforeRetry) {
  switch (state.error) {
    case ErrorCode::AppNotOwned:
    case ErrorCode::PlayStoreNotFound:
    case ErrorCode::ApiNotAvailable:
    case ErrorCode::AppUnavailable:
      LogWarning(Format("{0}Pack '{1}' status=Unknown error={2} — PAD unavailable, returning Fail", tag,
                        state.pack, NameOf(state.error)));
      return StallResolution::Fail;
    case ErrorCode::AccessDenied:
      // ResolveAsync() passes false, as it goes on waiting; TryClassifyProviderFailureAsync()
      // passes true, as the load has already failed.
      if (cancelBeforeRetry) CancelPackSafely(state);
      LogInfo(tag + "Pack '" + state.pack +
              "' status=Unknown error=AccessDenied — app likely in background, returning WaitAndRetry");
      return StallResolution::WaitAndRetry;
    default:
      CancelPackSafely(state);
      return StallResolution::Retry;
  }
}

// Progress and stall duration have no part in the decision. Packs are asked one at a time, and the
// first that isn't Completed decides: with Completed, Downloading, Failed the result is
// WaitAndRetry and the third is not looked at.
Task<StallResolution> PadStallResolver::ResolveAsync(std::string label, float, TimeSpan, CancelToken token) {
  // Matched to the fields of Silence by position: timeout, failure, nothing.
  static const Silence silence{"Status check timed out for pack '{0}'",
                               "Status check failed for pack '{0}': {1}",
                               "No state returned for pack '{0}', treating as retry"};
  const PadAddressResolutionResult found = Helper::GetAssetPacksForAddress(label);
  // Also the way out when the address could not be resolved or there is no pack data.
  if (found.DownloadAssetPackNames.empty()) co_return StallResolution::Retry;
  for (const std::string& pack : found.DownloadAssetPackNames) {
    token.ThrowIfCancelled();
    const std::optional<State> state = co_await GetStateAsync(pack, &silence, token);
    if (!state) co_return StallResolution::Retry;
    LogInfo(Format("{0}Stall resolver: pack '{1}' status={2} error={3} for label '{4}'", tag, pack,
                   NameOf(state->status), NameOf(state->error), label));
    switch (state->status) {
      case Status::Completed:
        LogInfo(tag + "Pack '" + pack + "' status=Completed — continuing to next pack");
        // Goes on with the loop around the switch, not with the next case.
        continue;
      case Status::Pending:
      case Status::Downloading:
      case Status::Transferring:
      case Status::WaitingForWifi:
        co_return StallResolution::WaitAndRetry;
      case Status::Unknown:
        co_return ResolveUnknownStatus(*state, false);
      case Status::Canceled:
        co_return StallResolution::Fail;
      case Status::Failed:
        // The failed session is cancelled before the retry; a Canceled one above ends in Fail
        // instead.
        CancelPackSafely(*state);
        [[fallthrough]];
      default:
        co_return StallResolution::Retry;
    }
  }
  LogInfo(tag + "All packs for '" + label + "' status=Completed — returning Complete");
  co_return StallResolution::Complete;
}

Task<bool> PadStallResolver::CanSkipDownloadAsync(std::string label, CancelToken token) {
  const PadAddressResolutionResult found = Helper::GetAssetPacksForAddress(label);
  // A single bundle outside the packs is enough to need the download. If there are only
  // install-time packs, the list is empty and the result is true.
  if (!found.HasPadMapping || found.HasUnmappedBundles) co_return false;
  for (const std::string& pack : found.DownloadAssetPackNames) {
    token.ThrowIfCancelled();
    std::error_code none;
    // The error code overload reports trouble as false instead of throwing, so a pack whose folder
    // can't be checked is left to the store's answer.
    if (std::filesystem::is_directory(sdk::AssetPacks::Current().PathOf(pack), none)) continue;
    const std::optional<State> state = co_await GetStateAsync(pack, nullptr, token);
    if (!state || state->status != Status::Completed) co_return false;
  }
  co_return true;
}

Task<std::optional<BundleLoadError>> PadStallResolver::TryClassifyProviderFailureAsync(
    std::exception_ptr failure, std::string label, CancelToken token) {
  static const Silence silence{"TryClassifyProviderFailure: status check timed out for pack '{0}'",
                               "TryClassifyProviderFailure: status check failed for pack '{0}': {1}",
                               "TryClassifyProviderFailure: no state for pack '{0}', returning null"};
  const std::string message = ErrorInfo(failure).message;
  // Only messages with one of these phrases are treated as pack failures; others return before the
  // store is asked.
  if (message.find("is unavailable for this application") == message.npos &&
      message.find("Failed to retrieve the state of asset pack") == message.npos)
    co_return std::nullopt;
  const PadAddressResolutionResult found = Helper::GetAssetPacksForAddress(label);
  if (found.DownloadAssetPackNames.empty()) co_return std::nullopt;

  auto recoverable = [&](BundleErrorType type) {
    return BundleLoadError::Recoverable(type, label, message, failure);
  };
  for (const std::string& pack : found.DownloadAssetPackNames) {
    token.ThrowIfCancelled();
    const std::optional<State> state = co_await GetStateAsync(pack, &silence, token);
    // Without a state there is no basis for a classification, so the failure is left unclassified,
    // even if earlier packs were Completed.
    if (!state) co_return std::nullopt;
    LogInfo(Format("{0}TryClassifyProviderFailure: pack '{1}' status={2} error={3} for label '{4}'", tag,
                   pack, NameOf(state->status), NameOf(state->error), label));
    if (state->status == Status::Completed) continue;
    // The call also acts: unless it returns Fail, it has cancelled the session, and the failure is
    // reported below as recoverable with type Unknown.
    if (state->status == Status::Unknown && ResolveUnknownStatus(*state, true) == StallResolution::Fail)
      co_return BundleLoadError::NonRecoverable(BundleErrorType::PadUnavailable, label, message, failure);
    const bool isCanceled = state->status == Status::Canceled;
    if (isCanceled || state->status == Status::Failed) CancelPackSafely(*state);
    // Unknown covers Failed as well as states still in progress, such as Pending or Downloading.
    co_return recoverable(isCanceled ? BundleErrorType::PadCancelled : BundleErrorType::Unknown);
  }
  // The provider failed although each pack is Completed, so the error counts as passing.
  LogInfo(tag + "TryClassifyProviderFailure: all packs Completed for '" + label +
          "', returning Recoverable/PadTransient");
  co_return recoverable(BundleErrorType::PadTransient);
}

}  // namespace RiruzuraVozav::Bundles::PAD
