#include "Sources/game/UI/Utils/LevelNumberIndicator.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/The.h"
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
  levelNumberLabel->SetValue(indicatorTextFormat.Formatted({levelNumber}));
}

}  // namespace Ortavia::Velodash
