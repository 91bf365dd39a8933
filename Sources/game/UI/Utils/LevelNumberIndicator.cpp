/*
 * Writes a level number into a localized format; if the format can't be filled, the bare number is
 * shown.
 */
#include "Sources/game/UI/Utils/LevelNumberIndicator.h"

#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

REFLECT(LevelNumberIndicator) {
  BASE(TextComponentLocalizerBase);
  FIELD(indicatorTextFormat);
  FIELD(levelNumberLabel);
  FIELD(snowLevelMinusOne);
}

void LevelNumberIndicator::OnEnable() {
  const PlayedLevels& levels = *The::PlayedLevels();
  // The number is taken once per enabling, and before the base class's OnEnable, so that a refresh
  // from there on finds the new one.
  levelNumber = snowLevelMinusOne ? levels.CompletedRegularAndBossLevelsCount() : levels.CurrentLevel();
  TextComponentLocalizerBase::OnEnable();
}
void LevelNumberIndicator::RefreshTextComponentText() {
  levelNumberLabel->SetValue(
      FormatOr(std::to_string(levelNumber), indicatorTextFormat.GetLocalizedText(), levelNumber));
}

}  // namespace Ortavia::Velodash
