#pragma once

#include <string>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// How often a popup was shown, and when.
struct ViewProcessorStateStorageData {
  std::string ViewTypeName;
  int ShowCount = 0;
  int LastShowLevel = -1;
  std::string LastShowTimeString = "01/01/0001 00:00:00";
  void AfterRead();
  REFLECTED(ViewProcessorStateStorageData);
};

}  // namespace Ortavia::Velodash
