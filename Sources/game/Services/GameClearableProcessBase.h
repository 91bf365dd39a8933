// Something that ends with the level.
#pragma once

#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class GameClearableProcessBase : public engine::Object {
 protected:
  void InitClearable();
  virtual void OnLevelCleared() { Clear(); }
  virtual void Clear();  // overrides call it too
};

}  // namespace Ortavia::Velodash
