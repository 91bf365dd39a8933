// A surface that shows an ad while its scene is drawn.
#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "engine/sdk/DisplayAds.h"

namespace Ortavia::Velodash {

struct AdRevenue;

/// Without an ad it tries again after 1, 2, ... and at most 10 seconds of game time.
class GoogleInGameAd3DComponent final : public engine::Component {
 public:
  std::string adPlacementName;  // in content/Settings/DisplayAds.json
  engine::Ref<engine::Material> material;
  std::vector<engine::Ref<engine::SceneObject>> _objectsToEnable;   // while there is an ad
  std::vector<engine::Ref<engine::SceneObject>> _objectsToDisable;  // while there is none

  void LoadAndShowAd();
  void HideAd();

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void ShowViews(bool withAd);
  void Load();
  engine::Task<> LoadAdDelayed(engine::CancelToken token);
  void HandleAdLoaded(const engine::Ref<engine::sdk::DisplayAd>& ad);
  void HandleAdFailedToLoad(const std::string& error);
  void HandleAdClicked();
  void HandleAdImpression();
  void HandleAdPaid(double dollars);
  void DestroyInGameAd();
  AdRevenue Revenue() const;

  std::optional<engine::sdk::AdPlacement> _placement;
  engine::Ref<engine::sdk::DisplayAd> _inGameAd;
  engine::CancelSource _delayedAdLoadCancellationTokenSource;
  float _delay = 1;  // seconds
  bool _canShow = false;
  REFLECTED(GoogleInGameAd3DComponent);
};

}  // namespace Ortavia::Velodash
