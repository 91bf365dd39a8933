// After a race: the wheel that the boxes of the road are spins of.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/ThursdayJackpotLotsConfig.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
}  // namespace Ortavia::UI
namespace Ortavia::Velodash {
class PlayerCurrencyIndicator;
class RewardedButton;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventThursdayJackpot;
class ThursdayJackpotWheelLights;

/// A child of the wheel. Its upper end lies at the rim.
class UILiveOpsThursdayJackpotSector : public engine::Component {
 public:
  engine::Ref<engine::Text> currencyAmountText;
  int lotId = 0;
  REFLECTED(UILiveOpsThursdayJackpotSector);
};

/// What is won goes into a bank, which an ad pays out; without one it is lost when the screen closes. The
/// first payout brings one more spin, the second closes the screen.
class UILiveOpsScreenThursdayJackpot : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<LiveOpsEventThursdayJackpot> Event;  // with spins
  };
  /// How the wheel comes to rest.
  struct Landing {
    float overshoot = 0;                      // in sectors, before it comes back
    engine::Ref<engine::SceneObject> effect;  // may be unset
    Sound::SoundItemID sound;
    REFLECTED(Landing);
  };

  engine::Ref<PlayerCurrencyIndicator> coins;
  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator;
  engine::Ref<engine::Text> bankAmountText, spinsLeftText;
  Localization::LocalizedText oneFreeSpinLeftText, manyFreeSpinsLeftText;
  engine::Ref<UI::AnimatedButton> spinButton;
  engine::Ref<RewardedButton> getBankButton;
  engine::Ref<engine::Transform> wheelTransform;
  engine::Ref<ThursdayJackpotWheelLights> wheelLights;
  std::vector<engine::Ref<UILiveOpsThursdayJackpotSector>> sectors;
  std::vector<Landing> landings;  // by EThursdayJackpotRotationType
  Sound::SoundItemID startSpinSound, spinClickSound, prizeCollectedSound;

  float minTimeBetweenTicks = 0.05f;             // seconds
  float idleSwingAngle = 5, idleSwingSpeed = 1;  // degrees to either side; radians a second
  int revolutions = 4;                           // whole turns of a spin
  float startVelocity = 20, maxSpinVelocity = 720, endVelocity = 100;  // degrees a second
  engine::Vec2 constantMaxVelocityRange{0.2f, 0.8f};  // the share of the way that is turned at top speed
  float moneyBackMoveDuration = 1;                    // seconds back from an overshoot

  void SpinWheel();

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnUpdate() override;
  void OnLateUpdate() override { PlayTickSound(); }

 private:
  void UpdateUI();
  const ThursdayJackpotLotsConfig& LotConfig() const;
  /// Throws when the wheel has none.
  const UILiveOpsThursdayJackpotSector& SectorOf(const ThursdayJackpotLotItem& lot) const;
  engine::Task<> Spin(ThursdayJackpotLotItem lot, float targetAngle, Landing landing);
  engine::Task<> RotateTo(float targetAngle, float overshoot);
  float VelocityAt(float shareOfWay) const;
  float WheelAngle() const;
  void SetWheelAngle(float angle);
  float SectorAngle() const { return 360 / float(sectors.size()); }
  void StartIdleRotation();
  void PlayTickSound();
  void OnAdAnswered(bool earned);
  engine::Task<> CollectBank();

  engine::Ref<LiveOpsEventThursdayJackpot> _event;
  int _bankAmount = 0;
  bool hasExtraSpin_ = true;
  bool _isSpinning = false;
  float restingAngle_ = 0, idleSwingTime_ = 0;  // of the swing while nobody spins
  int _lastSector = -1;
  double _lastTickTime = -INFINITY;
  REFLECTED(UILiveOpsScreenThursdayJackpot);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
