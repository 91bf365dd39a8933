// What avatars and their frames have in common.
#pragma once

#include "Sources/game/Conditions/ReactiveCondition.h"
#include "Sources/game/Data/ItemBank.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

/// What a JSON text may change of one.
struct ProfileItemJson {
  int id = 0;
  EUnlockSource unlockSource = EUnlockSource::Progress;
  LocalizedText localizedName = LocalizedText("Avatar");
  ReactiveConditionWrapper unlockCondition;
  REFLECTED(ProfileItemJson);
};

class ProfileItem : public engine::Object, public IDataBankItem {
 public:
  int id = 0;
  EUnlockSource unlockSource{};
  LocalizedText localizedName;
  LocalizedText unlockTooltip = LocalizedText("Unlock Condition");  // for one that is locked
  ReactiveConditionWrapper unlockCondition;
  engine::Event<const ProfileItem&> OnUnlockConditionMet;

  int ID() const override { return id; }
  EUnlockSource UnlockSource() const override { return unlockSource; }
  LocalizedText LocalizedName() const override { return localizedName; }
  ProfileItemJson ToSerializableData() const { return {id, unlockSource, localizedName, unlockCondition}; }
  void Patch(const ProfileItemJson& json);

  /// After the configs are in place. Nothing without a condition.
  void InitializeCondition();
  void Dispose();

 protected:
  explicit ProfileItem(const char* name) : localizedName(name) {}

 private:
  void OnConditionIsMet() { OnUnlockConditionMet(*this); }
  engine::Subscriptions listens_;
  REFLECTED(ProfileItem);
};

}  // namespace Ortavia::Velodash
