#pragma once

namespace Ortavia::Velodash {

/// Places in the row of bosses. Who stands there, the BossBank says.
enum class EBoss : int {
  ElDiablo = 0,
  Chen = 1,
  Manuel = 2,
  Marcus = 3,
  Pepe = 4,
  MinJun = 5,
  LilSian = 6,
  Furiosa = 7
};

}  // namespace Ortavia::Velodash
