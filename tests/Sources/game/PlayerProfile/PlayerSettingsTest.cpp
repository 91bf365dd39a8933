#include "Sources/game/PlayerProfile/PlayerSettings.h"

#include "tests/Sources/game/ProfileTest.h"

using PlayerSettingsTest = ProfileTest;

TEST_F(PlayerSettingsTest, SettingsStayOnTheDevice) {
  PlayerSettings::Load();
  PlayerSettings::Current()->SetIsMusicEnabled(false);
  PlayerSettings::Current()->SetSelectGraphicsTier(EGraphicsTierType::Medium, true, false);
  PlayerSettings::Current()->SetSelectGraphicsTier(EGraphicsTierType::High, false, false);
  Restart();
  PlayerSettings::Load();
  EXPECT_FALSE(PlayerSettings::Current()->IsAudioEnabled());
  EXPECT_TRUE(PlayerSettings::Current()->IsSoundEnabled());
  EXPECT_TRUE(PlayerSettings::Current()->HasUserSelectedGraphicsTier());
  EXPECT_EQ(PlayerSettings::Current()->SelectedGraphicsTierType(), EGraphicsTierType::High);
}
