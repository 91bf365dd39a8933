#include "Sources/Common/Pools/ObjectPool.h"

REFLECT(PoolMonoBehaviour) { BASE(Component); }
