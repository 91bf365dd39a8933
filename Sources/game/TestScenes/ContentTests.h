// For test scenes: whether content comes and goes as it should. Buttons call what they do; the log tells.
#pragma once

#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash::Tests {

/// Two templates by reference, and one by its address.
class AssetReferenceLoadingTest : public engine::Component {
 public:
  engine::AssetRef<engine::SceneObject> a, b;
  std::string assetAddress;

  void LoadAssetA() { Load(a_, a.Address()); }
  void LoadAssetB() { Load(b_, b.Address()); }
  void LoadByAdress() { Load(asyncOperationHandle, assetAddress); }
  void UnloadAssetA() { Unload(a_); }
  void UnloadAssetB() { Unload(b_); }
  void UnloadByAdress();

 protected:
  void OnEnable() override;

 private:
  using Handle = engine::Handle<engine::SceneObject>;
  void Load(Handle& handle, const std::string& address);
  engine::Task<> ReportEnd(Handle handle);
  void Unload(Handle& handle);
  void Report(const char* moment) const;
  Handle a_, b_, asyncOperationHandle;
  REFLECTED(AssetReferenceLoadingTest);
};

/// Whether the place answers that levels are downloaded from.
class PingBundlesServerTest : public engine::Component {
 public:
  void Ping() { Send().Forget(); }

 private:
  static engine::Task<> Send();
  REFLECTED(PingBundlesServerTest);
};

}  // namespace Ortavia::Velodash::Tests
