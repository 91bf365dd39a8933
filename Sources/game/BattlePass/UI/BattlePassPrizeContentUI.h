// What a prize of the battle pass looks like, inside whatever cell it stands in.
#pragma once

#include <map>

#include "Sources/game/Parameters/BattlePassParameters.h"
#include "engine/core/Static.h"
#include "engine/tasks/Task.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class BattlePassSeason;

/// The prize's settings name its template.
class BattlePassPrizeContentUIBase : public engine::Component {
 public:
  virtual void SetPrizeData(const BattlePassPrizeSettings&) {}
  /// It is the player's now.
  virtual void Unlock() {}
  REFLECTED(BattlePassPrizeContentUIBase);
};

/// Money, gems or tickets.
class BattlePassPrizeCurrencyContentUI : public BattlePassPrizeContentUIBase {
 public:
  engine::Ref<engine::Text> amountTextField;
  void SetPrizeData(const BattlePassPrizeSettings& prize) override;
  REFLECTED(BattlePassPrizeCurrencyContentUI);
};

class BattlePassPrizeBoosterContentUI final : public BattlePassPrizeCurrencyContentUI {
 public:
  EBoosterType boosterType{};
  void SetPrizeData(const BattlePassPrizeSettings& prize) override;
  void Unlock() override;
  REFLECTED(BattlePassPrizeBoosterContentUI);
};

/// A car, wheels, a paint or a neon.
class BattlePassPrizeCustomizationContentUI final : public BattlePassPrizeContentUIBase {
 public:
  engine::Ref<engine::Image> prizeIcon;
  void SetPrizeData(const BattlePassPrizeSettings& prize) override;
  void Unlock() override;
  REFLECTED(BattlePassPrizeCustomizationContentUI);
};

/// The templates for all prizes of a season, loaded while nobody waits for them.
class BattlePassPreloadedPrizeContentUI final : public engine::Object {
 public:
  static engine::Ref<BattlePassPreloadedPrizeContentUI> EnsureInstanceCreated();
  /// Lets go of them. The next season begins anew.
  static void Dispose() { *instance_ = nullptr; }

  /// Ends when all that can be loaded is there.
  engine::Task<> TryPreloadPrizeContentUIs(const BattlePassSeason& season);
  /// Unset for one that couldn't be loaded, which is logged.
  engine::Ref<BattlePassPrizeContentUIBase> GetBattlePassPrizeContentUI(
      const BattlePassPrizeSettings& prize) const;

 private:
  engine::Task<> Load(std::vector<std::string> addresses);

  inline static engine::Static<engine::Ref<BattlePassPreloadedPrizeContentUI>> instance_;
  std::map<std::string, engine::Ref<BattlePassPrizeContentUIBase>> loaded_;  // by address
  std::optional<engine::Task<>> loading_;
};

}  // namespace Ortavia::Velodash
