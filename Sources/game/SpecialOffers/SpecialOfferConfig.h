// One special offer, as content or the server describes it.
#pragma once

#include "Sources/game/Conditions/Condition.h"
#include "Sources/game/Conditions/ReactiveCondition.h"
#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/SpecialOffers/IOfferDisplayableInOfferScreenSlot.h"
#include "Sources/game/SpecialOffers/SpecialOfferTimeConfigs.h"
#include "Sources/game/SpecialOffers/StartConditions/SpecialOffersStartConditionBase.h"
#include "packages/base/Runtime/Serialization/JsonList.h"

namespace Ortavia::Velodash {

/// Its start conditions have a state while the game runs: each offer that is made for it calls their Init().
class SpecialOfferConfig final : public engine::Asset {
 public:
  template <class T>
  using List = RiruzuraVozav::Base::JsonList<T>;

  struct SerializableData {
    ESpecialOfferType type{};
    bool isEnabled = true;
    bool isHiddenAlwaysAvailable = false;  // it can be bought while it doesn't run, too
    engine::Ref<ISpecialOfferShowDurationConfig> showDurationConfig =
        engine::New<ConstantSpecialOfferShowDurationConfig>();
    bool showAtStartup = false;
    int showAtStartupPriority = 0;  // higher ones first, as all priorities here
    EProductName productStoreName{};
    engine::Ref<ISpecialOfferRepeatDelayConfig> repeatDelayConfig =
        engine::New<ConstantSpecialOfferRepeatDelayConfig>();
    EOfferButtonScreenSlotTypes offerButtonScreenSlots{};
    int buttonDisplayPriority = 0;
    engine::AssetRef<engine::SceneObject> buttonAssetReference;
    bool showInStore = false;
    ESpecialOfferStoreItemSlot storeItemSlot{};
    int storeItemDisplayPriority = 0;
    engine::AssetRef<engine::SceneObject> storeItemAssetReference;
    List<SpecialOfferStartConditionsGroup>
        startConditionsGroups;                      // each is watched once those before it hold
    List<ReactiveConditionWrapper> stopConditions;  // any of them ends a run
    List<ConditionWrapper> availabilityConditions;  // all must hold, also during a run
    List<SpecialOfferRewardItem> rewards;

    void AfterRead();
    bool Uses(std::string_view) const { return isEnabled; }

   private:
    int Former() const { return 0; }  // members that older games read
    REFLECTED(SerializableData);
  };
  SerializableData data;

  int ID() const { return m_ID; }
  bool IsNoAds() const;

  /// Of the run that follows so many without a purchase.
  int64_t GetShowDurationInSeconds(int skipsCount) const {
    return data.showDurationConfig->GetShowDurationInSeconds(skipsCount);
  }
  /// Whether it may ever run again.
  bool CheckForReactivationAvailability(int skipsCount, bool wasBought) const {
    return data.repeatDelayConfig->CheckForReactivationAvailability(skipsCount, wasBought);
  }
  /// In Unix seconds, as all times that are no durations.
  std::optional<int64_t> TryGetReactivationTime(int64_t lastSetEndTime, bool wasBought, int skipsCount) const;
  bool IsCanBeShownAgain(int64_t unixTime, int64_t lastSetEndTime, bool wasBought, int skipsCount) const;
  bool CheckOfferAvailabilityConditions() const;

  void Patch(const SerializableData& record) { data = record; }

 private:
  int m_ID = 0;
  REFLECTED(SpecialOfferConfig);
};

}  // namespace Ortavia::Velodash
