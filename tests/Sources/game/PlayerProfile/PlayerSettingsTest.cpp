/*
 * Checks that the player's settings outlive a restart, act as soon as they are changed and return
 * to defaults when the stored text can't be read. Each setter writes the whole object to the
 * preferences as JSON, so the tests look for members in that text. Whether audio is enabled is
 * derived from sound and music together.
 */
#include "Sources/game/PlayerProfile/PlayerSettings.h"

#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/ProfileTest.h"

using PlayerSettingsTest = ProfileTest;

TEST_F(PlayerSettingsTest, SettingsStayOnTheDevice) {
  PlayerSettings::Load();
  The::PlayerSettings()->SetIsMusicEnabled(false);
  The::PlayerSettings()->SetSelectGraphicsTier(EGraphicsTierType::Medium, true, false);
  // Passes false where the call before passed true. The tier changes, but the player still counts
  // as having chosen.
  The::PlayerSettings()->SetSelectGraphicsTier(EGraphicsTierType::High, false, false);
  Restart();
  PlayerSettings::Load();
  EXPECT_FALSE(The::PlayerSettings()->IsAudioEnabled());
  EXPECT_TRUE(The::PlayerSettings()->IsSoundEnabled());
  EXPECT_TRUE(The::PlayerSettings()->HasUserSelectedGraphicsTier());
  EXPECT_EQ(The::PlayerSettings()->SelectedGraphicsTierType(), EGraphicsTierType::High);
}

TEST_F(PlayerSettingsTest, EachChangeTakesEffectAndIsStoredAtOnce) {
  // The text breaks off after a member that turns sound off. Audio is enabled afterwards, so
  // nothing of the readable half is kept.
  Preferences::SetText("PlayerSettings", "{\"m_IsSoundEnabled\": false, oops");
  PlayerSettings::Load();
  EXPECT_NE(TakeLog().find("PlayerSettings load exception"), std::string::npos);
  Ref<PlayerSettings> settings = The::PlayerSettings();
  EXPECT_TRUE(settings->IsAudioEnabled());
  EXPECT_FALSE(settings->IsPrivacyPolicyAccepted());

  auto stored = [](const char* member) {
    return Preferences::Text("PlayerSettings").find(member) != std::string::npos;
  };
  settings->SetIsVibrationEnabled(false);
  EXPECT_FALSE(sdk::StandIns::Haptics().enabled);
  EXPECT_TRUE(stored("\"m_IsVibrationEnabled\":false"));
  settings->SetIsSoundEnabled(false);
  EXPECT_FALSE(settings->IsAudioEnabled());
  // One call switches both sound and music back on.
  settings->SetIsAudioEnabled(true);
  EXPECT_TRUE(stored("\"m_IsSoundEnabled\":true,\"m_IsMusicEnabled\":true"));

  settings->SetSelectGraphicsTier(EGraphicsTierType::Low, true, false);
  EXPECT_FALSE(settings->HasUserSelectedGraphicsTier()) << "it was that already";
  // The last argument makes the choice count even though the tier stays the same.
  settings->SetSelectGraphicsTier(EGraphicsTierType::Low, true, true);
  EXPECT_TRUE(settings->HasUserSelectedGraphicsTier());
  settings = nullptr;
  PlayerSettings::ResetToDefault();
  EXPECT_TRUE(stored("\"m_IsVibrationEnabled\":true"));
}
