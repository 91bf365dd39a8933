// Over the road of the zombie levels.
#pragma once

#include "Sources/game/Screens/GameplayScreen/ModeScreenUI.h"

namespace engine {
class Animator;
}

namespace Ortavia::Velodash {

class ZombieCounter;

class ZombieModeGameScreenUI : public ModeScreenUI {
 public:
  /// The level keeps it and counts.
  class Model : public UIWindowParameters {
   public:
    engine::Event<> KilledZombiesCountChanged;
    bool ZombiesBloodEnabled = false;  // each hit is seen

    explicit Model(int numberOfZombiesRequiredToKill)
        : numberOfZombiesRequiredToKill(numberOfZombiesRequiredToKill) {}
    int KilledZombiesCount() const { return killedZombiesCount_; }
    int LeftZombiesToKillCount() const {
      return std::max(0, numberOfZombiesRequiredToKill - killedZombiesCount_);
    }
    void SetKilledZombiesCount(int count) {
      killedZombiesCount_ = count;
      KilledZombiesCountChanged();
    }

   private:
    const int numberOfZombiesRequiredToKill;
    int killedZombiesCount_ = 0;
  };

  engine::Ref<ZombieCounter> zombiesHitCounter;
  engine::Ref<engine::Animator> hitZombieAnimation;  // its state "Hit"

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  /// Inside a physics step, which asks for no memory: they are shown in the frame that follows.
  void OnKilledZombiesCountChanged() { newCounts_.push_back(model->LeftZombiesToKillCount()); }
  engine::Ref<Model> model;
  std::vector<int> newCounts_;
  REFLECTED(ZombieModeGameScreenUI);
};

}  // namespace Ortavia::Velodash
