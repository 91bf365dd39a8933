#pragma once

#include <string>

namespace engine::audio {

/// The path of a sound; the build makes them all.
std::string SoundFile(const std::string& name);

}  // namespace engine::audio
