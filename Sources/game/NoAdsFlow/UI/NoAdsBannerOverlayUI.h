// A button on the banner's upper edge that leads to a game without ads.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace RiruzuraVozav::Base {
class IUpdateSender;
}

namespace Ortavia::Velodash {

enum class ESpecialOfferType : int;

/// Seen from the second step on, outside of races and popups. It goes when it is no longer needed.
class NoAdsBannerOverlayUI final : public engine::Component {
 public:
  engine::Ref<UI::AnimatedButton> button;
  float buttonXOffsetFactor = 0.75f;  // of the screen's width
  float buttonYOffset = -1;           // canvas units, from the banner's upper edge

  void Initialize(const engine::Ref<RiruzuraVozav::Base::IUpdateSender>& updateSender);

 protected:
  void OnDestroy() override { listens_.Clear(); }

 private:
  static bool IsWanted();
  void Configure(float);
  void OnButtonClicked();
  static void ShowOffer(ESpecialOfferType type);
  void ShutDown();

  engine::Subscriptions listens_;
  REFLECTED(NoAdsBannerOverlayUI);
};

}  // namespace Ortavia::Velodash
