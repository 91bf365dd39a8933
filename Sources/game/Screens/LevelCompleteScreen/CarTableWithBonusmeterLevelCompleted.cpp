/*
 * Gives each row of the common table its ordinal place, its money reward and, for the player
 * alone, a won boss cup, then fades the rows in one by one. UpdateList must come before
 * AnimateList, which works on the rows left in `list`.
 */
#include "Sources/game/Screens/LevelCompleteScreen/CarTableWithBonusmeterLevelCompleted.h"

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Level/RaceModeLevel.h"
#include "Sources/game/Screens/GameplayScreen/PlayerPlaceIndicator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTableWithBonusmeterEntry) {
  BASE(CarTableEntry);
  FIELD(canvasGroup);
  FIELD(rewardAmount);
}
REFLECT(CarTableWithBonusmeterLevelCompleted) {
  BASE(CarTable);
  FIELD(entityAnimationDuration);
  FIELD(entityAnimationDelay);
}

void CarTableWithBonusmeterLevelCompleted::UpdateList(int placeInRace, bool wonBossCup) {
  using Localization::Localizer;
  FillRows(placeInRace);
  for (int place = 1; place <= std::ssize(list); ++place) {
    auto entry = As<CarTableWithBonusmeterEntry>(list[size_t(place - 1)]);
    const std::string number = std::to_string(place);
    // Player and bots have texts of their own: second place looks up race_finish_place_2 or
    // race_finish_place_2_bot.
    entry->carPlace->SetValue(Localizer::Localize(
        Format(entry->IsPlayer() ? "race_finish_place_{0}" : "race_finish_place_{0}_bot", place),
        number + std::string(OrdinalSuffix(place)), number));
    entry->bossCup->SetActive(entry->IsPlayer() && wonBossCup);
    entry->rewardAmount->SetValue(std::to_string(RaceModeLevel::GetCurrencyRewardAmountInCommonRace(place)));
  }
}

void CarTableWithBonusmeterLevelCompleted::AnimateList(const Action<>& onCompleted) {
  Ref<Tween> last;
  for (size_t i = 0; i < list.size(); ++i) {
    CanvasGroup* group = &*As<CarTableWithBonusmeterEntry>(list[i])->canvasGroup;
    group->alpha = 0;
    // Row i starts i delays late: with 0.3 s for both values, the third begins at 0.6 s and is
    // full at 0.9 s.
    last = Tween::Make(group, entityAnimationDuration, [group](float way) { group->alpha = way; })
               ->SetDelay(entityAnimationDelay * float(i))
               ->SetUnscaled();
  }
  // All fades are equally long, so the last row's end is the end of the whole. There is always a
  // last one, as FillRows puts the player's row in.
  last->OnComplete(onCompleted);
}

}  // namespace Ortavia::Velodash
