/*
 * Turns game events into quest progress. The CreateTracker method of each parameters class makes
 * the matching tracker, and its Start subscribes to the events that matter. Handlers filter them
 * and pass what counts to AddProgress, which checks the car, raises the quest's progress and stops
 * the tracker once the quest is completed. Trackers of races share a base that notes the kind of
 * level at the start and judges it at the end; the one for distance also samples the car's
 * position on updates.
 */
#include "Sources/game/DailyQuests/QuestTrackers.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Race/Race.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "engine/scene/Transform.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash {

// Falls back to Sport when the bank has no car with the selected ID.
static ECarType GetCarTypeOfCurrentCar() {
  const Ref<Car> car = The::CarBank()->GetItemT(The::PlayerProfile()->SelectedCarID());
  return car ? car->data.carType : ECarType::Sport;
}
// The car is checked when progress is added, not when the action began, so for driven distance the
// car selected at the end of the race decides. The sum is kept between 0 and the goal: 4 of 5 plus
// 3 gives 5, not 7. Stop is virtual, so a tracker's own cleanup runs here too.
void QuestTrackerBase::AddProgress(float value) {
  if (parameters_->isCarTypeRequired && GetCarTypeOfCurrentCar() != parameters_->requiredCarType) return;
  quest_->SetProgress(std::clamp(quest_->progress + value, 0.f, quest_->targetProgress));
  if (quest_->IsCompleted()) Stop();
}

static bool IsPlayer(const Ref<CarActor>& car) { return car == The::PlayerCar(); }

// A tracker for each kind of quest.
namespace {

/// Counts races. Of which kind one is must be asked at its start: a mission is let go before its end.
class RaceQuestTracker : public QuestTrackerBase {
 public:
  using QuestTrackerBase::QuestTrackerBase;
  void Start() override {
    listens_.To<&RaceQuestTracker::OnRaceStarted>(The::RaceEvents()->RaceStarted, this);
    listens_.To<&RaceQuestTracker::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
    // The call is virtual, so a derived tracker sets up its own state for the running race as
    // well.
    OnRaceStarted();  // a list may be drawn in the middle of one
  }

 protected:
  // Keeping the config in a member lets Counts still use it when the level is completed. Each
  // start overwrites it, so a mission's config doesn't linger into the next race.
  virtual void OnRaceStarted() { specialLevelConfig_ = The::LevelChanger()->SelectedSpecialLevelConfig(); }
  // Asked once per completed level; true adds exactly 1.
  virtual bool Counts(bool isSuccessfully) const = 0;
  bool IsSpecialLevel() const { return bool(specialLevelConfig_); }
  Ref<SpecialLevelConfig> specialLevelConfig_;  // unset in a race

 private:
  void OnLevelCompleted(bool isSuccessfully) {
    if (Counts(isSuccessfully)) AddProgress(1);
  }
};

// Goes by the player's place and ignores the success flag. Race::Current() is tested first because
// the place can't be read without a race.
class WinRaceQuestTracker final : public RaceQuestTracker {
  using RaceQuestTracker::RaceQuestTracker;
  bool Counts(bool) const override {
    return !IsSpecialLevel() && Race::Current() && Race::Current()->PlayerCarPlaceInRace() == 1;
  }
};

class FinishRaceQuestTracker final : public RaceQuestTracker {
  using RaceQuestTracker::RaceQuestTracker;
  // A lost race counts too, as the result is ignored.
  bool Counts(bool) const override { return !IsSpecialLevel(); }
};

class SurviveRaceQuestTracker final : public RaceQuestTracker {
 public:
  using RaceQuestTracker::RaceQuestTracker;
  void Start() override {
    // The base must run too, or neither the start nor the end of a race would be heard.
    RaceQuestTracker::Start();
    listens_.To<&SurviveRaceQuestTracker::OnCarRespawned>(The::RaceEvents()->CarRespawned, this);
  }

 private:
  // Clears the mark of the last race, so one respawn spoils only the race it happened in.
  void OnRaceStarted() override {
    RaceQuestTracker::OnRaceStarted();
    isQuestFailed_ = false;
  }
  // Or-ing keeps the mark: after the player's respawn sets it, a rival's respawn leaves it true,
  // where a plain assignment would clear it.
  void OnCarRespawned(const Ref<CarActor>& car) { isQuestFailed_ |= IsPlayer(car); }
  bool Counts(bool isSuccessfully) const override {
    return isSuccessfully && !IsSpecialLevel() && !isQuestFailed_;
  }
  bool isQuestFailed_ = false;
};

class BeatBossQuestTracker final : public RaceQuestTracker {
  using RaceQuestTracker::RaceQuestTracker;
  // Replaces the base version without calling it, so specialLevelConfig_ stays unset in this
  // tracker and Counts must not rely on IsSpecialLevel.
  void OnRaceStarted() override { isBossLevel_ = BossFightHelper::IsBossLevel(); }
  bool Counts(bool isSuccessfully) const override { return isSuccessfully && isBossLevel_; }
  bool isBossLevel_ = false;
};

class CompleteSpecQuestTracker final : public RaceQuestTracker {
 public:
  // The game mode is copied out here because the base keeps the parameters private and only by
  // their base type.
  CompleteSpecQuestTracker(const Ref<ActiveQuestData>& quest,
                           const Ref<const DailyQuestCompleteSpecParameters>& parameters)
      : RaceQuestTracker(quest, parameters), specialLevel_(parameters->specialLevel) {}

 private:
  bool Counts(bool isSuccessfully) const override {
    // IsSpecialLevel has to come before the game mode is read, since the config is unset in a
    // race.
    return isSuccessfully && IsSpecialLevel() && specialLevelConfig_->gameMode == specialLevel_;
  }
  const EGameModeType specialLevel_;
};

/// The way of a race counts at its end. Missions raise no LevelStarting, so their way doesn't.
class DriveMPHQuestTracker final : public QuestTrackerBase, public ::IUpdatable {
 public:
  DriveMPHQuestTracker(const Ref<ActiveQuestData>& quest,
                       const Ref<const DailyQuestDriveMPHParameters>& parameters)
      : QuestTrackerBase(quest, parameters), milesCoefficient_(parameters->milesCoefficient) {}

  void Start() override {
    using Tracker = DriveMPHQuestTracker;
    listens_.To<&Tracker::BeginRace>(The::LevelEvents()->LevelStarting, this);
    listens_.To<&Tracker::EndRace>(The::LevelEvents()->LevelCompleted, this);
    listens_.To<&Tracker::OnCarCrashed>(The::RaceEvents()->CarCrashed, this);
    listens_.To<&Tracker::OnCarRespawned>(The::RaceEvents()->CarRespawned, this);
    // Late in the frame, when the update layer before it has had its turn.
    AddToUpdate(EUpdateLayer::LateUpdate, this);
  }
  // Also reached from AddProgress when the goal is met. Without this override a finished quest
  // would stay in the update layer.
  void Stop() override {
    RemoveFromUpdate(EUpdateLayer::LateUpdate, this);
    QuestTrackerBase::Stop();
  }

  bool CanBeRemovedFromUpdate() override { return false; }
  // Adds the straight line between two sampled positions, scaled: 4 units with a coefficient of
  // 0.5 add 2. The position is stored even while the player is respawning, so the skipped stretch
  // isn't added later.
  void UpdateObject(float) override {
    if (!isRaceInProgress_) return;
    const engine::Vec3 position = The::PlayerCar()->transform().Position();
    if (!isPlayerRespawning_)
      collectedDistance_ += glm::distance(position, lastPlayerPosition_) * milesCoefficient_;
    lastPlayerPosition_ = position;
  }

 private:
  // Only this raises the flag, so a race already running when the tracker starts adds nothing. The
  // start position is taken here, or the first update would add the jump from wherever the car was
  // last sampled.
  void BeginRace(const StartingLevelInfo&) {
    isRaceInProgress_ = true;
    isPlayerRespawning_ = false;  // the last race may have ended with a crash
    collectedDistance_ = 0;
    lastPlayerPosition_ = The::PlayerCar()->transform().Position();
  }
  // Distance is left out from the crash until the respawn; a rival's crash changes nothing.
  void OnCarCrashed(const Ref<CarActor>& car, const CarCrashData&) { isPlayerRespawning_ |= IsPlayer(car); }
  /// The way to where it stands now was not driven.
  void OnCarRespawned(const Ref<CarActor>& car) {
    if (!IsPlayer(car)) return;
    isPlayerRespawning_ = false;
    lastPlayerPosition_ = car->transform().Position();
  }
  void EndRace(bool) {
    // Clearing the flag while reading it means that a completed level with no LevelStarting before
    // it can't add the last distance again.
    if (std::exchange(isRaceInProgress_, false)) AddProgress(collectedDistance_);
  }

  const float milesCoefficient_;
  bool isRaceInProgress_ = false, isPlayerRespawning_ = false;
  engine::Vec3 lastPlayerPosition_{0};
  // Already multiplied by the coefficient, so it goes to AddProgress as it is.
  float collectedDistance_ = 0;
};

class UpgradeDetailQuestTracker final : public QuestTrackerBase {
 public:
  using QuestTrackerBase::QuestTrackerBase;
  void Start() override {
    listens_.To<&UpgradeDetailQuestTracker::OnApplied>(The::ItemEvents()->CarDetailApplied, this);
  }

 private:
  // Each applied detail is worth 1, whatever the two numbers say.
  void OnApplied(int, int) { AddProgress(1); }
};

class UseBoosterQuestTracker final : public QuestTrackerBase {
 public:
  UseBoosterQuestTracker(const Ref<ActiveQuestData>& quest,
                         const Ref<const DailyQuestUseBoosterParameters>& parameters)
      : QuestTrackerBase(quest, parameters), boosterType_(parameters->booster) {}
  void Start() override {
    listens_.To<&UseBoosterQuestTracker::OnSpent>(The::ItemEvents()->BoosterChargesSpent, this);
  }

 private:
  // Counts events rather than charges: the two numbers are ignored, so one event adds 1 for the
  // right booster and nothing for another.
  void OnSpent(EBoosterType type, int, int) {
    if (type == boosterType_) AddProgress(1);
  }
  const EBoosterType boosterType_;
};

class WatchRewardQuestTracker final : public QuestTrackerBase {
 public:
  WatchRewardQuestTracker(const Ref<ActiveQuestData>& quest,
                          const Ref<const DailyQuestWatchRewardParameters>& parameters)
      : QuestTrackerBase(quest, parameters), placements_(parameters->placements) {}
  void Start() override {
    listens_.To<&WatchRewardQuestTracker::OnWatched>(The::AdEvents()->RewardedAdOfferWatched, this);
  }

 private:
  void OnWatched(EAdPlacementType placement) {
    // With an empty list of placements no ad counts.
    if (std::ranges::find(placements_, placement) != placements_.end()) AddProgress(1);
  }
  const std::vector<EAdPlacementType> placements_;
};

class BuyOfferQuestTracker final : public QuestTrackerBase {
 public:
  using QuestTrackerBase::QuestTrackerBase;
  void Start() override {
    listens_.To<&BuyOfferQuestTracker::OnPurchased>(The::StoreEvents()->StoreProductPurchased, this);
  }

 private:
  // Any product counts, as the purchase itself isn't looked at.
  void OnPurchased(const engine::sdk::SoldProduct&) { AddProgress(1); }
};

}  // namespace

using Tracker = DailyQuestParametersBase::Tracker;
using Quest = DailyQuestParametersBase::Quest;

// As in the methods below, the tracker comes back idle and counts nothing until its Start is
// called. It gets these parameters by reference, and AddProgress reads the car condition from
// them.
Tracker DailyQuestWinRaceParameters::CreateTracker(const Quest& quest) const {
  return New<WinRaceQuestTracker>(quest, this);
}
Tracker DailyQuestFinishRaceParameters::CreateTracker(const Quest& quest) const {
  return New<FinishRaceQuestTracker>(quest, this);
}
Tracker DailyQuestSurviveRaceParameters::CreateTracker(const Quest& quest) const {
  return New<SurviveRaceQuestTracker>(quest, this);
}
Tracker DailyQuestBeatBossParameters::CreateTracker(const Quest& quest) const {
  return New<BeatBossQuestTracker>(quest, this);
}
Tracker DailyQuestDriveMPHParameters::CreateTracker(const Quest& quest) const {
  return New<DriveMPHQuestTracker>(quest, this);
}
Tracker DailyQuestUpgradeDetailParameters::CreateTracker(const Quest& quest) const {
  return New<UpgradeDetailQuestTracker>(quest, this);
}
// Passing this with its own type lets the constructor read the field that only this kind of quest
// has.
Tracker DailyQuestCompleteSpecParameters::CreateTracker(const Quest& quest) const {
  return New<CompleteSpecQuestTracker>(quest, this);
}
Tracker DailyQuestUseBoosterParameters::CreateTracker(const Quest& quest) const {
  return New<UseBoosterQuestTracker>(quest, this);
}
Tracker DailyQuestWatchRewardParameters::CreateTracker(const Quest& quest) const {
  return New<WatchRewardQuestTracker>(quest, this);
}
Tracker DailyQuestBuyOfferParameters::CreateTracker(const Quest& quest) const {
  return New<BuyOfferQuestTracker>(quest, this);
}

}  // namespace Ortavia::Velodash
