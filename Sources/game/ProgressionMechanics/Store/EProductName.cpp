/*
 * Lists the constants of EProductName for the engine's reflection, from currency packs and
 * boosters to car, season and event offers, with no logic of its own.
 */
#include "Sources/game/ProgressionMechanics/Store/EProductName.h"

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

// Each entry gives only a name and no number, so the numeric values are not visible here. A new
// constant needs its own line to be part of this list.
ENUM(EProductName) {
  VALUE(SoftSmall);
  VALUE(SoftMedium);
  VALUE(SoftBig);
  VALUE(HardSmall);
  VALUE(HardMedium);
  VALUE(HardBig);
  VALUE(BattlePass);
  VALUE(NitroBooster);
  VALUE(ShieldBooster);
  VALUE(RireredaSpecialOffer);
  VALUE(PaintsSpecialOffer);
  VALUE(MoneySpecialOffer);
  VALUE(NitroSmall);
  VALUE(NitroMedium);
  VALUE(NitroBig);
  VALUE(ShieldSmall);
  VALUE(ShieldMedium);
  VALUE(ShieldBig);
  VALUE(CarOffer_Fierre);
  VALUE(CarOffer_Eos);
  VALUE(CarOffer_Faster);
  VALUE(CarOffer_Spire);
  VALUE(CarOffer_Valkyrie);
  VALUE(CarOffer_Devillo);
  VALUE(CarOffer_Legend);
  VALUE(CarOffer_M1);
  VALUE(BoostersSpecialOffer);
  VALUE(DailyDiscountsOffer_1);
  VALUE(DailyDiscountsOffer_2);
  VALUE(DailyDiscountsOffer_3);
  VALUE(DailyDiscountsOffer_4);
  VALUE(DailyDiscountsOffer_5);
  VALUE(NoAdsForeverOffer);
  VALUE(AdsSkipTicketSmall);
  VALUE(AdsSkipTicketMedium);
  VALUE(AdsSkipTicketBig);
  VALUE(AdDisablePermanent);
  VALUE(AdsSkipTicketsOffer);
  VALUE(SeasonOfferCard_1);
  VALUE(SeasonOfferCard_2);
  VALUE(SeasonOfferCard_3);
  VALUE(SeasonOfferCard_4);
  VALUE(SeasonOfferCard_5);
  VALUE(SeasonLimitedOfferCard_1);
  VALUE(SeasonLimitedOfferCard_2);
  VALUE(SeasonLimitedOfferCard_3);
  VALUE(MonthlyEventOffer);
  VALUE(MonthlyEventOfferCincoDeMayo);
  VALUE(MonthlyEventOfferMonacoRace);
  // Related constants are not always neighbours: this one stands between two monthly event offers,
  // so search by name and don't rely on groups.
  VALUE(NoAdsSpecialOffer);
  VALUE(MonthlyEventOfferDragRacing);
  VALUE(MonthlyEventOfferRetro);
  VALUE(MonthlyEventOfferMadMax);
}

}  // namespace Ortavia::Velodash
