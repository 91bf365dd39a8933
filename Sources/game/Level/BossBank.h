// Who the bosses are.
#pragma once

#include <vector>

#include "Sources/Common/Localization/TextLocalizer.h"
#include "engine/assets/Asset.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

enum class EBoss : int;

struct BossParameters {
  EBoss Type{};
  Localization::LocalizedText Name;
  engine::Ref<engine::Sprite> Avatar, CarPreview;
  REFLECTED(BossParameters);
};

class BossBank : public engine::Asset {
 public:
  std::vector<BossParameters> Bosses;
  REFLECTED(BossBank);
};

}  // namespace Ortavia::Velodash
