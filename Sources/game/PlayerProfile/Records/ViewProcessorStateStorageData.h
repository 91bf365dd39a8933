#pragma once

#include <string>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// Names of classes are stored. One that is written otherwise by now is found by its alias.
std::string PresentClassName(const std::string& stored);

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
