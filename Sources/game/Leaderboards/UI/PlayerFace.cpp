#include "Sources/game/Leaderboards/UI/PlayerFace.h"

#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "engine/assets/Assets.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(PlayerFace) {
  BASE(Component);
  FIELD(avatarImage);
  FIELD(frameBackgroundImage);
  FIELD(frameForegroundImage);
}

/// Without the log of a look-up: other players may have what came with a later version.
template <class Item>
static Ref<Item> Find(const std::vector<Ref<Item>>& items, int id) {
  const auto found = std::ranges::find(items, id, [](const Ref<Item>& item) { return item->ID(); });
  return found == items.end() ? nullptr : *found;
}
static void Put(Image& image, const AssetRef<Sprite>& sprite) {
  image.sprite = sprite ? Assets::Get<Sprite>(sprite.Address()) : nullptr;
  image.SetEnabled(bool(image.sprite));
}

void PlayerFace::Show(int avatarId, int frameId) {
  const auto bank = The::PlayerAccountBank();
  const auto avatar = Find(bank->avatars->ItemsT(), avatarId);
  const auto frame = Find(bank->frames->ItemsT(), frameId);
  Put(*avatarImage, avatar ? avatar->sprite : AssetRef<Sprite>());
  Put(*frameBackgroundImage, frame ? frame->background : AssetRef<Sprite>());
  Put(*frameForegroundImage, frame ? frame->foreground : AssetRef<Sprite>());
}

}  // namespace Ortavia::Velodash
