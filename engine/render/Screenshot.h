// Pictures on demand. Off-screen these are the only ones that are drawn.
#pragma once

#include <string>

#include "engine/core/Object.h"

namespace engine {

class Texture;

/// Draws the scene as it is now, with the interface, and writes it as a PNG. Throws an Error when there is no
/// picture, or no place for the file.
void Screenshot(const std::string& path);
/// The same to look at.
Ref<Texture> TakePicture();
/// Draws it, and no more.
void DrawPicture();
/// Milliseconds that the latest one took, and the graphics card for one shortly before. The
/// card is timed as long as somebody asks.
struct PictureCost {
  float milliseconds = 0, gpuMilliseconds = 0;
};
PictureCost CostOfPicture();
/// False while the interface hides the world, and what is new in it is still made ready to be drawn.
bool IsWorldReady();

}  // namespace engine
