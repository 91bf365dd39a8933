// A picture of the interface that stands in the world.
#pragma once

#include "engine/render/Billboard.h"
#include "engine/ui/Sprite.h"

namespace engine {

class SpriteRenderer : public Billboard {
 public:
  int resolution = 256;  // pixels in height

  void SetSprite(const Ref<Sprite>& sprite);

 protected:
  void Activated() override;

 private:
  Ref<Sprite> sprite;
  REFLECTED(SpriteRenderer);
};

}  // namespace engine
