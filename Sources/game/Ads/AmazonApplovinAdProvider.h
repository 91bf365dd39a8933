// The mediation on a phone, where a header bidding goes before it.
#pragma once

#include "Sources/game/Ads/ApplovingAdProvider.h"

namespace Ortavia::Velodash {

class AmazonApplovinAdProvider final : public ApplovingAdProvider {
 public:
  using ApplovingAdProvider::ApplovingAdProvider;
  void Start() override;

 protected:
  /// Asks for a bid: once for the ads that cover the screen, each time for the banner.
  engine::Task<> Prepare(Format format) override;

 private:
  std::array<bool, 3> hasBid_{};  // by format
};

}  // namespace Ortavia::Velodash
