// Lists that remote configs write in either of two ways.
#pragma once

#include "engine/json/General.h"

namespace Ortavia::Velodash {

/// Writes a list as such, and also reads {"data": [...]}; nothing is an empty list.
const engine::json::Converter& ReferenceJsonListConverter();

}  // namespace Ortavia::Velodash
