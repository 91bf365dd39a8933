// Objects that are used again instead of being made anew.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "Sources/Common/Pools/IPoolObject.h"
#include "engine/core/Map.h"
#include "engine/core/Static.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Wait.h"

template <class T>
class PoolBase : public engine::Object {
 public:
  /// The first that is free, or a new one.
  engine::Ref<T> GetObjectFromPool() {
    ForgetDestroyed();
    for (const engine::Ref<T>& object : ObjectsList) {
      if (object->CanBeUsed()) return object;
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
  int Size() {
    ForgetDestroyed();
    return int(ObjectsList.size());
  }

  std::vector<engine::Ref<T>> ObjectsList;  // in the order of their making

 protected:
  virtual engine::Ref<T> Make() = 0;
  /// A scene takes its objects with it.
  void ForgetDestroyed() {
    std::erase_if(ObjectsList, [](const engine::Ref<T>& object) { return !object; });
  }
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

struct ObjectInPoolData {
  engine::Ref<engine::SceneObject> m_Template;
  int m_StartCount = 0;
  REFLECTED(ObjectInPoolData);
};

/// Several pools, by the names of their templates.
template <class T>
class MultipleObjectsPool {
 public:
  MultipleObjectsPool(const std::vector<ObjectInPoolData>& data, engine::Transform* parent) {
    for (const auto& [objectTemplate, startCount] : data) {
      const std::string& name = objectTemplate->Name();
      if (objectsPoolsMap.contains(name)) throw engine::ArgumentError("two pools of one name: " + name);
      objectsPoolsMap.emplace(name, engine::New<ObjectPoolMono<T>>(objectTemplate, parent, startCount));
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

/// Pools that the authors of a scene fill. The latest one answers:
///   class Debris : public ObjectPoolManager<Splinter> { REFLECTED(Debris); };
///   REFLECT(Debris) { BASE(Component); FIELD(objectsInPoolData); }
template <class T>
class ObjectPoolManager : public engine::Component {
 public:
  std::vector<ObjectInPoolData> objectsInPoolData;

  virtual void Init() { objectsPool.emplace(objectsInPoolData, nullptr); }
  /// Unset for an unknown name, or without a manager.
  static engine::Ref<T> GetObjectByName(const std::string& objectName) {
    return *instance ? (*instance)->objectsPool->GetObjectFromPoolByName(objectName) : engine::Ref<T>();
  }

 protected:
  void OnCreate() override {
    Init();
    *instance = this;
  }

 private:
  inline static engine::Static<engine::Ref<ObjectPoolManager>> instance;
  std::optional<MultipleObjectsPool<T>> objectsPool;
};

/// Free while its object is switched off.
class PoolMonoBehaviour : public engine::Component, public IPoolObject {
 public:
  void InitByPool() override { sceneObject().SetActive(true); }
  bool CanBeUsed() const override { return !sceneObject().ActiveSelf(); }

  REFLECTED(PoolMonoBehaviour);
};
