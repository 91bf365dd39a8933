// The conditions that configs may ask for before an offer starts. Their full names stand in remote configs.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/SpecialOffers/SpecialOfferEnumerations.h"
#include "Sources/game/SpecialOffers/StartConditions/SpecialOffersStartConditionBase.h"
#include "Sources/game/Store/UI/PurchaseFailedEventHandler.h"
#include "Sources/game/Values/CurrencySources.h"

namespace Sources::Ortavia::Velodash::SpecialOffers::StartConditions {

class AlwaysStartSpecialOfferCondition final : public ::Ortavia::Velodash::SpecialOffersStartConditionBase {
 public:
  bool IsConditionMet() const override { return true; }
  REFLECTED(AlwaysStartSpecialOfferCondition);
};

}  // namespace Sources::Ortavia::Velodash::SpecialOffers::StartConditions

namespace Ortavia::Velodash::SpecialOffers {

using Config = engine::Ref<SpecialOfferConfig>;
using Clock = engine::Ref<ITimeProvider>;

class MonthlyEventActiveStartCondition final : public SpecialOffersStartConditionBase {
 public:
  std::string monthlyEventId;
  void Enable() override;
  void Disable() override;
  bool IsConditionMet() const override;

 private:
  void OnCurrentEventChanged() { RaiseWhenMet(); }
  REFLECTED(MonthlyEventActiveStartCondition);
};

class NoAdsFlowStepStartCondition final : public SpecialOffersStartConditionBase {
 public:
  NoAdsFlowStep requiredStep{};
  void Enable() override;
  void Disable() override;
  bool IsConditionMet() const override;

 private:
  void OnCurrentStepChanged(NoAdsFlowStep) { RaiseWhenMet(); }
  void OnLevelCompleted(bool) { RaiseWhenMet(); }
  REFLECTED(NoAdsFlowStepStartCondition);
};

/// The player has seen the small offer often enough, and has raced enough.
class NoAdsFlowThirdStepStartCondition final : public SpecialOffersStartConditionBase {
 public:
  void Enable() override;
  void Disable() override;
  bool IsConditionMet() const override;

 private:
  void OnPopupHidden(int, ESpecialOfferPopupCloseStatus) { RaiseWhenMet(); }
  void OnLevelCompleted(bool) { RaiseWhenMet(); }
  REFLECTED(NoAdsFlowThirdStepStartCondition);
};

/// The player wanted to buy something and couldn't pay. The offer takes the place of the game's own help.
class NotEnoughCurrencyOnPurchaseSpecialOfferStartCondition final
    : public SpecialOffersStartConditionBase,
      public PurchaseFailedEventHandler::Interceptor {
 public:
  ECurrencyType currencyType{};
  std::vector<ECurrencyOutcomeSource> currencyOutcomeSources;  // what he wanted to buy

  void Init(const Config&, const Clock&) override;
  void Enable() override;
  void Disable() override;
  void Dispose() override;
  bool IsConditionMet() const override { return IsEnabled() && _isConditionsMet; }
  int Priority() const override { return 1000; }
  bool TryInterceptEvent(ECurrencyOutcomeSource source, ECurrencyType type, int cost) override;

 private:
  bool _isConditionsMet = false;  // one failure starts the offer once
  REFLECTED(NotEnoughCurrencyOnPurchaseSpecialOfferStartCondition);
};

class StartByCompletedLevelsCountSpecialOfferCondition final : public SpecialOffersStartConditionBase {
 public:
  int requiredNumberOfLevelsToGetOffer = 0;  // races and bosses
  void Init(const Config&, const Clock&) override;
  bool IsConditionMet() const override;

 private:
  void OnLevelCompleted(bool) { RaiseWhenMet(); }
  REFLECTED(StartByCompletedLevelsCountSpecialOfferCondition);
};

/// Nobody tells when the delay is over: it is asked for each time that the start screen shows.
class StartOnEndOfOtherOfferStartCondition final : public SpecialOffersStartConditionBase {
 public:
  int otherOfferID = 0;
  ESpecialOfferRepeatConditions otherOfferEndReason{};
  int64_t delayFromOtherOfferEnd = 0;  // seconds
  void Init(const Config&, const Clock& unixTimeProvider) override;
  bool IsConditionMet() const override;

 private:
  void OnSpecialOfferEnded(int offerID, ESpecialOfferEndReason);
  Clock _unixTimeProvider;
  REFLECTED(StartOnEndOfOtherOfferStartCondition);
};

/// The same for all offers of a type.
class StartOnEndOfOtherOfferTypeStartCondition final : public SpecialOffersStartConditionBase {
 public:
  ESpecialOfferType otherOfferType{};
  ESpecialOfferRepeatConditions otherOfferEndReason{};
  int64_t delayFromOtherOfferEnd = 0;                // seconds
  bool startInCaseNoOffersOfTypeWasStarted = false;  // and none has ended
  void Init(const Config&, const Clock& unixTimeProvider) override;
  bool IsConditionMet() const override;

 private:
  void OnSpecialOfferEnded(int offerID, ESpecialOfferEndReason);
  Clock _unixTimeProvider;
  REFLECTED(StartOnEndOfOtherOfferTypeStartCondition);
};

class StartWhenBattlePassSeasonIsEndedOfferStartCondition final : public SpecialOffersStartConditionBase {
 public:
  int battlePassSeasonIndex = 0;
  void Init(const Config&, const Clock&) override;
  bool IsConditionMet() const override;

 private:
  void OnSeasonEnded() { RaiseWhenMet(); }
  REFLECTED(StartWhenBattlePassSeasonIsEndedOfferStartCondition);
};

/// It is among the next cars that offers give, and the player doesn't have it.
class StartWhenCarIsAvailableOfferStartCondition final : public SpecialOffersStartConditionBase {
 public:
  int carID = 0;
  int carUnlockOrderOffset = 0;  // so many others may come before it
  void Init(const Config&, const Clock&) override;
  bool IsConditionMet() const override;

 private:
  void OnItemReceived(int, EUnlockableItemType type, EUnlockSource, EItemUnlockCurrencySource);
  REFLECTED(StartWhenCarIsAvailableOfferStartCondition);
};

/// It never tells by itself.
class TimeFromGameFirstLaunchStartCondition final : public SpecialOffersStartConditionBase {
 public:
  int64_t timeFromFirstLaunch = 0;  // seconds
  void Init(const Config&, const Clock& unixTimeProvider) override { _unixTimeProvider = unixTimeProvider; }
  bool IsConditionMet() const override;

 private:
  Clock _unixTimeProvider;
  REFLECTED(TimeFromGameFirstLaunchStartCondition);
};

}  // namespace Ortavia::Velodash::SpecialOffers
