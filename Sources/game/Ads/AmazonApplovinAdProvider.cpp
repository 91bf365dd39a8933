/*
 * Puts a header bid in front of the mediation's ad loads. Start initializes the bidding before the
 * base class can begin loading, and Prepare, awaited before each load, hands the bid or its error
 * to the mediation.
 */
#include "Sources/game/Ads/AmazonApplovinAdProvider.h"

#include "Sources/game/Ads/AdUnits.h"
#include "engine/host/Device.h"

using namespace engine;
using sdk::HeaderBidding;

namespace Ortavia::Velodash {

void AmazonApplovinAdProvider::Start() {
  const bool debug = Device::Profile().developmentBuild;
  HeaderBidding::Current().Initialize(AdUnits::Current()->headerBiddingApplication, debug, debug);
  ApplovingAdProvider::Start();
}

Task<> AmazonApplovinAdProvider::Prepare(Format format) {
  const bool isBanner = format == Format::Banner;
  // The flag is set before the request is sent, so a failed first bid is not asked for again
  // either.
  if (!isBanner && std::exchange(hasBid_[size_t(format)], true)) co_return;
  const AdUnit unit = UnitOf(format);
  const HeaderBidding::Bid bid =
      co_await HeaderBidding::Current().Request(format, unit.slot, isBanner ? Vec2(320, 50) : Vec2(320, 480));
  if (!bid.error.empty()) _logger->Warning("No bid for " + unit.slot + ": " + bid.error);
  sdk::Mediation::Current().SetExtra(format, unit.unit, bid.error.empty() ? "bid_response" : "bid_error",
                                     bid.error.empty() ? bid.response : bid.error);
}

}  // namespace Ortavia::Velodash
