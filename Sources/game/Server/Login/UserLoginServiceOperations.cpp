// What the rest of the game does at the game server once the player is logged in.
#include "Sources/NetClient/ServerError.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "engine/json/General.h"
#include "engine/tasks/Wait.h"

using engine::New;
using engine::Ref;
using engine::Task;
using namespace VQ::Remote;

namespace Ortavia::Velodash {

using Result = OperationResult<>;
using Service = UserLoginService;

// Shared by Change, through ResultOf, and GetLadderData, so a missing reply reads the same from
// both.
constexpr const char* NoAnswer = "no answer";

/// Stricter than what logs in.
static Result ResultOf(const Ref<RemoteModel>& reply) {
  // A null reply becomes Unanswered. Any other counts as a success only when its Error equals
  // ServerError::OK exactly, and the Error is handed on in both cases.
  return reply ? Result{reply->Error == ServerError::OK, reply->Error} : Result::Unanswered(NoAnswer);
}

// Turns the callback of SendMessageToMeta into something to wait for. The lambda holds its own
// copy of the completion, and Set on that copy is what lets the co_await below go on.
Task<Ref<RemoteModel>> Service::Ask(RemoteEventName event, Ref<IRemoteData> data) {
  // Nothing is sent without a login: the caller gets null, which ResultOf turns into an unanswered
  // result.
  if (!HasCompletedLogin()) co_return nullptr;
  engine::Completion<Ref<RemoteModel>> answered;
  SendMessageToMeta(event, data, {this, [answered](const Ref<RemoteModel>& reply) { answered.Set(reply); }});
  co_return co_await answered;
}
// The common path of the profile changes, the ladder score and the claimed rewards: Ask sends and
// waits, ResultOf judges the reply.
Task<Result> Service::Change(RemoteEventName event, Ref<IRemoteData> data) {
  co_return ResultOf(co_await Ask(event, data));
}

// No coroutine of its own: the model is built at once, and the caller waits on the task of Change.
Task<Result> Service::ChangeName(std::string name) {
  return Change(RemoteEventName::profile_change_name, New<SimpleStringModel>(name));
}
Task<Result> Service::ChangeAvatar(std::string avatar, std::string frame) {
  auto data = New<ChangeAvatarModel>();
  data->Avatar = avatar;
  data->Frame = frame;
  return Change(RemoteEventName::profile_change_avatar, data);
}
Task<Result> Service::ChangeCar(CarInfo car) {
  auto data = New<ChangeCarModel>();
  // The car travels in its serialized form, not as a CarInfo.
  data->Car = car.Serialize();
  return Change(RemoteEventName::profile_change_car, data);
}
Task<Result> Service::ChangeProgress(float cars, float wheels, float paints, float lights) {
  auto data = New<ChangeProgressModel>();
  data->ProgressCars = cars;
  data->ProgressWheels = wheels;
  data->ProgressPaints = paints;
  data->ProgressLights = lights;
  return Change(RemoteEventName::profile_change_progress, data);
}
Task<Result> Service::SendLadderScore(int score, std::string key) {
  auto data = New<SimpleIntModel>(score);
  data->Key = key;
  return Change(RemoteEventName::ladder_score, data);
}

// A cancelled wait comes back as an unanswered result that carries the message of the
// cancellation, so the caller need not catch Cancelled. Other exceptions still pass through.
Task<Result> Service::MarkRewardsAsClaimed(std::string season, engine::CancelToken token) {
  try {
    co_return co_await engine::Cancellable(
        Change(RemoteEventName::live_event_collect, New<SimpleStringModel>(season)), token);
  } catch (const engine::Cancelled& cancelled) {
    co_return Result::Unanswered(cancelled.Message());
  }
}

Task<BaseDotNetJsonRequest::SendResult> Service::SendTextToServerStorage(
    std::vector<UploadRawDataRequest::Data> texts, std::string archiveName, std::string fileSuffix) {
  BaseDotNetJsonRequest::SendResult failure;
  try {
    // Has to come before _client is used below. It throws inside the try, so that a missing login
    // is reported in the same way as a failed upload.
    if (!HasCompletedLogin()) throw engine::StateError("not connected yet to request");
    const UploadBlobRequestModel model{projectId_, _client->AuthorizationCallbackModel()->UserId, fileSuffix};
    // Awaited here rather than returned as a task, since only then does a failure of the sending
    // reach the catch below.
    co_return co_await New<UploadRawDataRequest>(_logger, _serverConfig->uploadRawDataRequestData.Url, model,
                                                 texts, archiveName)
        ->SendAsync();
  } catch (const std::exception&) {
    // Keeps the exception with its own type, so the caller can throw it again or look into it.
    failure.Exception = std::current_exception();
  }
  co_return failure;
}

Task<OperationResult<LadderModel>> Service::GetLadderData() {
  const Ref<RemoteModel> reply = co_await Ask(RemoteEventName::ladder_get, New<SimpleIntModel>(0));
  // No reply is Unanswered, while a reply of another type or without a ladder is Failed below, so
  // callers can tell the two apart.
  if (!reply) co_return OperationResult<LadderModel>{Result::Unanswered(NoAnswer)};
  const auto page = engine::As<LadderPageCallback>(reply);
  if (!page || !page->ladder) {
    _logger->MessageFiltered([] { return "Failed to handle ladder response."; },
                             ILogger::EEnableMode::AnyDebug);
    co_return OperationResult<LadderModel>{Result::Failed("Invalid response model")};
  }
  OperationResult<LadderModel> result{ResultOf(reply)};
  const LadderPageCallback::Data& ladder = *page->ladder;
  // An error reply that still brings a ladder fills Data too: id, start and end are kept, but the
  // list of profiles is empty. Who reads Data must therefore look at Success as well.
  result.Data.emplace(ladder.ladderId, ladder.startLadder, ladder.endLadder,
                      result.Success ? ladder.profiles : std::vector<PlayerInfoModel>());
  _logger->MessageFiltered([&] { return "Ladder data received: " + engine::json::Write(*result.Data); },
                           ILogger::EEnableMode::AnyDebug);
  co_return result;
}

}  // namespace Ortavia::Velodash
