/*
 * Looks up an avatar and a frame by their ids and puts their sprites on three images, which must
 * all be set.
 */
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

static void Put(Image& image, const AssetRef<Sprite>& sprite) {
  // Emptied as well as switched off, so that a face used again doesn't keep the former player's
  // picture.
  image.sprite = sprite ? Assets::Get<Sprite>(sprite.Address()) : nullptr;
  image.SetEnabled(bool(image.sprite));
}

void PlayerFace::Show(int avatarId, int frameId) {
  const auto bank = The::PlayerAccountBank();
  const auto avatar = FindOfOthers(bank->avatars->ItemsT(), avatarId);
  const auto frame = FindOfOthers(bank->frames->ItemsT(), frameId);
  // Each is looked up by itself: an unknown avatar still gets its frame, and the other way round.
  Put(*avatarImage, avatar ? avatar->sprite : AssetRef<Sprite>());
  Put(*frameBackgroundImage, frame ? frame->background : AssetRef<Sprite>());
  Put(*frameForegroundImage, frame ? frame->foreground : AssetRef<Sprite>());
}

}  // namespace Ortavia::Velodash
