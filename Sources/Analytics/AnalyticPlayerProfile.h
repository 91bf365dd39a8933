// What analytics remember of a player. It travels with his progress.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/core/Static.h"
#include "engine/reflection/Type.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Analytics::Velodash {

class AnalyticPlayerProfile final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;

  static const engine::Ref<AnalyticPlayerProfile>& Current() {
    if (!*current_) *current_ = engine::New<AnalyticPlayerProfile>();
    return *current_;
  }
  /// Takes the place of the current one, and is stored.
  static void Set(const engine::Ref<ILogger>&, engine::Ref<AnalyticPlayerProfile> profile) {
    NOT_BUILT;
    *current_ = std::move(profile);
  }

 private:
  inline static engine::Static<engine::Ref<AnalyticPlayerProfile>> current_;
  REFLECTED(AnalyticPlayerProfile);
};

}  // namespace Ortavia::Analytics::Velodash
