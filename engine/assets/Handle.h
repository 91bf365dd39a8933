// A load under way, and what came of it.
#pragma once

#include <exception>
#include <memory>
#include <string>

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace engine {

enum class LoadStatus { None, Succeeded, Failed };  // None: not yet

/// What all copies of a handle share.
struct Loading {
  ~Loading();  // logs an error that nobody saw

  std::string address;
  LoadStatus status = LoadStatus::None;
  float progress = 0;
  Ref<Object> result;
  std::exception_ptr error;
  Completion<> ended;  // also after a failure
  bool seen = false;   // the error, by whoever asked how it ended
  bool released = false;
  void (*release)(Loading&) = nullptr;  // gives back more than the result
  std::shared_ptr<const void> bundle;   // that it came from, which stays in place until the release
};

/// It ends at the next point of a frame at the earliest, never inside the call that gave it. Copies share one
/// load. An asset that is still referred to stays loaded when all of its handles are gone.
template <class T>
class Handle {
 public:
  Handle() = default;
  explicit Handle(std::shared_ptr<Loading> loading) : loading_(std::move(loading)) {}
  /// The same load, of which one knows more.
  template <class U>
  explicit Handle(const Handle<U>& other) : loading_(other.loading_) {}

  /// False for one that stands for no load, or was released.
  bool IsValid() const { return loading_ != nullptr; }
  const std::string& Address() const { return Get().address; }
  bool Done() const { return Get().status != LoadStatus::None; }
  LoadStatus Status() const { return See().status; }
  float Progress() const { return Get().progress; }  // 0 to 1
  /// Unset until it has succeeded.
  Ref<T> Result() const { return As<T>(Get().result); }
  /// Unset unless it has failed. UnknownAddress tells apart what isn't there from what could not be fetched.
  std::exception_ptr Error() const { return See().error; }

  /// Gives the result or throws the error: Ref<CarBank> bank = co_await
  /// Assets::Load<CarBank>("DataBanks/CarBank").
  auto operator co_await() const { return Wait(loading_).operator co_await(); }
  /// Ends with the load, whatever came of it.
  Task<> Ended() const { return Get().ended; }

  /// Lets go of the result, for all copies. An instance is destroyed by it, a scene is not.
  void Release() {
    auto loading = std::exchange(loading_, nullptr);
    if (!loading || std::exchange(loading->released, true)) return;
    if (loading->release) loading->release(*loading);
    loading->result = nullptr;
    loading->bundle = nullptr;
  }

 private:
  template <class U>
  friend class Handle;

  static Task<Ref<T>> Wait(std::shared_ptr<Loading> loading) {
    co_await loading->ended;
    loading->seen = true;
    if (loading->error) std::rethrow_exception(loading->error);
    co_return As<T>(loading->result);
  }
  Loading& Get() const {
    if (!loading_) throw StateError("a handle that stands for no load");
    return *loading_;
  }
  Loading& See() const {
    Get().seen = true;
    return *loading_;
  }
  std::shared_ptr<Loading> loading_;
};

}  // namespace engine
