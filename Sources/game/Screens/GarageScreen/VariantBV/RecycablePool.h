// Views that are used again, and elements of a list that borrow them.
#pragma once

#include "Sources/game/Screens/GarageScreen/VariantBV/RecycableCells.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

template <class T>
class IPool {
 public:
  virtual engine::Ref<T> Spawn() = 0;
  virtual void Unspawn(const engine::Ref<T>& view) = 0;
  virtual void Allocate(int count) = 0;
  virtual void Allocate() = 0;

 protected:
  ~IPool() = default;
};

/// Gives the view that came back last. Those that are free wait, switched off, in a container.
template <class T>
class RecycablePool final : public engine::Object, public IPool<T> {
 public:
  RecycablePool(engine::Ref<T> viewTemplate, engine::Ref<engine::Transform> container, bool allocateWhenEmpty)
      : viewTemplate(std::move(viewTemplate)),
        transform(std::move(container)),
        allocateWhenEmpty(allocateWhenEmpty) {}

  engine::Ref<T> Spawn() override {
    if (freeObjects.empty()) {
      if (!allocateWhenEmpty) throw engine::StateError("Pool has not enough objects");
      Allocate();
    }
    engine::Ref<T> view = std::move(freeObjects.back());
    freeObjects.pop_back();
    view->sceneObject().SetActive(true);
    return view;
  }
  void Unspawn(const engine::Ref<T>& view) override {
    if (!view || !transform) return;  // their window may be on its way out
    view->transform().SetParent(&*transform, false);
    Rest(view);
  }
  void Allocate(int count) override {
    for (int i = 0; i < count; ++i) Allocate();
  }
  void Allocate() override { Rest(engine::Instantiate(viewTemplate, &*transform)); }

 private:
  void Rest(const engine::Ref<T>& view) {
    view->transform().SetLocalPosition(engine::Vec3(0));
    view->transform().SetLocalRotation(engine::noTurn);
    view->transform().SetLocalScale(engine::Vec3(1));
    view->sceneObject().SetActive(false);
    freeObjects.push_back(view);
  }

  const engine::Ref<T> viewTemplate;
  const engine::Ref<engine::Transform> transform;
  std::vector<engine::Ref<T>> freeObjects;
  const bool allocateWhenEmpty;
};

/// Has a view only while it is seen. `Element` is what its list wants to know of it.
template <class T, class Element = IWindowElement>
class PoolingElement : public engine::Object, public Element {
 public:
  explicit PoolingElement(engine::Ref<IPool<T>> pool) : pool(std::move(pool)) {}

  void Create(engine::Transform& parent) override {
    view = pool->Spawn();
    view->transform().SetParent(&parent, false);
    AfretCreate(*view);
  }
  void Destroy() override {
    if (!view) return;
    BeforeDestroy(*view);
    pool->Unspawn(std::exchange(view, nullptr));
  }

 protected:
  virtual void BeforeDestroy(T&) {}
  virtual void AfretCreate(T&) {}
  const engine::Ref<T>& View() const { return view; }

 private:
  const engine::Ref<IPool<T>> pool;
  engine::Ref<T> view;
};

}  // namespace Ortavia::Velodash
