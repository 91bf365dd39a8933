/*
 * Lays down which fields of the requests and answers are read and written as JSON, and under which
 * keys. Requests take ID and DataType from IRemoteData, and answers to requests take their common
 * fields from RemoteModel. RemoteModel::Read picks the class of an answer by its DataType. Saves
 * travel as compressed text in both directions: PlayerSaveModel packs them and GetSaveDataJson
 * unpacks them.
 */
#include "Sources/NetClient/AuthorizationModels.h"
#include "Sources/NetClient/ReplyModels.h"
#include "Sources/NetClient/RequestModels.h"
#include "Sources/NetClient/ServerTime.h"
#include "Sources/NetClient/UploadBlobModels.h"
#include "engine/json/General.h"
#include "engine/storage/Base64.h"
#include "engine/storage/Gzip.h"

namespace json = engine::json;

namespace VQ::Remote {

// 16 << 20 is 16,777,216. It is handed to Decompress as a limit, because a short packed text can
// unfold into a very long one.
constexpr size_t longestSave = 16 << 20;  // bytes, unpacked

// ---- Requests ----

REFLECT(IRemoteData) {
  FIELD(ID);
  FIELD(DataType);
}
// InJson gives the key where it differs from the field's name, and not only in its spelling:
// AdditionalData goes out as "attribution". A field without it uses its own name, so renaming such
// a field changes what is sent.
REFLECT(LoginModel) {
  BASE(IRemoteData);
  FIELD(ProjectId).InJson("project_id");
  FIELD(SessionId).InJson("session_id");
  FIELD(Platform).InJson("platform");
  FIELD(Language).InJson("language");
  FIELD(CountryCode).InJson("cc");
  FIELD(ClientVersionLong).InJson("clientVersionLong");
  FIELD(ClientVersionString).InJson("clientVersionString");
  FIELD(GpuVendor).InJson("gpu_vendor");
  FIELD(GpuName).InJson("gpu_name");
  FIELD(GpuGflops).InJson("gpu_gflops");
  FIELD(DeviceModel).InJson("device_model");
  FIELD(IsCheater).InJson("is_cheater");
  FIELD(FirebasePushToken).InJson("firebase_push_token");
  FIELD(CurrencyCode).InJson("currency_code");
  FIELD(ConfigCode).InJson("config_code");
  FIELD(ForcedAbTest).InJson("forced_ab_test");
  FIELD(ForcedAbGroup).InJson("forced_ab_group");
  FIELD(ForcedBanishAbTest).InJson("forced_banish_ab_testing");
  FIELD(IsLiveOpsClient).InJson("is_live_ops");
  FIELD(AdditionalData).InJson("attribution");
  // A secret, which is why the client doesn't log this model as it stands.
  FIELD(AuthorizationToken).InJson("token");
}
REFLECT(SimpleStringModel) {
  BASE(IRemoteData);
  FIELD(Data);
}
REFLECT(SimpleIntModel) {
  BASE(IRemoteData);
  FIELD(Data);
  FIELD(Key);
}
REFLECT(ChangeAvatarModel) {
  BASE(IRemoteData);
  FIELD(Avatar);
  FIELD(Frame);
}
REFLECT(ChangeCarModel) {
  BASE(IRemoteData);
  FIELD(Car);
}
REFLECT(ChangeProgressModel) {
  BASE(IRemoteData);
  FIELD(ProgressCars);
  FIELD(ProgressWheels);
  FIELD(ProgressPaints);
  FIELD(ProgressLights);
}
REFLECT(PlayerSaveModel) {
  BASE(IRemoteData);
  FIELD(Save);
}
// Compressed bytes aren't valid text, so Base64 turns them into characters that a JSON string can
// hold. GetSaveDataJson undoes the same two steps in reverse, so a change here needs one there.
PlayerSaveModel::PlayerSaveModel(std::string_view json)
    : Save(engine::Base64::Encode(engine::Gzip::Compress(json))) {}

// ---- Answers ----

REFLECT(PlayerInfoModel) {
  FIELD(Id);
  FIELD(Name);
  FIELD(Avatar);
  FIELD(Frame);
  FIELD(Country);
  FIELD(Car);
  FIELD(Record);
  FIELD(RecordTop);
  FIELD(Achiv1Count);
  FIELD(Achiv2Count);
  FIELD(Achiv3Count);
  FIELD(AchivMCount);
  FIELD(AchivJCount);
  FIELD(ProgressCars);
  FIELD(ProgressWheels);
  FIELD(ProgressPaints);
  FIELD(ProgressLights);
}
REFLECT(CompletedEventModel) {
  FIELD(Id);
  FIELD(PlayerId);
  FIELD(WeekDay);
  FIELD(Year);
  FIELD(Status);
  FIELD(Record);
  FIELD(Place);
  FIELD(MessageCount);
}
// The server's "login" and "player" messages are both read into this.
REFLECT(PlayerProfileModel) {
  FIELD(PlayerId);
  FIELD(AccountId);
  FIELD(Profile);
  FIELD(CompletedEvents);
}

REFLECT(RemoteModel) {
  FIELD(DataType);
  FIELD(ID);
  FIELD(Error);
  FIELD(Body);
}
// Manifest isn't listed, because RemoteModel::Read fills it by hand.
REFLECT(AuthorizationCallbackModel) {
  BASE(RemoteModel);
  FIELD(ErrorMessage);
  FIELD(UserId);
}
REFLECT(PlayerCallbackModel) {
  BASE(RemoteModel);
  FIELD(player);
}
REFLECT(LadderPageCallback::Data) {
  FIELD(ladderId);
  FIELD(startLadder);
  FIELD(endLadder);
  FIELD(profiles);
}
REFLECT(LadderPageCallback) {
  BASE(RemoteModel);
  FIELD(ladder);
}

// Parses the text once, looks at DataType, then reads the same value into the class it names. Text
// that can't be parsed throws, and AsyncDeserialize logs it and goes on with the next item.
engine::Ref<RemoteModel> RemoteModel::Read(const std::string& text) {
  const json::Value value = json::Parse(text);
  const json::Value& name = value["DataType"];
  // A DataType that isn't text matches no class, so such an answer ends up as a plain RemoteModel.
  auto is = [&](std::string_view type) { return name.IsText() && name.AsText() == type; };
  auto read = [&](auto model) -> engine::Ref<RemoteModel> {
    json::ReadValueInto(engine::PlaceOf(*model), value, {});
    return model;
  };
  if (is("AuthorizationCallbackModel")) {
    auto model = engine::New<AuthorizationCallbackModel>();
    // Kept as the JSON value it came as, without a model of its own. The login is refused if it is
    // null.
    model->Manifest = value["Manifest"];
    return read(model);
  }
  if (is("PlayerCallbackModel")) return read(engine::New<PlayerCallbackModel>());
  if (is("LadderPageCallback")) return read(engine::New<LadderPageCallback>());
  // An unknown type isn't an error here: the common fields are still read, and whoever asked
  // decides. The login, for one, reports it as an unexpected RemoteModel.
  return read(engine::New<RemoteModel>());
}

std::optional<std::string> PlayerCallbackModel::GetSaveDataJson() const {
  // No save at all gives an unset result, which callers can tell from an empty text.
  if (!player) return {};
  return engine::Gzip::Decompress(engine::Base64::Decode(*player), longestSave);
}

REFLECT(UploadBlobResponseModel) { FIELD(Url); }

// ---- Authorization ----

REFLECT(AuthCredentialModel) {
  FIELD(Type);
  FIELD(Value);
}
REFLECT(AuthRequestModel) {
  FIELD(Credential);
  // The request calls it "App", while the answers below use "AppId" for the field of the same
  // name.
  FIELD(AppId).InJson("App");
  FIELD(Version);
  FIELD(Revision);
  FIELD(Platform);
}
REFLECT(AuthorizationData) {
  FIELD(Token);
  // Must stay in seconds, because IsTokenExpired compares it with the server's time in seconds.
  FIELD(ExpiredAt);
  FIELD(ServerId);
  FIELD(AppId);
}
REFLECT(VersionMetadata) {
  FIELD(VersionStatus);
  FIELD(CountryCode);
  FIELD(MetaHost);
  FIELD(Environment);
  FIELD(CDN);
  FIELD(AuthHost);
  FIELD(PlatformHost);
  FIELD(LoggerHost);
  FIELD(LocalizationCDN);
  FIELD(ClearAll);
  FIELD(AppId);
}
// Holds the two models above as nested objects, each under its own key.
REFLECT(CombinedAuthorizationData) {
  FIELD(Authorization);
  FIELD(VersionMetadata);
}

// The last second still counts as valid: with ExpiredAt at 1000 the token is good at 1000 and
// expired at 1001. Data that was never filled in has 0 and so counts as expired.
bool AuthorizationData::IsTokenExpired() const { return ExpiredAt < ServerTime::GetPlainUnixTimeSec(); }

}  // namespace VQ::Remote
