// How a service tells where it is found.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Static.h"

/// Beside a class, in Ortavia::Velodash: The::Name() answers what the start-up gave to The::SetName, unset
/// before that.
#define SERVICE(Type, Name)                                                             \
  namespace The {                                                                       \
  inline engine::Static<engine::Ref<class Type>> Name##_;                               \
  inline const engine::Ref<class Type>& Name() { return *Name##_; }                     \
  inline void Set##Name(engine::Ref<class Type> value) { *Name##_ = std::move(value); } \
  }                                                                                     \
  static_assert(true)
