/*
 * Hides the previews of all sizes on creation and shows the one that is asked for.
 */
#include "Sources/game/RenderScene/LootboxPreview.h"

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LootboxPreview) {
  BASE(Component);
  FIELD(sizePreviewPairs);
}
REFLECT(LootboxPreview::SizePreviewPair) {
  FIELD(preview);
  FIELD(size);
}

void LootboxPreview::OnCreate() {
  for (const SizePreviewPair& pair : sizePreviewPairs) pair.preview->SetActive(false);
}

// Has to follow OnCreate, which would hide the preview again. It hides none itself, so a second
// size appears beside the first.
void LootboxPreview::ActivatePreview(LootboxChestSize size) {
  auto wanted = std::ranges::find(sizePreviewPairs, size, &SizePreviewPair::size);
  if (wanted != sizePreviewPairs.end()) wanted->preview->SetActive(true);
}

}  // namespace Ortavia::Velodash
