/*
 * Keeps the device's settings as one JSON text in the preferences and hands them to haptics, sound
 * and graphics. Load() fills the current object once, and ApplySettings() reads it through
 * The::PlayerSettings(), so Load() must come before any setter. A setter changes its member first,
 * then applies, then saves, since both later steps read the object.
 */
#include "Sources/game/PlayerProfile/PlayerSettings.h"

#include "Sources/game/PlayerProfile/GameParametersByDeviceTierConfigurator.h"
#include "Sources/game/Sound/SoundManager.h"
#include "engine/core/Log.h"
#include "engine/json/FieldByField.h"
#include "engine/sdk/System.h"
#include "engine/storage/Preferences.h"

namespace Ortavia::Velodash {

// Reading and writing go by this list, so a new setting needs a line here to be stored.
REFLECT(PlayerSettings) {
  FIELD(m_IsSoundEnabled);
  FIELD(m_IsMusicEnabled);
  FIELD(m_IsVibrationEnabled);
  FIELD(m_IsPrivacyPolicyAccepted);
  FIELD(m_HasUserSelectedGraphicsTier);
  FIELD(m_SelectedGraphicsTierType);
}

constexpr std::string_view PlayerPrefsKey = "PlayerSettings";

engine::Ref<PlayerSettings> The::PlayerSettings() { return Velodash::PlayerSettings::Current(); }

void PlayerSettings::Load() {
  if (*current_) return;
  engine::Ref<PlayerSettings> settings = engine::New<PlayerSettings>();
  try {
    std::string text = engine::Preferences::Text(PlayerPrefsKey);
    if (!text.empty()) engine::json::ReadFieldsInto(*settings, text);
  } catch (const std::exception&) {
    engine::LogException(std::current_exception(), "PlayerSettings load exception");
    // The reading may have failed halfway, with some fields already changed, so it starts again
    // from the defaults.
    settings = engine::New<PlayerSettings>();
  }
  *current_ = settings;
}
void PlayerSettings::ResetToDefault() {
  *current_ = engine::New<PlayerSettings>();
  Current()->Save();
}
void PlayerSettings::Save() const {
  engine::Preferences::SetText(PlayerPrefsKey, engine::json::WriteFields(*this));
}

// False, because none of the marks that pass through here touches the graphics tier, and that
// needn't be applied again.
void PlayerSettings::Change(bool& member, bool value) {
  member = value;
  PlayerSettingsSync::ApplySettings(false);
  Save();
}
void PlayerSettings::SetSelectGraphicsTier(EGraphicsTierType graphicsTierType, bool wasSetByUser,
                                           bool forceApplyChanges) {
  if (graphicsTierType == m_SelectedGraphicsTierType && !forceApplyChanges) return;
  m_SelectedGraphicsTierType = graphicsTierType;
  // Once the user has chosen, the mark stays: a later automatic change with wasSetByUser false
  // doesn't clear it.
  m_HasUserSelectedGraphicsTier |= wasSetByUser;
  PlayerSettingsSync::ApplySettings(true);
  Save();
}

void PlayerSettingsSync::ApplySettings(bool isGraphicsTierWasChanged) {
  const PlayerSettings& settings = *The::PlayerSettings();
  engine::sdk::Haptics::Current().SetEnabled(settings.IsVibrationEnabled());
  // The sound manager may not exist yet when a setting changes.
  if (The::SoundManager()) {
    The::SoundManager()->SetSoundMuted(!settings.IsSoundEnabled());
    The::SoundManager()->SetMusicMuted(!settings.IsMusicEnabled());
  }
  if (isGraphicsTierWasChanged && The::GameParametersByDeviceTierConfigurator()) {
    The::GameParametersByDeviceTierConfigurator()->ApplyGraphicsTier(settings.SelectedGraphicsTierType());
  }
}

}  // namespace Ortavia::Velodash
