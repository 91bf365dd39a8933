// How the profile is read, kept and replaced.
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"

using engine::Preferences;
using engine::Ref;
using engine::Time;

namespace Ortavia::Velodash {

// Also the stem of the other keys: a suffix gives a separate save, and "_Copy" or "_Unreadable" is
// added after that.
constexpr std::string_view PlayerPrefsKey = "PlayerProfile";
// Of saves that don't know it.
constexpr std::string_view LegacyFirstLaunchAppVersionSentinel = "3.13.0";

/// Asks the server when the game was first started, again at each change of level until it answers, or
/// another profile has taken the place of this one.
class FirstGameLaunchTimeInitializer final : public engine::Object {
 public:
  explicit FirstGameLaunchTimeInitializer(Ref<PlayerProfile> playerProfile, int64_t& timeOfGameFirstLaunch)
      : playerProfile(playerProfile), timeOfGameFirstLaunch(timeOfGameFirstLaunch) {}

  void TryInitializeGameLaunchTime() {
    // A level change while a request is still running doesn't send a second one. The answer opens
    // the way again.
    if (std::exchange(isInProcessOfTimeFetch, true)) return;
    UnixTimeProvider::Instance()->GetUnixTimeFromServer(
        engine::Bind<&FirstGameLaunchTimeInitializer::OnAnswer>(engine::Keep(this)));
  }

 private:
  void OnAnswer(bool successful) {
    isInProcessOfTimeFetch = false;
    auto& nextTry = The::LevelEvents()->LevelTransitionStarted;
    // Held until the end of the method: timeOfGameFirstLaunch refers into the profile and may be
    // written only while that lives.
    const Ref<PlayerProfile> profile = playerProfile.Lock();
    if (!profile) {
      nextTry.Unsubscribe<&FirstGameLaunchTimeInitializer::TryInitializeGameLaunchTime>(this);
    } else if (successful) {
      int64_t now = UnixTimeProvider::Instance()->UnixTime(),
              elapsed = int64_t(Time::Real()) - localTimeAtTheGameStart;
      // Takes off the time spent waiting for the answer. Made at local time 5 and answered at 65
      // with a server time of 1000, it stores 940. When the difference is 0, negative or not below
      // the server time, the server time itself is used.
      timeOfGameFirstLaunch = elapsed > 0 && elapsed < now ? now - elapsed : now;
      nextTry.Unsubscribe<&FirstGameLaunchTimeInitializer::TryInitializeGameLaunchTime>(this);
    } else if (!std::exchange(isSubscribedToGameEvents, true)) {
      // Nobody else holds it until the server has answered.
      nextTry.Subscribe<&FirstGameLaunchTimeInitializer::TryInitializeGameLaunchTime>(engine::Keep(this));
    }
  }

  const engine::Weak<PlayerProfile> playerProfile;
  int64_t& timeOfGameFirstLaunch;  // a part of it
  const int64_t localTimeAtTheGameStart = int64_t(Time::Real());
  bool isSubscribedToGameEvents = false, isInProcessOfTimeFetch = false;
};

std::string PlayerProfile::ToJson() const { return engine::json::WriteFields(*this); }
Ref<PlayerProfile> PlayerProfile::FromJson(std::string_view text) {
  Ref<PlayerProfile> profile = engine::New<PlayerProfile>();
  engine::json::ReadFieldsInto(*profile, text);
  // Patch() may need what the fields couldn't take in, so the whole text stays until the patches
  // are done.
  profile->_readFrom = text;
  return profile;
}

/// Each text is kept twice: one may be damaged.
static std::string CopyOf(const std::string& key) { return key + "_Copy"; }

void PlayerProfile::Load(Ref<ILogger> logger, Ref<IUpdateSender> updateSender,
                         const std::string& specialSaveSuffix) {
  if (IsLoaded()) return;
  const std::string usual(PlayerPrefsKey), key = usual + specialSaveSuffix;
  // With a suffix that has no save of its own, the usual save is read, but the profile is kept
  // under the suffixed key from then on. So the first start with "_X" begins from "PlayerProfile"
  // and writes "PlayerProfile_X", leaving the usual one as it was.
  const bool hasOwn = Preferences::Has(key) || Preferences::Has(CopyOf(key));
  const std::string& stored = hasOwn ? key : usual;
  Ref<PlayerProfile> profile;
  for (const std::string& from : {stored, CopyOf(stored)}) {
    // Empty once the first text could be read, so the copy is consulted only when that was missing
    // or damaged.
    const std::string text = profile ? "" : Preferences::Text(from);
    try {
      // If FromJson() throws, nothing is assigned, and the loop goes on to the copy.
      if (!text.empty()) profile = FromJson(text);
    } catch (const std::exception&) {
      logger->Exception(std::current_exception(), "PlayerProfile load exception");
      Preferences::SetText(from + "_Unreadable", text);  // the next save would overwrite it
      Preferences::Save();
    }
  }
  Put(profile ? profile : engine::New<PlayerProfile>());
  Current()->EnsureAllDataInitialized(std::move(logger), std::move(updateSender), key);
}

void PlayerProfile::Set(Ref<PlayerProfile> playerProfile, Ref<ILogger> logger,
                        Ref<IUpdateSender> updateSender, const std::string& specialSaveSuffix) {
  if (!playerProfile) return;
  // The old profile must stop listening before the new one starts, or both would write their text
  // at the next save.
  if (IsLoaded()) Current()->Dispose();
  Put(playerProfile);
  playerProfile->EnsureAllDataInitialized(std::move(logger), std::move(updateSender),
                                          std::string(PlayerPrefsKey) + specialSaveSuffix);
  playerProfile->ValidateSaveData();
  // Only after the mending, so that what is stored is already valid.
  playerProfile->SaveNow();
}

/// The server may know more stages of cars, and more rivals, than the game's own configs. So ValidateSaveData
/// cuts what is too much only when its configs are there.
static void SetMaxTiers(CarUpgradeGameData& upgrades) {
  const Ref<CarBank> bank = The::CarBank();
  if (!bank) return;
  for (const Ref<Car>& car : bank->ItemsT()) {
    for (CarUpgradeState& state : upgrades.CarUpgradeStates()) {
      // Tiers count from 0: a car with 4 tiers has 3 as its highest.
      if (state.CarId() == car->ID()) state.SetMaxTier(car->TierCount() - 1);
    }
  }
}

void PlayerProfile::EnsureAllDataInitialized(Ref<ILogger> logger, Ref<IUpdateSender> updateSender,
                                             const std::string& playerPrefsKey) {
  // Without this a second run, as when the current profile is passed to Set() again, would leave
  // each handler subscribed twice.
  listens_.Clear();
  _logger = std::move(logger);
  _updateSender = std::move(updateSender);
  _playerPrefsKey = playerPrefsKey;
  _isDisposed = false;
  if (_updateSender) listens_.To<&PlayerProfile::HandleOnUpdate>(_updateSender->OnLateUpdate(), this);
  listens_.To<&PlayerProfile::OnSaving>(Preferences::Saving(), this);

  if (savedDataVersion == CurrentVersion) {
    _logger->Print(
        engine::Format("Save Data Version: {0} is actual. Patching is not required", CurrentVersion));
  } else {
    Patch();
  }
  // Only now, as Patch() is the one that reads it. The text can be large and isn't kept for the
  // session.
  _readFrom.clear();
  TryInitializePlayerAccount();
  unlockableItemsUnlockPriorityOverridesData.ValidateOnLoad();
  listens_.To<&PlayerProfile::OnBoosterChargesAmountChanged>(The::ItemEvents()->BoostersChargesAmountChanged,
                                                             this);
  SetMaxTiers(carUpgradeData);
  ValidateUnlockableItemsData();
  ValidatePlayerAccountData();
  if (timeOfGameFirstLaunch == 0) {
    firstLaunchAppVersion = engine::Device::Profile().version;
    // Nothing here holds the initializer after this line; the request does so until its answer
    // comes.
    engine::New<FirstGameLaunchTimeInitializer>(this, timeOfGameFirstLaunch)->TryInitializeGameLaunchTime();
  } else if (firstLaunchAppVersion.empty()) {
    firstLaunchAppVersion = LegacyFirstLaunchAppVersionSentinel;
  }
}

void PlayerProfile::Save() {
  if (_isDisposed) return;
  _needSave = true;
  if (!_updateSender) Write();  // no update follows
}
bool PlayerProfile::SaveNow() { return !_isDisposed && Write(); }
void PlayerProfile::HandleOnUpdate(float) {
  if (_needSave) Write();
}
// Sets the mark even if nothing has changed, because OnSaving() writes no text without it. That
// lets SaveNow() store a profile just put in place. If OnSaving() isn't reached, the mark stays
// and the next late update tries again.
bool PlayerProfile::Write() {
  _needSave = true;
  return Preferences::Save();
}
/// Whoever saves something of his own saves what was paid or won for it, too.
void PlayerProfile::OnSaving() {
  // Other saves of the preferences pass through here too; with no change in the profile they cost
  // no JSON.
  if (!std::exchange(_needSave, false)) return;
  const std::string text = ToJson();
  Preferences::SetText(_playerPrefsKey, text);
  Preferences::SetText(CopyOf(_playerPrefsKey), text);
}

void PlayerProfile::Dispose() {
  // Together these two also drop a change that was marked but not yet written: nothing calls
  // OnSaving() any more, and Save() and SaveNow() refuse.
  _isDisposed = true;
  listens_.Clear();
}

}  // namespace Ortavia::Velodash
