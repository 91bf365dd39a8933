/*
 * Helpers for scene objects, versions, animation and weighted choice. They share no state, and
 * most stand alone. The layer methods form a pair: the first returns the old layers, which the
 * second takes to put them back.
 */
#include "Sources/Common/HelpersAndExtensions/Extensions.h"

#include "engine/animation/Animator.h"
#include "engine/core/Strings.h"
#include "engine/render/ParticleSystem.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Canvas.h"

using namespace engine;

// The box in local space that encloses the turned world box. Each half-axis is turned on its own
// and its absolute parts are added up: extents (1, 1, 0) turned by 45 degrees about z give about
// (1.41, 1.41, 0).
Bounds Extensions::InverseTransformBounds(const Transform& transform, const Bounds& world) {
  Bounds own{transform.PointToLocal(world.center), Vec3(0)};
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 along(0);
    along[axis] = world.extents[axis];
    own.extents += glm::abs(transform.VectorToLocal(along));
  }
  return own;
}

int Extensions::GetDecimalDigitsCount(int64_t value) {
  if (value == 0) return 0;
  // Taken out first, as std::abs has no result for it that fits.
  if (value == INT64_MIN) return 1;
  return int(std::to_string(std::abs(value)).size()) + 1;
}

// Takes two to four non-negative numbers; parts not given stay -1. "1.2" gives {1, 2, -1, -1},
// while "1" and "1.x" give nothing.
std::optional<std::array<int, 4>> Extensions::ParseVersion(std::string_view version) {
  std::array<int, 4> parts{-1, -1, -1, -1};
  std::vector<std::string> texts = Split(version, ".");
  if (texts.size() < 2 || texts.size() > 4) return {};
  for (size_t i = 0; i < texts.size(); ++i) {
    std::optional<int> part = TryParse<int>(texts[i]);
    if (!part || *part < 0) return {};
    parts[i] = *part;
  }
  return parts;
}

int64_t Extensions::ParseProjectVersionToLong(RiruzuraVozav::Base::ILogger* logger,
                                              std::string_view version) {
  std::optional<std::array<int, 4>> parts = ParseVersion(version);
  if (!parts) {
    if (logger) logger->Error("Cant parse ProjectVersion: " + std::string(version));
    return -1;
  }
  auto [major, minor, build, revision] = *parts;
  // Unsigned: a version from outside may be too large, and turns over.
  return int64_t(uint64_t(major) * 1'000'000'000'000 + uint64_t(minor) * 1'000'000'000 +
                 uint64_t(std::max(build, 0)) * 1'000'000 + uint64_t(std::max(revision, 0)));
}

Ref<Canvas> Extensions::GetFirstRootCanvasInParent(const Transform& transform) {
  return Ref<Canvas>(Canvas::Above(transform));
}

static void ForAllBelow(SceneObject& object, const std::function<void(SceneObject&)>& work) {
  work(object);
  // Goes through a copy of the children, so the work may change the hierarchy meanwhile.
  for (const Ref<SceneObject>& child : std::vector(object.transform().Children())) ForAllBelow(*child, work);
}

Extensions::LayersData Extensions::SetLayerForAllInChildAndParent(SceneObject& object, int layer) {
  LayersData before;
  ForAllBelow(object, [&](SceneObject& one) {
    // The old layer must be noted before the next line overwrites it.
    before.emplace(one.InstanceId(), one.Layer());
    one.SetLayer(layer);
  });
  return before;
}
void Extensions::SetLayersForAllInChildAndParent(SceneObject& object, const LayersData& layers) {
  ForAllBelow(object, [&](SceneObject& one) {
    // Objects that weren't there when the layers were noted keep the layer they have.
    if (const int* layer = layers.TryGet(one.InstanceId())) one.SetLayer(*layer);
  });
}

std::optional<Bounds> Extensions::TryGetSharedBoundsFromChild(const SceneObject& object) {
  // Starts from the first renderer's box and not from an empty one at the origin, which would
  // stretch the result to it. Without renderers it stays unset.
  std::optional<Bounds> all;
  for (const Ref<Renderer>& renderer : object.GetAllInChildren<Renderer>()) {
    if (all) {
      all->Encapsulate(renderer->WorldBounds());
    } else {
      all = renderer->WorldBounds();
    }
  }
  return all;
}

void Extensions::DisableParticlesEmission(SceneObject& object) {
  for (const Ref<ParticleSystem>& particles : object.GetAllInChildren<ParticleSystem>())
    particles->Stop(false);
}

// Compares the name of the clip in the current state, not that of the state. A missing controller,
// state or clip counts as not playing.
bool Extensions::IsAnimationClipCurrentlyPlaying(const Animator& animator, std::string_view clipName) {
  if (!animator.controller) return false;
  const auto* state = animator.controller->states.TryGet(animator.Current().name);
  return state && state->clip && SameIgnoringCase(state->clip->Name(), clipName);
}

void Extensions::PlayAnimationAndUpdateAnimator(Animator& animator, int stateNameHash) {
  animator.Play(stateNameHash);
  // Evaluates the new state at once, without moving time on.
  animator.Update(0);
}

void Extensions::DebugObjectHierarchy(const SceneObject& object) {
  std::vector<std::string> names;
  for (const Transform* one = &object.transform(); one->Parent(); one = one->Parent()) {
    names.push_back(one->sceneObject().Name());
  }
  LogInfo("DebugObjectHierarchy: " + object.Name() + "\n" + Join(names, " -> "));
}

// Delay and callback are taken by value, so they live on in the coroutine while it waits.
Routine Extensions::CallDelayedWithCoroutine(Ref<Component>, float delay, Action<> callback,
                                             bool unscaledTime) {
  co_await Delay(delay, unscaledTime ? TimeFlow::Unscaled : TimeFlow::Game);
  callback();
}

// Picks an index with a chance in proportion to its weight; the weights needn't add up to 1. For
// {1, 3}, a draw of 2.5 leaves 1.5 after the first and -1.5 after the second, so index 1 is
// chosen. Callers must expect -1, which a total of zero or less gives.
int RandomUtils::SelectIndex(size_t count, const std::vector<float>& probabilities) {
  if (count == 0 || count != probabilities.size()) throw ArgumentError("Invalid input parameters");
  float total = 0;
  for (float probability : probabilities) total += probability;
  if (total <= 0) return -1;
  float left = Random::Rules().Range(0.f, total);
  for (size_t i = 0; i < count; ++i) {
    left -= probabilities[i];
    if (left <= 0) return int(i);
  }
  return -1;
}

void Ortavia::Velodash::ExtensionsHelpers::TransformExtension::SortChildren(Transform& parent,
                                                                            const Comparison& comparison,
                                                                            bool ascending,
                                                                            bool includeInactive) {
  // Holds the children apart from the parent's list, which the moves at the end reorder.
  std::vector<Ref<SceneObject>> sorted;
  for (const Ref<SceneObject>& child : parent.Children()) {
    if (includeInactive || child->ActiveSelf()) sorted.push_back(child);
  }
  std::ranges::stable_sort(sorted, [&](const Ref<SceneObject>& a, const Ref<SceneObject>& b) {
    int order = comparison(a->transform(), b->transform());
    // Descending order flips the sign instead of reversing the list, so equal children keep their
    // order both ways.
    return (ascending ? order : -order) < 0;
  });
  // Moving each to the end in turn leaves them sorted. Skipped inactive children aren't moved and
  // end up in front: A, x, C, B with x inactive becomes x, A, B, C.
  for (const Ref<SceneObject>& child : sorted) child->transform().SetAsLastSibling();
}

// Takes the position as the middle of the rectangle. Size 100 by 50 at scale 2 and position (300,
// 200) gives the corner (200, 150) and size 200 by 100.
Rect RectTransformExtensions::WorldRect(const RectTransform& rectTransform) {
  Vec2 size = rectTransform.Size() * Vec2(rectTransform.Scale());
  Vec2 corner = Vec2(rectTransform.Position()) - size / 2.f;
  return {corner.x, corner.y, size.x, size.y};
}
