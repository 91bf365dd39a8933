// Actions and functions as values, and events.
#pragma once

#include <array>
#include <atomic>
#include <bit>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Object.h"

namespace engine {

/// One object and what is called on it.
struct Handler {
  Weak<const Object> owner;       // not kept, or a window and its button would keep each other
  Ref<const Object> kept;         // set when it was bound with Keep
  std::shared_ptr<void> closure;  // set when it is one
  void* target;                   // the object as the method's class sees it, or the closure
  const void* method;             // see TagOf
  void (*call)();                 // whoever made it knows the real type
  std::string_view name;

  bool operator==(const Handler& other) const {
    return owner == other.owner && target == other.target && method == other.method;
  }
};

/// Replaced, never changed: whoever walks a list sees it as it was.
using HandlerList = std::vector<Handler, Reused<Handler>>;
using Handlers = std::shared_ptr<const HandlerList>;
Handlers Joined(const Handlers& handlers, const Handlers& more);
Handlers Parted(const Handlers& handlers, const Handlers& less);  // without the latest occurrence
Handlers WithoutGone(const Handlers& handlers, const Handlers&);

/// Holds every owner until a call ends: an earlier handler may drop the last reference to a later one.
class HeldOwners {
 public:
  explicit HeldOwners(const HandlerList& handlers) : handlers_(handlers) {
    for (const Handler& handler : handlers_) {
      if (!handler.owner.identity()->TryKeep()) MissOwner(handler);
    }
  }
  ~HeldOwners() {
    for (const Handler& handler : handlers_) {
      if (Holds(handler)) handler.owner.identity()->Release();
    }
  }
  /// What was gone at the start stays gone, and what was not is held: so nothing has to be noted down.
  static bool Holds(const Handler& handler) { return !handler.owner.identity()->Gone(); }
  bool MissesSome() const { return missesSome_; }

 private:
  void MissOwner(const Handler& handler);
  const HandlerList& handlers_;
  bool missesSome_ = false;
};

/// Whose handler it is: `this`, a reference, or Keep(either).
template <class T>
struct Owner {
  Owner(T* owner) : object(owner) {}
  Owner(const Ref<T>& owner) : object(&*owner) {}
  T* object;
  Ref<T> kept;
};
/// For the pending answer that alone should keep its object: Bind<&Shop::OnAnswer>(Keep(this)).
template <class T>
Owner<T> Keep(T* object) {
  Owner<T> owner(object);
  owner.kept = object;
  return owner;
}
template <class T>
Owner<T> Keep(const Ref<T>& object) {
  return Keep(&*object);
}

template <class Class, class Signature>
std::type_identity<Class> ClassOf(Signature Class::* method);

template <auto Method>
inline constexpr char methodTag = 0;

/// Tells methods apart, but not by the address of their code: linkers merge equal functions. A pointer to a
/// virtual method holds its place in the class's table, so an override counts as the method it overrides.
template <auto Method>
const void* TagOf() {
  auto words = std::bit_cast<std::array<std::ptrdiff_t, 2>>(Method);
#if defined(__aarch64__) || defined(__arm__)
  bool isVirtual = words[1] & 1;
#else
  bool isVirtual = words[0] & 1;
#endif
  return isVirtual ? reinterpret_cast<const void*>(words[0] | 1) : &methodTag<Method>;
}

template <auto Method>
std::string_view MethodName() {
  return NameIn(__PRETTY_FUNCTION__);
}

/// The owner of handlers that have none.
const Object& Nobody();

/// What Bind gives. The event or action that takes it knows with which parameters the method is called.
template <auto Method, class Whose>
struct Bound {
  Whose owner;
};
template <auto Method, class T>
auto Bind(const T& owner) {
  return Bound<Method, decltype(Owner(owner))>{Owner(owner)};
}
/// A function that belongs to no object: Bind<&OnQuit>().
template <auto Function>
struct BoundFunction {};
template <auto Function>
BoundFunction<Function> Bind() {
  return {};
}

template <class Signature>
class Func;
template <class... Args>
class Event;

/// A value that can be called: unset or set, copied, compared, joined with +=, parted with -=.
template <class R, class... Args>
class Func<R(Args...)> {
 public:
  Func() = default;
  Func(std::nullptr_t) {}
  template <auto Method, class T>
  Func(const Bound<Method, Owner<T>>& bound) {
    using Class = typename decltype(ClassOf(Method))::type;
    Class* target = const_cast<std::remove_const_t<T>*>(bound.owner.object);
    Call call = [](void* object, Pass<Args>... args) {
      return static_cast<R>((static_cast<Class*>(object)->*Method)(args...));
    };
    Set(bound.owner, target, TagOf<Method>(), call, MethodName<Method>());
  }
  template <auto Function>
  Func(BoundFunction<Function>) {
    Call call = [](void*, Pass<Args>... args) { return static_cast<R>(Function(args...)); };
    Set(Owner(&Nobody()), nullptr, &methodTag<Function>, call, MethodName<Function>());
  }
  /// {this, [this](int id) { ... }}: a stored closure names its owner, and equals only itself and its copies.
  template <class T, class F>
  Func(const T& owner, F closure, Caller at = {}) {
    auto held = NewShared<F>(std::move(closure));
    Call call = [](void* f, Pass<Args>... args) { return static_cast<R>((*static_cast<F*>(f))(args...)); };
    Set(Owner(owner), held.get(), nullptr, call, at.Method(), held);
  }

  explicit operator bool() const { return handlers_ != nullptr; }
  /// The bare name of the method behind it, or of the one that made the closure; empty when it is unset.
  std::string_view Method() const {
    std::string_view name = handlers_ ? handlers_->back().name : std::string_view();
    return name.substr(name.rfind(':') + 1);
  }

  /// An unset action does nothing. A function that nobody can answer throws.
  R operator()(Args... args) const {
    Handlers handlers = handlers_;  // this Func may be cleared, or end, during its own call
    if constexpr (std::is_void_v<R>) {
      if (!handlers) return;
      HeldOwners owners(*handlers);
      CallAll(*handlers, args...);
    } else {
      std::optional<R> result;
      if (handlers) {
        HeldOwners owners(*handlers);
        for (const Handler& handler : *handlers) {
          if (HeldOwners::Holds(handler)) result = Restore(handler)(handler.target, args...);
        }
      }
      if (!result) throw NullReferenceError("nobody answers a call");
      return *std::move(result);
    }
  }

  Func& operator+=(const Func& other) {
    handlers_ = Joined(handlers_, other.handlers_);
    return *this;
  }
  Func& operator-=(const Func& other) {
    handlers_ = Parted(handlers_, other.handlers_);
    return *this;
  }
  bool operator==(const Func& other) const {
    return handlers_ == other.handlers_ || (handlers_ && other.handlers_ && *handlers_ == *other.handlers_);
  }

 private:
  template <class...>
  friend class Event;

  template <class A>
  using Pass = std::conditional_t<std::is_reference_v<A>, A, const A&>;
  using Call = R (*)(void* target, Pass<Args>... args);

  static Call Restore(const Handler& handler) { return reinterpret_cast<Call>(handler.call); }

  static void CallAll(const HandlerList& handlers, Pass<Args>... args) {
    for (const Handler& handler : handlers) {
      if (HeldOwners::Holds(handler)) Restore(handler)(handler.target, args...);
    }
  }

  template <class T>
  void Set(const Owner<T>& owner, void* target, const void* method, Call call, std::string_view name,
           std::shared_ptr<void> closure = nullptr) {
    handlers_ = NewShared<HandlerList>(
        1, Handler{IdentityOf(owner.object).object(), owner.kept.object(), std::move(closure), target, method,
                   reinterpret_cast<void (*)()>(call), name});
  }

  Handlers handlers_;
};

template <class... Args>
using Action = Func<void(Args...)>;

/// The handlers of an event. Any thread may change them; the main thread walks them without a lock.
class EventHandlers {
 public:
  ~EventHandlers();
  void Add(const Handlers& handlers);
  void Remove(const Handlers& handlers);
  void RemoveGone();
  void Clear();

  /// While a walk lasts, no list that was replaced is freed. The event itself may go: a button that is
  /// destroyed by its own click.
  class Walk {
   public:
    Walk();
    ~Walk() {
      if (--walks_ == 0 && hasReplaced_.load(std::memory_order_relaxed)) FreeReplaced();
    }
  };
  const HandlerList* Current() const { return current_.load(std::memory_order_acquire); }

 private:
  void Replace(Handlers (*change)(const Handlers&, const Handlers&), const Handlers& by);
  static void FreeReplaced();

  static inline int walks_ = 0;
  static inline std::atomic<bool> hasReplaced_ = false;
  std::atomic<const HandlerList*> current_ = nullptr;
  Handlers handlers_;
};

/// Unsubscribes when it ends, whether the event or the subscriber goes first.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  Subscription(const std::shared_ptr<EventHandlers>& event, Handlers handlers)
      : event_(event), handlers_(std::move(handlers)) {}
  Subscription(Subscription&& other) noexcept { *this = std::move(other); }
  Subscription& operator=(Subscription&& other) noexcept {
    std::swap(event_, other.event_);
    std::swap(handlers_, other.handlers_);
    return *this;
  }
  ~Subscription() {
    if (auto event = event_.lock()) event->Remove(handlers_);
  }

 private:
  std::weak_ptr<EventHandlers> event_;
  Handlers handlers_;
};

template <class... Args>
class Event {
 public:
  Event() = default;
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  void operator()(Args... args) const {
    EventHandlers::Walk walk;
    const auto* handlers = handlers_->Current();
    if (!handlers) return;
    HeldOwners owners(*handlers);
    if (owners.MissesSome()) handlers_->RemoveGone();
    Action<Args...>::CallAll(*handlers, args...);  // the event may end in it
  }

  template <auto Method, class T>
  void Subscribe(const T& owner) {
    *this += Bind<Method>(owner);
  }
  template <auto Method, class T>
  void Unsubscribe(const T& owner) {
    *this -= Bind<Method>(owner);
  }
  template <auto Function>
  void Subscribe() {
    *this += Bind<Function>();
  }
  template <auto Function>
  void Unsubscribe() {
    *this -= Bind<Function>();
  }
  Subscription Subscribe(const Action<Args...>& action) {
    *this += action;
    return {handlers_, action.handlers_};
  }
  void operator+=(const Action<Args...>& action) { handlers_->Add(action.handlers_); }
  void operator-=(const Action<Args...>& action) { handlers_->Remove(action.handlers_); }
  /// Drops all handlers.
  void Clear() { handlers_->Clear(); }

 private:
  std::shared_ptr<EventHandlers> handlers_ = std::make_shared<EventHandlers>();
};

}  // namespace engine
