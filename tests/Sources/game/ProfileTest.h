// The game's own catalogue, and a new player.
#pragma once

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/storage/Preferences.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"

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
  explicit ProfileTest(std::string contentFolder = {}) : Running(std::move(contentFolder)) { StartWith(""); }

  /// As at the next start of the game, with this text in the store.
  void StartWith(const std::string& saved) {
    if (!saved.empty()) {
      Preferences::SetText("PlayerProfile", saved);
      Preferences::Save();
      Restart();
    } else {
      LoadAll();
    }
  }
  void Restart() {
    frames_ = nullptr;
    logger_ = nullptr;
    End();
    Start();
    LoadAll();
  }
  static PlayerProfile& profile() { return *The::PlayerProfile(); }
  static int Money() { return profile().CurrencyAmount(); }
  static void GiveMoney(int amount) { profile().AddCurrency(amount, ECurrencyIncomeSource::DebugMenu, -1); }

  void FrameEnds() { frames_->lateUpdate(0.02f); }
  const Ref<Updates>& frames() const { return frames_; }
  const Ref<base::ILogger>& logger() const { return logger_; }

  std::string loadingLog;

 private:
  Ref<base::ILogger> logger_;
  Ref<Updates> frames_;
  void LoadAll() {
    logger_ = base::MakeAreaLogger("[Test]", "", "");
    The::SetParametersConfigsHolder(New<ParametersConfigsHolder>(logger_));
    The::SetDataBanksHolder(New<DataBanksHolder>(logger_));
    The::DataBanksHolder()->PreloadAsync().Forget();
    The::ParametersConfigsHolder()->PreloadAsync().Forget();
    WaitUntil(
        [] {
          return The::DataBanksHolder()->HasCompletedPreload() &&
                 The::ParametersConfigsHolder()->HasCompletedPreload();
        },
        "the catalogue is there");
    TakeLog();
    frames_ = New<Updates>();
    PlayerProfile::Load(logger_, frames_);
    loadingLog = TakeLog();
  }
};
