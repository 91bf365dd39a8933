// Models in files, as artists' tools write them: glTF 2.0.
#pragma once

#include <string>

#include "engine/core/Object.h"

namespace engine {

class Mesh;

/// All that the file's scene shows, as one mesh with a part for each primitive. Where a vertex has no colour,
/// gloss or glow of its own, the file's material gives it. Throws an Error with the reason.
Ref<Mesh> ReadGltf(const std::string& path);
/// As a .glb file, which ReadGltf reads back exactly.
void WriteGltf(const Mesh& mesh, const std::string& path);

}  // namespace engine
