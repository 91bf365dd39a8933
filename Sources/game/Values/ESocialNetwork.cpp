/*
 * Maps a social network to the income source of its reward, and takes the name for analytics from
 * that source. A new network therefore needs just a case in ToIncomeSource to get both.
 */
#include "Sources/game/Values/ESocialNetwork.h"

#include "Sources/game/Values/CurrencySources.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

ECurrencyIncomeSource ESocialNetworkExtensions::ToIncomeSource(ESocialNetwork network) {
  // Has no default, so a compiler can warn when a new network lacks its case.
  switch (network) {
    case ESocialNetwork::Instagram:
      return ECurrencyIncomeSource::SocialInsta;
    case ESocialNetwork::TikTok:
      return ECurrencyIncomeSource::SocialTikTok;
    case ESocialNetwork::Facebook:
      return ECurrencyIncomeSource::SocialFB;
    case ESocialNetwork::YouTube:
      return ECurrencyIncomeSource::SocialYT;
    case ESocialNetwork::Discord:
      return ECurrencyIncomeSource::SocialDiscord;
    case ESocialNetwork::Telegram:
      return ECurrencyIncomeSource::SocialTG;
    case ESocialNetwork::X:
      return ECurrencyIncomeSource::SocialX;
    case ESocialNetwork::Twitch:
      return ECurrencyIncomeSource::SocialTwitch;
  }
  // Reached by a number without a case, such as 8.
  return ECurrencyIncomeSource::Undefined;
}

std::string ESocialNetworkExtensions::GetAnalyticsName(ESocialNetwork network) {
  ECurrencyIncomeSource source = ToIncomeSource(network);
  // Keeps unknown networks apart in the reports: 8 is sent as "8", not as a shared "Undefined".
  if (source == ECurrencyIncomeSource::Undefined) return std::to_string(int(network));
  return engine::NameOf(source);  // they are the same names
}

}  // namespace Ortavia::Velodash
