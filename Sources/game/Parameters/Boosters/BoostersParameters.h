// When there are boosters, and which.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

// The settings that hold for all boosters together. Import replaces this record as a whole, not
// field by field.
struct BoostersInternalData {
  bool BoostersEnabled = true;
  int NumberOfLevelRequiredToCompleteToUnlockBoosters = 3;
  int NumberOfLevelsToNextBoostersOfferAfterSkip = 3;
  int NumberOfBoostersPlayerMustHaveToSkipBoostersOffer = 0;
  float CarSpeedMultilpierForUIDuringNitro = 1;

  REFLECTED(BoostersInternalData);
};

/// A JSON text changes the definitions by their kinds.
class BoostersParameters final : public engine::Asset, public IJsonExportable {
 public:
  BoostersInternalData internalData;
  // Has no unset elements once OnLoaded has run. It should hold one definition of each kind, as
  // lookup by type gives the first match.
  std::vector<engine::Ref<BoosterDefinitionBase>> m_BoosterDefinitions;

  /// What is wrong with a list of definitions; empty when nothing is.
  static std::string ValidateBoosterDefinitions(const std::vector<engine::Ref<BoosterDefinitionBase>>& all);
  // Goes by the player's completed levels alone; BoostersEnabled is a separate switch to ask for.
  bool IsBoostersUnlocked() const;
  /// Unset when there is none.
  engine::Ref<BoosterDefinitionBase> GetBoosterDefinitionByBoosterType(EBoosterType type) const;

  const engine::TypeInfo& SerializedType() const override;
  // Import and export don't fall back on this by themselves: they use the type that the caller
  // passes.
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  // Throws when the text or one of its inner texts can't be read, or when the main record is
  // missing; the old values then stay.
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

 protected:
  // Reports faults in the list and drops unset definitions, so it has to run before the other
  // methods use the list.
  void OnLoaded() override;

  REFLECTED(BoostersParameters);
};

namespace The {
engine::Ref<class BoostersParameters> BoostersParameters();
}

}  // namespace Ortavia::Velodash
