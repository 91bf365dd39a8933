#include "Sources/Analytics/AnalyticPlayerProfile.h"

namespace Ortavia::Analytics::Velodash {

REFLECT(AnalyticPlayerProfile) {}

}  // namespace Ortavia::Analytics::Velodash
