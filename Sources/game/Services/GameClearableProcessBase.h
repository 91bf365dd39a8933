// Something that ends with the level.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class GameClearableProcessBase : public engine::Object {
 protected:
  void InitClearable();
  virtual void OnLevelCleared() { Clear(); }
  virtual void Clear();  // overrides call it too

 private:
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
