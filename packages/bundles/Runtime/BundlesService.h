// Downloads bundles, the most important first.
#pragma once

#include "engine/core/NotBuilt.h"
#include "packages/bundles/Runtime/BundleDefinition.h"
#include "packages/bundles/Runtime/IBundlesService.h"

namespace RiruzuraVozav::Base {
// A declaration is enough, because the constructor takes the logger's Ref by reference and doesn't
// use it.
class ILogger;
}

namespace RiruzuraVozav::Bundles {

class BundlesService final : public engine::Object, public IBundlesService {
 public:
  BundlesService(std::vector<BundleDefinition>, const LoaderConfiguration&,
                 const engine::Ref<Base::ILogger>&) {
    NOT_BUILT;
  }
  engine::Task<> InitializeAsync() override { co_return; }
  // The unset process means that there is nothing to do, by the contract of IBundlesService, so a
  // caller must test it before use.
  engine::Task<engine::Ref<IBundlesProcess>> LoadRequiredAsync() override { co_return nullptr; }
  engine::Ref<IBundlesProcess> LoadInBackground() override { return nullptr; }
  void RequestSoftLoadResume() override {}
  // An empty list says that no label was removed.
  engine::Task<std::vector<std::string>> RemoveFromCacheAsync() override {
    co_return std::vector<std::string>();
  }
};

}  // namespace RiruzuraVozav::Bundles
