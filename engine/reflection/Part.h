// Members whose classes their owner's header only declares.
#pragma once

#include "engine/reflection/Type.h"

namespace engine {

/// Like a member, and always there, but a declaration of T is enough. Constructors and the destructor of its
/// owner stand in the owner's source, which includes T.
template <class T>
class Part {
 public:
  Part() : value_(std::make_unique<T>()) {}
  T& operator*() const { return *value_; }
  T* operator->() const { return &*value_; }
  void Reset() { value_ = std::make_unique<T>(); }

 private:
  std::unique_ptr<T> value_;
};

/// It is written and read like a T.
template <class T>
struct Shape<Part<T>> {
  static void* Value(void* part) { return &**static_cast<Part<T>*>(part); }
  static constexpr OptionalAccess access{
      {&typeSlot<T>}, &Value, &Value, [](void* part) { static_cast<Part<T>*>(part)->Reset(); }};
  static void describe(TypeInfo& info) {
    DescribeAs(info, TypeKind::Optional, sizeof(Part<T>), lifetimeInParts<Part<T>>);
    info.optional = &access;
  }
};

}  // namespace engine
