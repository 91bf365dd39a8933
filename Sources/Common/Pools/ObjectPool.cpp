/*
 * Registers the pool data's fields and the component's base for reflection.
 */
#include "Sources/Common/Pools/ObjectPool.h"

REFLECT(ObjectInPoolData) {
  FIELD(m_Template);
  FIELD(m_StartCount);
}
REFLECT(PoolMonoBehaviour) { BASE(Component); }
