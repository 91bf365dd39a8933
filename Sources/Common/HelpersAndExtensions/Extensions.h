// Small things that every part of the game does.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Map.h"
#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Routine.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace engine {
class Animator;
class Canvas;
}  // namespace engine

struct Extensions {
  // ---- Lists, as a new one: for the arrays of configs and saves ----

  /// Before `index`, or at the end. RangeError beyond it.
  template <class T>
  static std::vector<T> Add(std::vector<T> array, const std::type_identity_t<T>& element, int index = -1) {
    if (index > int(array.size()))
      throw engine::RangeError("no place " + std::to_string(index) + " in a list");
    array.insert(index < 0 ? array.end() : array.begin() + index, element);
    return array;
  }
  template <class T>
  static std::vector<T> RemoveAt(std::vector<T> array, int index) {
    if (index < 0 || index >= int(array.size())) {
      throw engine::RangeError("no place " + std::to_string(index) + " in a list");
    }
    array.erase(array.begin() + index);
    return array;
  }
  /// Without the first that equals it.
  template <class T>
  static std::vector<T> Remove(std::vector<T> array, const std::type_identity_t<T>& element) {
    auto found = std::ranges::find(array, element);
    if (found != array.end()) array.erase(found);
    return array;
  }

  // ---- Values ----

  static engine::Vec2 XY(engine::Vec3 v) { return {v.x, v.y}; }
  static engine::Vec2 XZ(engine::Vec3 v) { return {v.x, v.z}; }
  static engine::Vec2 ZY(engine::Vec3 v) { return {v.z, v.y}; }
  static engine::Color SetAlpha(engine::Color color, float alpha) { return color.a = alpha, color; }
  static engine::Color MultiplyAlpha(engine::Color color, float by) { return color.a *= by, color; }
  static engine::Color MultiplyRGB(engine::Color color, float by) {
    return color * engine::Color{by, by, by, 1};
  }
  static float GetVolume(const engine::Bounds& box) {
    return 8 * box.extents.x * box.extents.y * box.extents.z;
  }
  /// A box of the world, around it in a transform's own space.
  static engine::Bounds InverseTransformBounds(const engine::Transform& transform,
                                               const engine::Bounds& world);

  /// One more than there are digits, and 0 for 0: stored numbers count on it.
  static int GetDecimalDigitsCount(int64_t value);
  /// Two to four whole numbers with dots between; -1 for those that aren't given.
  static std::optional<std::array<int, 4>> ParseVersion(std::string_view version);
  /// "1.2.3" as 1,002,003,000,000. -1 and an error for what is no version.
  static int64_t ParseProjectVersionToLong(RiruzuraVozav::Base::ILogger* logger, std::string_view version);

  // ---- Scene objects ----

  template <class T>
  static engine::Ref<T> AddComponentIfNone(engine::SceneObject& object) {
    engine::Ref<T> found = object.Get<T>();
    return found ? found : object.Add<T>();
  }
  /// Looks for it unless it is set. Whether it is set then.
  template <class T>
  static bool GetComponentIfNull(const engine::SceneObject& object, engine::Ref<T>& result) {
    if (!result) result = object.Get<T>();
    return bool(result);
  }
  template <class T>
  static bool GetComponentInChildrenIfNull(const engine::SceneObject& object, engine::Ref<T>& result) {
    if (!result) result = object.GetInChildren<T>();
    return bool(result);
  }
  /// Below the object, without its own.
  template <class T>
  static std::vector<engine::Ref<T>> GetComponentsInChildrenOnly(const engine::SceneObject& object) {
    std::vector<engine::Ref<T>> all;
    for (const auto& child : object.transform().Children()) {
      for (engine::Ref<T>& found : child->GetAllInChildren<T>()) all.push_back(std::move(found));
    }
    return all;
  }
  static engine::Ref<engine::Canvas> GetFirstRootCanvasInParent(const engine::Transform& transform);

  using LayersData = engine::Map<int, int>;  // the layer by the object's instance id
  /// The object and all below it. Gives what they had.
  static LayersData SetLayerForAllInChildAndParent(engine::SceneObject& object, int layer);
  static void SetLayersForAllInChildAndParent(engine::SceneObject& object, const LayersData& layers);

  /// Switches the first, or all of a class on the object.
  template <class T>
  static void ToggleComponent(engine::SceneObject& object, bool enabled) {
    if (engine::Ref<T> found = object.Get<T>()) found->SetEnabled(enabled);
  }
  template <class T>
  static void ToggleColiders(engine::SceneObject& object, bool enabled) {
    for (const engine::Ref<T>& collider : object.GetAll<T>()) collider->SetEnabled(enabled);
  }

  /// Around all renderers on the object and below; none without any.
  static std::optional<engine::Bounds> TryGetSharedBoundsFromChild(const engine::SceneObject& object);
  /// Particles that live run out.
  static void DisableParticlesEmission(engine::SceneObject& object);
  static bool IsAnimationClipCurrentlyPlaying(const engine::Animator& animator, std::string_view clipName);
  /// Shown in this frame already.
  static void PlayAnimationAndUpdateAnimator(engine::Animator& animator, int stateNameHash);
  static void DebugObjectHierarchy(const engine::SceneObject& object);

  /// Stops with its component, or by its own Stop().
  static engine::Routine CallDelayedWithCoroutine(engine::Ref<engine::Component> host, float delay,
                                                  engine::Action<> callback, bool unscaledTime = false);
};

struct EnumExtensions {
  template <class T>
  static bool HasAnyFlags(T flags, T filter) {
    return (int64_t(flags) & int64_t(filter)) != 0;
  }
};

struct RandomUtils {
  /// One of them by its weight; an empty value when all weights are 0. ArgumentError when the lists don't
  /// match.
  template <class T>
  static T SelectRandom(const std::vector<T>& items, const std::vector<float>& probabilities) {
    int index = SelectIndex(items.size(), probabilities);
    return index < 0 ? T() : items[size_t(index)];
  }

 private:
  static int SelectIndex(size_t count, const std::vector<float>& probabilities);
};

namespace Ortavia::Velodash::ExtensionsHelpers {

struct TransformExtension {
  /// Below 0: the first comes first.
  using Comparison = std::function<int(const engine::Transform&, const engine::Transform&)>;
  /// Equal children keep their order. Inactive ones that are left out stay in front.
  static void SortChildren(engine::Transform& parent, const Comparison& comparison, bool ascending = true,
                           bool includeInactive = true);
  template <class Key>
  static void SortChildrenBy(engine::Transform& parent, const Key& keySelector, bool ascending = true,
                             bool includeInactive = true) {
    SortChildren(
        parent,
        [&](const engine::Transform& a, const engine::Transform& b) {
          auto keyA = keySelector(a), keyB = keySelector(b);
          return keyA < keyB ? -1 : keyB < keyA ? 1 : 0;
        },
        ascending, includeInactive);
  }
};

}  // namespace Ortavia::Velodash::ExtensionsHelpers

struct RectTransformExtensions {
  /// As if the pivot were the middle and nothing turned.
  static engine::Rect WorldRect(const engine::RectTransform& rectTransform);
  static bool Overlaps(const engine::RectTransform& a, const engine::RectTransform& b) {
    return WorldRect(a).Overlaps(WorldRect(b));
  }
};
