// What the player set on this device. It belongs to the device: no cloud save has it.
#pragma once

#include "Sources/game/Parameters/DeviceTierConfigs/EGraphicsTierType.h"
#include "engine/core/Object.h"
#include "engine/core/Static.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// Every change takes effect and is stored at once.
class PlayerSettings final : public engine::Object {
 public:
  static engine::Ref<PlayerSettings> Current() { return *current_; }
  static void Load();
  static void ResetToDefault();
  void Save() const;

  bool IsSoundEnabled() const { return m_IsSoundEnabled; }
  void SetIsSoundEnabled(bool enabled) { Change(m_IsSoundEnabled, enabled); }
  bool IsMusicEnabled() const { return m_IsMusicEnabled; }
  void SetIsMusicEnabled(bool enabled) { Change(m_IsMusicEnabled, enabled); }
  /// Both.
  bool IsAudioEnabled() const { return m_IsSoundEnabled && m_IsMusicEnabled; }
  void SetIsAudioEnabled(bool enabled) {
    SetIsSoundEnabled(enabled);
    SetIsMusicEnabled(enabled);
  }
  bool IsVibrationEnabled() const { return m_IsVibrationEnabled; }
  void SetIsVibrationEnabled(bool enabled) { Change(m_IsVibrationEnabled, enabled); }
  bool IsPrivacyPolicyAccepted() const { return m_IsPrivacyPolicyAccepted; }
  void SetIsPrivacyPolicyAccepted(bool accepted) { Change(m_IsPrivacyPolicyAccepted, accepted); }

  bool HasUserSelectedGraphicsTier() const { return m_HasUserSelectedGraphicsTier; }
  EGraphicsTierType SelectedGraphicsTierType() const { return m_SelectedGraphicsTierType; }
  /// Nothing for the tier that it is, unless it must be applied anyway.
  void SetSelectGraphicsTier(EGraphicsTierType graphicsTierType, bool wasSetByUser, bool forceApplyChanges);

 private:
  void Change(bool& member, bool value);

  inline static engine::Static<engine::Ref<PlayerSettings>> current_;
  bool m_IsSoundEnabled = true;
  bool m_IsMusicEnabled = true;
  bool m_IsVibrationEnabled = true;
  bool m_IsPrivacyPolicyAccepted = false;
  bool m_HasUserSelectedGraphicsTier = false;
  EGraphicsTierType m_SelectedGraphicsTierType = EGraphicsTierType::Low;
  REFLECTED(PlayerSettings);
};

struct PlayerSettingsSync {
  /// To whatever services there are already.
  static void ApplySettings(bool isGraphicsTierWasChanged);
};

namespace The {
engine::Ref<class PlayerSettings> PlayerSettings();
}

}  // namespace Ortavia::Velodash
