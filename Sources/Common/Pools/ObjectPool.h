// Objects that are used again instead of being made anew.
#pragma once

#include <functional>
#include <vector>

#include "engine/core/Map.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Wait.h"

/// Says itself whether it is free. Its user makes it busy before the next one asks.
class IPoolObject {
 public:
  virtual void InitByPool() {}  // once, when its pool has made it
  virtual bool CanBeUsed() const = 0;

 protected:
  ~IPoolObject() = default;
};

template <class T>
class PoolBase : public engine::Object {
 public:
  /// The first that is free, or a new one.
  engine::Ref<T> GetObjectFromPool() {
    for (const engine::Ref<T>& object : ObjectsList) {
      if (object && object->CanBeUsed()) return object;  // what a scene has destroyed is passed over
    }
    return Add();
  }
  void ExecuteOnAll(const std::function<void(T&)>& function) {
    for (const engine::Ref<T>& object : std::vector(ObjectsList)) {
      if (object) function(*object);
    }
  }
  /// Forgets them; nothing is destroyed.
  void Clear() { ObjectsList.clear(); }
  int Size() const { return int(ObjectsList.size()); }

  std::vector<engine::Ref<T>> ObjectsList;  // in the order of their making

 protected:
  virtual engine::Ref<T> Make() = 0;
  engine::Ref<T> Add() {
    engine::Ref<T> made = Make();
    made->InitByPool();
    ObjectsList.push_back(made);
    return made;
  }
  void Init(int startNumber) {
    for (int i = 0; i < startNumber; ++i) Add();
  }
};

template <class T>
class ObjectPool final : public PoolBase<T> {
 public:
  ObjectPool(int startNumber, std::function<engine::Ref<T>()> createInstance)
      : createInstanceMethod(std::move(createInstance)) {
    this->Init(startNumber);
  }

 protected:
  engine::Ref<T> Make() override { return createInstanceMethod(); }

 private:
  std::function<engine::Ref<T>()> createInstanceMethod;
};

/// Copies of a template, below a parent.
template <class T>
class ObjectPoolMono final : public PoolBase<T> {
 public:
  ObjectPoolMono(engine::Ref<engine::SceneObject> objectTemplate, engine::Transform* parent, int startNumber)
      : objectTemplate(std::move(objectTemplate)), parentTransf(parent) {
    this->Init(startNumber);
  }

  /// Makes one every `frequencyFrames` frames until there are so many, so that no frame has to make them all.
  engine::Task<> PreheatPoolDelayed(int wantedAmount, int frequencyFrames, int delayFrames,
                                    engine::CancelToken token = {}) {
    for (int i = 0; i < delayFrames; ++i) co_await engine::NextFrame(engine::Point::Update, token);
    while (this->Size() < wantedAmount) {
      this->Add();
      for (int i = 0; i < frequencyFrames; ++i) co_await engine::NextFrame(engine::Point::Update, token);
    }
  }

 protected:
  engine::Ref<T> Make() override {
    engine::Ref<engine::SceneObject> object =
        engine::Instantiate(objectTemplate, parentTransf ? &*parentTransf : nullptr);
    engine::Ref<T> component = object->GetInChildren<T>(true);
    if (!component) {
      engine::DestroyNow(object);
      throw engine::NullReferenceError("a pool's template has no such component: " + objectTemplate->Name());
    }
    return component;
  }

 private:
  engine::Ref<engine::SceneObject> objectTemplate;
  engine::Ref<engine::Transform> parentTransf;
};

/// Several pools, by the names of their templates.
template <class T>
class MultipleObjectsPool {
 public:
  struct Entry {
    engine::Ref<engine::SceneObject> Template;
    int StartCount = 0;
  };
  MultipleObjectsPool(const std::vector<Entry>& data, engine::Transform* parent) {
    for (const Entry& entry : data) {
      if (objectsPoolsMap.contains(entry.Template->Name())) {
        throw engine::ArgumentError("two pools of one name: " + entry.Template->Name());
      }
      objectsPoolsMap.emplace(entry.Template->Name(),
                              engine::New<ObjectPoolMono<T>>(entry.Template, parent, entry.StartCount));
    }
  }

  /// Unset for an unknown name.
  engine::Ref<T> GetObjectFromPoolByName(const std::string& name) {
    auto* pool = objectsPoolsMap.TryGet(name);
    return pool ? (*pool)->GetObjectFromPool() : engine::Ref<T>();
  }
  std::vector<engine::Ref<T>> GetAllObjectsInPool() const {
    std::vector<engine::Ref<T>> all;
    for (const auto& [name, pool] : objectsPoolsMap) {
      all.insert(all.end(), pool->ObjectsList.begin(), pool->ObjectsList.end());
    }
    return all;
  }
  void ExecuteOnAll(const std::function<void(T&)>& action) {
    for (const auto& [name, pool] : objectsPoolsMap) pool->ExecuteOnAll(action);
  }

 private:
  engine::Map<std::string, engine::Ref<ObjectPoolMono<T>>> objectsPoolsMap;
};

/// Free while its object is switched off.
class PoolMonoBehaviour : public engine::Component, public IPoolObject {
 public:
  void InitByPool() override { sceneObject().SetActive(true); }
  bool CanBeUsed() const override { return !sceneObject().ActiveSelf(); }

  REFLECTED(PoolMonoBehaviour);
};
