// The highlighted car in 3D, with what is known of it.
#pragma once

#include "Sources/game/RenderScene/ObjectRenderScenes.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/CarSpecValuePanel.h"
#include "Sources/game/UI/Utils/HorizontalDragEventResender.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "engine/assets/Handle.h"

namespace Ortavia::Velodash {

class CarVisualConfigurator;

/// Shows one car at a time, also one that the player doesn't have. A finger turns it.
class GarageCarPreview : public engine::Component {
 public:
  engine::Event<> OnCarLoaded;

  // Each may be unset.
  engine::Ref<engine::Text> carLabel;
  engine::Ref<UI::ProgressStickBar> carTierStars;
  engine::Ref<engine::SceneObject> lockedObj;  // while any of the items isn't the player's
  engine::Ref<engine::SceneObject> carBonusObj;
  engine::Ref<engine::Text> carBonusMultiplierLabel;
  engine::Ref<UI::AnimatedButton> carBonusInfoBtn;
  engine::Ref<engine::Text> unActiveEventText;  // an item can't be got just now
  engine::Ref<CarSpecValuePanel> specPanel;
  engine::Ref<UI::HorizontalDragEventResender> carRotationInputArea;

  engine::Ref<engine::RawImage> carRenderImage;
  engine::Ref<RenderSceneLoader> carRenderScene;
  engine::Color inactiveImageColor{1, 1, 1, 0.5f}, activeImageColor{1, 1, 1, 1};

  /// Once.
  void Initialize();
  void SetShown(bool on);
  bool IsShown() const { return isShown_; }
  bool IsSceneLoading() const { return carRenderScene->IsLoading(); }
  bool IsSceneLoaded() const { return carRenderScene->IsLoaded(); }

  /// Ends when the car stands there, in its own paint. `silent`: nobody is told. Of several cars the latest
  /// counts.
  engine::Task<> SetCar(int carId, int tierLevel, bool silent);
  bool IsCarBeingLoaded() const { return isCarBeingLoaded_; }
  int LoadedCarID() const { return loadedCarId_; }  // 0 before the first

  /// On the car that stands there.
  void Apply(EUnlockableItemType cosmetic, int id);
  void ApplyTire(int id);
  void ApplySkin(int id);
  void ApplyNeon(int id);

 private:
  engine::Ref<SingleObjectRenderScene> Scene() const;
  engine::Task<> InitCarVisualConfigurator(int carId, int tierLevel);
  void PutOnLayer();
  void ShowFacts(int carId, int tierLevel);
  void UpdateLockedState();
  void UpdateCarBonusVisuals();
  void OnCarBonusInfoButtonClicked();
  void PerformCarManualRotation(float drag);
  void SwitchCarPreviewAutoRotation(bool on);
  void StopAutoRotation() { SwitchCarPreviewAutoRotation(false); }
  void StartAutoRotation() { SwitchCarPreviewAutoRotation(true); }

  engine::Handle<engine::SceneObject> template_;
  engine::Ref<CarVisualConfigurator> _carVisualConfigurator;
  int _currentCarID = 1, _currentTireID = 1, _currentSkinID = 1, _currentNeonID = 1;
  int loadedCarId_ = 0, requests_ = 0;
  bool isShown_ = false, isCarBeingLoaded_ = false;
  REFLECTED(GarageCarPreview);
};

}  // namespace Ortavia::Velodash
