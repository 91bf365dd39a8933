// Mends a profile that points at what the catalogues no longer have.
#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Nicknames/NicknamesBank.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "engine/core/Strings.h"

using engine::Ref;

namespace Ortavia::Velodash {

// Load() runs only the item and account checks by itself; Set() runs all of these. Each check
// passes over a catalogue that isn't there.
void PlayerProfile::ValidateSaveData() {
  ValidateUnlockableItemsData();
  ValidateCarUpgradesData();
  ValidatePlayerAccountData();
  const auto rules = ParametersOf<RewardsAndProgressionGameParameters>();
  // The last boss index: 5 bosses give 4, and none, or no rules at all, give -1. The cast comes
  // before the subtraction because size() is unsigned and 0 - 1 would wrap round.
  bossData->ValidateOnLoad(rules ? int(rules->data.Bosses.size()) - 1 : -1);
}

/// Without the log of a look-up: that an item is gone is no fault here.
template <class Bank>
static void Select(UnlockedItemData& owned, const Ref<Bank>& bank, int fallbackId) {
  // Without a catalogue nothing can be called gone, so the selection stays.
  if (!bank) return;
  const auto& items = bank->ItemsT();
  if (std::ranges::none_of(items, [&](const auto& item) { return item->ID() == owned.SelectedId(); })) {
    owned.TrySelect(fallbackId);
  }
}

void PlayerProfile::ValidateUnlockableItemsData() {
  Select(carDatas, The::CarBank(), 1);
  Select(carTireDatas, The::CarTiresBank(), 1);
  Select(carSkinDatas, The::CarSkinsBank(), 1);
  Select(carNeonDatas, The::CarNeonsBank(), 1);
  if (Ref<PlayerAccountBank> bank = The::PlayerAccountBank()) {
    Select(profileAvatarData, bank->avatars, 0);
    Select(profileFrameData, bank->frames, 1);
    // The account has its own avatar and frame ids. They are copied after the mending, so they
    // follow a fallback as well.
    playerAccount->avatarId.SetValue(profileAvatarData.SelectedId());
    playerAccount->avatarFrameId.SetValue(profileFrameData.SelectedId());
  }
}

void PlayerProfile::ValidateCarUpgradesData() {
  Ref<CarBank> bank = The::CarBank();
  if (!bank) return;
  for (CarUpgradeState& state : carUpgradeData.CarUpgradeStates()) {
    auto car =
        std::ranges::find(bank->ItemsT(), state.CarId(), [](const Ref<Car>& item) { return item->ID(); });
    // A car that isn't in the bank keeps its state. One without tiers is passed over too, as its
    // top tier would be -1.
    if (car == bank->ItemsT().end() || (*car)->TierCount() == 0) continue;
    int top = (*car)->TierCount() - 1;
    state.SetMaxTier(top);
    const CarTier& tier = *(*car)->GetTier(state.CarTier());
    for (ESpec spec : {ESpec::Handling, ESpec::TopSpeed, ESpec::Acceleration}) {
      // Never below 0, even for a tier without stages, since std::clamp needs a lower bound that
      // isn't above the upper one.
      int last = std::max(int(tier.Stages(spec).size()) - 1, 0);
      // A saved tier above the top counts as fully upgraded. With 3 tiers the top is 2, so a saved
      // tier 4 gets the last stage of each spec. Otherwise the level is only cut: with 5 stages 7
      // becomes 4, and -1 becomes 0.
      state.SetLevel(spec, state.CarTierUnclamped() > top ? last : std::clamp(state.Level(spec), 0, last));
    }
  }
}

void PlayerProfile::ValidatePlayerAccountData() {
  Ref<NicknamesBank> bank = The::NicknamesBank();
  if (bank && engine::IsBlank(playerAccount->nickname.Value())) {
    playerAccount->nickname.SetValue(bank->GenerateNickname(NicknameGender::Any));
  }
  if (engine::IsBlank(playerAccount->country.Value())) playerAccount->country.SetValue("unknown");
}

void PlayerProfile::TryInitializePlayerAccount() {
  Ref<PlayerAccountBank> bank = The::PlayerAccountBank();
  if (!bank) return;
  auto receiveFree = [](UnlockedItemData& owned, const auto& items) {
    for (const auto& item : items) {
      // Done at every load, before the check for initialized, so an item that becomes free later
      // reaches existing players too.
      if (item->UnlockSource() == EUnlockSource::UnlockedFromStart) owned.UnlockAndReceive(item->ID());
    }
  };
  receiveFree(profileAvatarData, bank->avatars->ItemsT());
  receiveFree(profileFrameData, bank->frames->ItemsT());
  if (playerAccount->initialized) return;
  for (const auto& avatar : bank->avatars->ItemsT()) profileAvatarData.SetNew(avatar->ID());
  for (const auto& frame : bank->frames->ItemsT()) profileFrameData.SetNew(frame->ID());
  // Stored with the profile, so that the loops above mark all avatars and frames as new just once
  // for each player.
  playerAccount->initialized = true;
  Save();
}

}  // namespace Ortavia::Velodash
