// What each number of a sound plays.
#pragma once

#include <vector>

#include "Sources/game/Sound/SoundItem.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/assets/Asset.h"

namespace Ortavia::Velodash::Sound {

class SoundsBank final : public engine::Asset {
 public:
  const std::vector<engine::Ref<SoundItem>>& Items() const { return soundItems; }
  /// The first of this number. Unset, and logged, for an unknown one.
  engine::Ref<SoundItem> GetItem(int id) const;

 private:
  std::vector<engine::Ref<SoundItem>> soundItems;
  REFLECTED(SoundsBank);
};

}  // namespace Ortavia::Velodash::Sound

namespace Ortavia::Velodash {
namespace The {
engine::Ref<class Sound::SoundsBank> SoundsBank();
}
}  // namespace Ortavia::Velodash
