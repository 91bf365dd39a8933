// Brings one level onto the screen.
#pragma once

#include <functional>
#include <vector>

#include "Sources/game/Level/LevelLightingSwitcher.h"
#include "engine/core/Callback.h"
#include "engine/core/Static.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class LevelConfig;
enum class EIntersitialAdDisplayPoint : int;

/// For one level only. The game's time stands still for everything on the Gameplay layer until the end, which
/// always comes: a part that can't be loaded is named in the log and tried again, then a damaged track is
/// replaced by another level's, and bots stay away.
class LevelTransitionProcess final : public engine::Object {
 public:
  using Operation = std::function<engine::Task<>()>;

  LevelTransitionProcess(engine::Ref<RiruzuraVozav::Base::ILogger> logger, bool isInitialStartup,
                         bool showInterstitial, std::vector<Operation> additionalOperations = {});
  void Start(engine::Action<> completionCallback);

 private:
  engine::Task<> Run();
  engine::Task<> LoadTrack();
  engine::Task<> LoadBots();
  /// False when it failed twice.
  engine::Task<bool> RunStep(std::string name, Operation operation);
  void SetupLevel();
  /// Waits until the level can be seen at once.
  engine::Task<> ShowLevel();
  void OnCompleted();
  /// Only one of the points counts, as GlobalGameParameters have it.
  void TryShowInterstitialAd(EIntersitialAdDisplayPoint point) const;
  void Log(const std::string& text) const;

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const bool _isInitialStartup, _showInterstitial;
  const std::vector<Operation> _additionalOperations;
  engine::Action<> _completionCallback;
  int stepsCompleted_ = 0, stepCount_ = 0;
  inline static engine::Static<engine::Ref<LevelLightingSwitcher>> levelLightingSwitcher_;
};

}  // namespace Ortavia::Velodash
