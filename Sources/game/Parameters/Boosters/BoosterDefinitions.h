// The boosters, each with what a JSON text may change of it.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Curve.h"

namespace engine {
// Declared by name alone, as this header just refers to them through AssetRef.
class SceneObject;
class Sprite;
}  // namespace engine

namespace Ortavia::Velodash {

// What the kinds of boosters share in their JSON texts. By default a booster is off, isn't offered
// and gives no charges for an ad, so each of these has to be set on purpose.
struct BoosterDefinitionInternalData {
  bool isEnabled = false;
  bool hasBoosterOffer = false;  // before a race
  int boosterChargesAmountGivenForRewardedAd = 0;

  REFLECTED(BoosterDefinitionInternalData);
};

// Adds the speeds, multipliers and times of the nitro. Speeds are in km/h and times in seconds,
// with separate durations for bots and the player.
struct NitroBossterDefinitionInternalData : public BoosterDefinitionInternalData {
  float maxSpeedAllowed = 310;                  // km/h
  FloatRange minSpeedRangeOverBoosterDuration;  // km/h
  float speedParameterMultiplier = 2;
  float torqueParameterMultiplier = 3;
  float boosterTimeDurationSeconds = 30;
  int boosterChargesAmountGivenForTryFree = 1;
  bool isActivatedAutomaticallyOnLevelStart = true;
  bool isRewardedEnabledToGainChargesDuringRace = false;
  float durationSecondsForBot = 5;
  float durationSecondsForPlayer = 2;

  REFLECTED(NitroBossterDefinitionInternalData);
};

// Adds the limit on charges per level, which ShieldBoosterDefinition hands out through
// NumberOfChargesAllowedToUsePerLevel.
struct ShieldBoosterDefinitionInternalData : public BoosterDefinitionInternalData {
  int numberOfChargesAllowedToUsePerLevel = 1;

  REFLECTED(ShieldBoosterDefinitionInternalData);
};

// Adds just the duration for bots; there is none for the player in this record.
struct MagnetBoosterDefinitionInternalData : public BoosterDefinitionInternalData {
  float durationSecondsForBot = 5;

  REFLECTED(MagnetBoosterDefinitionInternalData);
};

// The common face of the boosters, so that a list can hold different kinds. The getters that
// aren't virtual read through Data(), so they follow an import at once and no second copy of the
// values has to be kept.
class BoosterDefinitionBase : public engine::Object {
 public:
  engine::AssetRef<engine::Sprite> m_BoosterIcon;
  EAdPlacementType m_AdPlacementType{};  // where an ad gives charges
  EProductName m_IAPProductName{};       // what sells charges
  engine::AssetRef<engine::SceneObject> m_BoosterPreviewPrefab;
  float m_CollectableTriggerRadiusMultiplier = 1;

  virtual EBoosterType BoosterType() const = 0;
  // The reference points into the definition itself: it shows later imports, and is good only as
  // long as the definition lives.
  virtual const BoosterDefinitionInternalData& Data() const = 0;
  bool IsBoosterEnabled() const { return Data().isEnabled; }
  bool HasBoosterOffer() const { return Data().hasBoosterOffer; }
  int BoosterChargesAmountGivenForRewardedAd() const { return Data().boosterChargesAmountGivenForRewardedAd; }
  // One charge per level unless a kind says otherwise. The shield takes the number from its
  // record; nitro and magnet stay with 1.
  virtual int NumberOfChargesAllowedToUsePerLevel() const { return 1; }
  // True unless a kind says otherwise. Nitro answers from its record, so there a JSON text can
  // switch it off.
  virtual bool IsActivatedAutomaticallyOnLevelStart() const { return true; }

  virtual std::string ExportToJson() const = 0;
  // Reads and applies in one go. If the text can't be read, ReadJson throws before the second
  // call, and the old values stay.
  void ImportFromJson(const std::string& json) { ReadJson(json)(); }
  /// Throws, or gives what puts the text's values in place.
  virtual std::function<void()> ReadJson(const std::string& json) = 0;

  REFLECTED(BoosterDefinitionBase);
};

// Binds a record to a booster type, and supplies the JSON handling for both. Record has to derive
// from BoosterDefinitionInternalData, or the override of Data() doesn't compile.
template <class Record, EBoosterType type>
class BoosterDefinition : public BoosterDefinitionBase {
 public:
  Record internalData;
  EBoosterType BoosterType() const override { return type; }
  // Returns the full record where the base promises the shared part, so code that knows the kind
  // needs no cast.
  const Record& Data() const override { return internalData; }
  std::string ExportToJson() const override { return engine::json::Write(internalData); }
  std::function<void()> ReadJson(const std::string& json) override {
    // The text is parsed while the capture is made, so a bad one throws out of ReadJson and not
    // out of the returned function, which merely copies the finished record. The function keeps a
    // plain this: the definition must still be alive when it is called.
    return [this, data = ImportedRecord<Record>(json, {}, EJsonType::General)] { internalData = data; };
  }
};

// The curves, the prefab and the sound belong to the asset; speeds and times that a text may
// change are in internalData.
class NitroBoosterDefinition
    : public BoosterDefinition<NitroBossterDefinitionInternalData, EBoosterType::Nitro> {
 public:
  engine::Curve maxSpeedOverTimeChangingCurve, minSpeedOverTimeChangingCurve;
  engine::AssetRef<engine::SceneObject> m_NitroBoosterEntityPrefab;
  Sound::SoundItemID activationSound;
  bool IsActivatedAutomaticallyOnLevelStart() const override {
    return internalData.isActivatedAutomaticallyOnLevelStart;
  }
  REFLECTED(NitroBoosterDefinition);
};

class ShieldBoosterDefinition final
    : public BoosterDefinition<ShieldBoosterDefinitionInternalData, EBoosterType::Shield> {
 public:
  engine::AssetRef<engine::SceneObject> m_ShieldBoosterEntityPrefab;
  // In seconds. Kept out of internalData, so a JSON text can't change them, unlike the durations
  // of the nitro.
  float _shieldDurationSecondsForPlayer = 10, _shieldDurationSecondsForBot = 5;
  int NumberOfChargesAllowedToUsePerLevel() const override {
    return internalData.numberOfChargesAllowedToUsePerLevel;
  }
  REFLECTED(ShieldBoosterDefinition);
};

// Adds an effect prefab to its record, and keeps the defaults of the base for charges per level
// and automatic activation.
class MagnetBoosterDefinition final
    : public BoosterDefinition<MagnetBoosterDefinitionInternalData, EBoosterType::CollectableMagnet> {
 public:
  engine::AssetRef<engine::SceneObject> m_VfxPrefab;
  REFLECTED(MagnetBoosterDefinition);
};

}  // namespace Ortavia::Velodash
