/*
 * Makes a whole character out of one number and describes him in a line for the test's output. The
 * same seed gives the same player, as all choices come from one generator in a fixed order; a new
 * draw in between changes those after it. Tests may alter fields afterwards, and the text then
 * shows the altered ones.
 */
#include "tests/scenarios/crowd/Temper.h"

#include <random>

#include "engine/core/Format.h"
#include "engine/reflection/Type.h"

using namespace engine;

namespace Ortavia::Velodash {

Temper Temper::Of(unsigned seed) {
  std::mt19937 dice(seed * 7919 + 1);
  // Takes one number from the dice per call. A value that is listed twice is twice as likely: half
  // of all draws for the frame give 0.0333.
  auto one = [&](auto... choices) {
    const std::common_type_t<decltype(choices)...> all[] = {choices...};
    return all[dice() % std::size(all)];
  };
  Temper temper{.seed = seed};
  temper.frame = one(0.02, 0.0333, 0.0333, 0.05);
  temper.overlooks = one(0.f, 0.02f, 0.09f, 0.22f, 1.f);
  // These two depend on the seed alone and use no dice, so they also cut across the plain
  // characters below.
  temper.steersBadly = seed % 5 == 0;
  temper.hasChoiceOfConsent = seed % 7 == 0;
  temper.device.language = one("English", "English", "German", "Russian", "Japanese", "Spanish", "Ukrainian",
                               "Chinese", "Korean", "French", "Italian", "Portuguese", "Dutch");
  temper.device.screenHeight = one(1440, 1920, 1920, 2340, 2520);
  temper.network = one(Network::None, Network::There, Network::There, Network::ComesAndGoes);
  // Seed 17 leaves 5 and closes each popup; seed 24 leaves 0 and is a mixture. The plain ones keep
  // the defaults for what they don't name.
  switch (seed % 12) {
    case 1:
      temper.buys = Buys::Never;
      temper.curiosity = 0.1;
      break;
    case 2:
      temper.buys = Buys::Always;
      temper.paysRealMoney = temper.seesAllAds = true;
      temper.curiosity = 0.9;
      break;
    case 3:
      temper.pause = 0.05;
      temper.dragging = 0.2;
      break;
    case 4:
      temper.leavingMenus = 0.03;
      temper.leavingRaces = 0.2;
      temper.travels = true;
      break;
    case 5:
      temper.closing = 1;
      break;
    default:
      temper.buys = one(Buys::Never, Buys::AsItComes, Buys::Always, Buys::Always);
      temper.ads = one(Ads::Watched, Ads::Moody, Ads::Moody, Ads::ClosedEarly, Ads::Missing);
      temper.paysRealMoney = one(false, false, true);
      temper.pause = one(0.05, 0.2, 0.6, 1.5);
      temper.curiosity = one(0.1, 0.5, 0.9);
      temper.dragging = one(0., 0.05, 0.3);
      temper.closing = one(0., 0., 0.3, 1.);
      temper.leavingMenus = one(0., 0., 0.01, 0.04);
      temper.leavingRaces = one(0., 0., 0.05, 0.2);
      temper.leavesWithoutAWord = one(false, true);
      temper.travels = one(false, true);
      temper.seesAllAds = one(false, true);
  }
  // A whole hour, 0 to 1439, within sixty days.
  temper.begins =
      DateTime(2027, 1, 1, 0, 0, 0, TimeKind::Utc) + TimeSpan::FromHours(double(dice() % (60 * 24)));
  temper.device.network = temper.network == Network::None ? Reachability::None : Reachability::LocalNetwork;
  return temper;
}

std::string Temper::ToText() const {
  std::string text =
      Format("player {0}: buys {1}, ads {2}, network {3}, {4}", seed, std::string(NameOf(buys)),
             std::string(NameOf(ads)), std::string(NameOf(network)), device.language);
  text += ", from " + begins.ToText("yyyy-MM-dd HH:mm");
  if (paysRealMoney) text += ", pays real money";
  if (pause < 0.2) text += ", hurries";
  if (closing > 0) text += ", closes popups";
  if (leavingMenus > 0) text += leavesWithoutAWord ? ", is thrown out" : ", leaves";
  if (travels) text += ", travels";
  if (steersBadly) text += ", steers badly";
  return text;
}

}  // namespace Ortavia::Velodash
