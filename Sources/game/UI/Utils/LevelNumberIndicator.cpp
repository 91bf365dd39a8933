#include "Sources/game/UI/Utils/LevelNumberIndicator.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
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
  const PlayerProfile& profile = *The::PlayerProfile();
  levelNumber = snowLevelMinusOne ? profile.CompletedRegularAndBossLevelsCount() : profile.CurrentLevel();
  TextComponentLocalizerBase::OnEnable();
}
void LevelNumberIndicator::RefreshTextComponentText() {
  levelNumberLabel->SetValue(
      FormatOr(std::to_string(levelNumber), indicatorTextFormat.GetLocalizedText(), levelNumber));
}

}  // namespace Ortavia::Velodash
