// The game's own catalogue, and a new player.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/storage/Preferences.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"

namespace Ortavia::Velodash {
class PlayerProfile;
}

using namespace engine;
using namespace Ortavia::Velodash;
using Kind = EUnlockableItemType;
namespace base = RiruzuraVozav::Base;

struct Updates : Object, base::IUpdateSender {
  Event<float> update, fixedUpdate, lateUpdate;
  Event<float>& OnUpdate() override { return update; }
  Event<float>& OnFixedUpdate() override { return fixedUpdate; }
  Event<float>& OnLateUpdate() override { return lateUpdate; }
};

/// The game's own catalogue, and a new player.
class ProfileTest : public Running {
 protected:
  explicit ProfileTest(std::string contentFolder = {}, bool picture = false)
      : Running(std::move(contentFolder), {}, picture) {
    StartWith("");
  }

  /// As at the next start of the game, with this text in the store.
  void StartWith(const std::string& saved);
  void Restart();
  static PlayerProfile& profile();
  static int Money();
  static void GiveMoney(int amount);

  void FrameEnds() { frames_->lateUpdate(0.02f); }
  const Ref<Updates>& frames() const { return frames_; }
  const Ref<base::ILogger>& logger() const { return logger_; }

  std::string loadingLog;

 private:
  Ref<base::ILogger> logger_;
  Ref<Updates> frames_;
  void LoadAll();
};
