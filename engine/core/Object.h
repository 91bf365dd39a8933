// Objects that are counted, and the references that keep them, watch them, or notice that they are gone.
#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Error.h"
#include "engine/core/Memory.h"

namespace engine {

/// The name in the compiler's text for a template with one argument, "... [T = Velodash::Garage]".
std::string_view NameIn(const char* signature);

template <class T>
const char* Signature() {
  return __PRETTY_FUNCTION__;
}
template <class T>
std::string_view FullName() {
  return NameIn(Signature<T>());
}

class Object;

/// How many objects of a class are alive. What is left when the application has ended was kept by a circle.
struct ClassCount {
  explicit ClassCount(std::string_view name);
  std::string_view name;
  std::atomic<int> alive{0};
};
template <class T>
inline ClassCount classCount{FullName<T>()};
std::vector<std::string> LiveObjects();

/// What references count and compare. It stands apart from the object and outlasts it: so a Weak can ask for
/// an object that is gone, and an object seen through two interfaces is still known to be one.
class Identity : public InReused {
 public:
  explicit Identity(Object* object) : object_(object) {}

  void Keep() { references_.fetch_add(1, std::memory_order_relaxed); }
  void Release() {
    if (references_.fetch_sub(1, std::memory_order_acq_rel) == 1) Delete();
  }
  /// False once the last reference has gone. Nothing brings an object back, not even its destructor.
  bool TryKeep() {
    int count = references_.load(std::memory_order_relaxed);
    while (count > 0) {
      if (references_.compare_exchange_weak(count, count + 1, std::memory_order_acquire)) return true;
    }
    return false;
  }
  bool Gone() const { return references_.load(std::memory_order_relaxed) == 0; }

  void Watch() { watchers_.fetch_add(1, std::memory_order_relaxed); }
  void Unwatch() {
    if (watchers_.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
  }

  Object* object() const { return object_; }
  bool destroyed = false;
  ClassCount* count = nullptr;

 private:
  friend class Object;
  void Delete();

  std::atomic<int> references_{1};  // the first is New's, so that a constructor can't lose its own object
  std::atomic<int> watchers_{1};    // the first is the object's
  Object* object_;
};

class Object {
 public:
  Object() : identity_(new Identity(this)) {}
  Object(const Object&) : Object() {}  // a copy is an object of its own
  Object& operator=(const Object&) { return *this; }
  virtual ~Object();

  struct ByNew {
    size_t size;
  };
  static void* operator new(size_t size, ByNew) { return TakeMemory(size); }
  static void operator delete(void* memory, ByNew made) { GiveMemory(memory, made.size); }
  static void operator delete(void* memory, size_t size) { GiveMemory(memory, size); }

  Identity& identity() const { return *identity_; }
  bool Destroyed() const { return identity_->destroyed; }
  /// Engine operations begin with this one; plain fields stay readable.
  void RequireAlive() const;

 private:
  Identity* const identity_;
};

[[noreturn]] void ThrowUnset(std::string_view type);
[[noreturn]] void ThrowNoObject(std::string_view type);

template <class T>
Identity& IdentityOf(const T* object) {
  if constexpr (std::derived_from<T, Object>) {
    return object->identity();
  } else {  // an interface, which knows nothing of Object
    const auto* counted = dynamic_cast<const Object*>(object);
    if (!counted) ThrowNoObject(FullName<T>());
    return counted->identity();
  }
}

/// Keeps an object. The identity travels beside the pointer, so a declaration of T is enough to hold, copy
/// and compare references, and T may be an interface.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  /// From `this` or a plain pointer. Unset when the object is already in its destructor.
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(U* object) {
    Identity* identity = object ? &IdentityOf(object) : nullptr;
    if (identity && identity->TryKeep()) pointer_ = object, identity_ = identity;
  }
  Ref(const Ref& other) : Ref(other.pointer_, other.identity_) {
    if (identity_) identity_->Keep();
  }
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(const Ref<U>& other) : Ref(other.pointer_, other.identity_) {
    if (identity_) identity_->Keep();
  }
  Ref(Ref&& other) noexcept
      : Ref(std::exchange(other.pointer_, nullptr), std::exchange(other.identity_, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(pointer_, other.pointer_);
    std::swap(identity_, other.identity_);
    return *this;
  }
  ~Ref() {
    if (identity_) identity_->Release();
  }

  /// False when it is unset or its object was destroyed.
  explicit operator bool() const { return identity_ && !identity_->destroyed; }
  T* operator->() const {
    if (!pointer_) ThrowUnset(FullName<T>());
    return pointer_;
  }
  T& operator*() const { return *operator->(); }

  Object* object() const { return identity_ ? identity_->object() : nullptr; }

  template <class U>
  bool operator==(const Ref<U>& other) const {
    return identity_ == other.identity_;
  }
  template <class U>
  bool operator==(U* object) const {
    return *this == Ref<U>(object);
  }
  bool operator==(std::nullptr_t) const { return !*this; }

 private:
  template <class>
  friend class Ref;
  template <class>
  friend class Weak;
  friend struct Reflection;
  template <class U, class... Args>
  friend Ref<U> New(Args&&... args);

  Ref(T* pointer, Identity* identity) : pointer_(pointer), identity_(identity) {}  // takes over a count

  T* pointer_ = nullptr;
  Identity* identity_ = nullptr;
};

/// The same object as another class or interface; unset when it isn't one.
template <class T, class U>
Ref<T> As(const Ref<U>& object) {
  return Ref<T>(dynamic_cast<T*>(object.object()));
}

/// Keeps nothing. For whatever looks back at its owner, and for handlers.
template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Weak(U* object) : pointer_(object), identity_(object ? &IdentityOf(object) : nullptr) {
    Watch();
  }
  template <class U>
    requires std::convertible_to<U*, T*>
  Weak(const Ref<U>& object) : pointer_(object.pointer_), identity_(object.identity_) {
    Watch();
  }
  Weak(const Weak& other) : pointer_(other.pointer_), identity_(other.identity_) { Watch(); }
  Weak(Weak&& other) noexcept
      : pointer_(std::exchange(other.pointer_, nullptr)),
        identity_(std::exchange(other.identity_, nullptr)) {}
  Weak& operator=(Weak other) noexcept {
    std::swap(pointer_, other.pointer_);
    std::swap(identity_, other.identity_);
    return *this;
  }
  ~Weak() {
    if (identity_) identity_->Unwatch();
  }

  Ref<T> Lock() const { return identity_ && identity_->TryKeep() ? Ref<T>(pointer_, identity_) : Ref<T>(); }
  Identity* identity() const { return identity_; }
  bool operator==(const Weak& other) const { return identity_ == other.identity_; }

 private:
  void Watch() {
    if (identity_) identity_->Watch();
  }

  T* pointer_ = nullptr;
  Identity* identity_ = nullptr;
};

template <class T, class... Args>
Ref<T> New(Args&&... args) {
  T* made = new (Object::ByNew{sizeof(T)}) T(std::forward<Args>(args)...);
  Identity& identity = static_cast<Object*>(made)->identity();
  identity.count = &classCount<T>;
  ++identity.count->alive;
  return Ref<T>(made, &identity);
}

/// What scenes do at the end of a frame: references see the object as gone, its memory stays with them.
inline void DestroyNow(Object& object) { object.identity().destroyed = true; }

}  // namespace engine

/// By identity, as references are compared.
template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& object) const noexcept {
    return std::hash<const void*>()(object.object());
  }
};
