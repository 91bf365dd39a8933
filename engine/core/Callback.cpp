/*
 * Builds and swaps the lists of handlers behind actions and events. Each change makes a new list,
 * which Replace publishes through an atomic pointer, so that the main thread can walk without a
 * lock. Replaced lists wait in a common store and are freed on the main thread when no walk is
 * running.
 */
#include "engine/core/Callback.h"

#include <algorithm>
#include <mutex>

#include "engine/core/MainThread.h"

namespace engine {

Handlers Joined(const Handlers& handlers, const Handlers& more) {
  if (!handlers || !more) return handlers ? handlers : more;
  auto joined = NewShared<HandlerList>();
  joined->reserve(handlers->size() + more->size());
  joined->insert(joined->end(), handlers->begin(), handlers->end());
  joined->insert(joined->end(), more->begin(), more->end());
  return joined;
}

Handlers Parted(const Handlers& handlers, const Handlers& less) {
  if (!handlers || !less) return handlers;
  // The whole run has to match, in order: A B taken from A B C A B leaves A B C.
  auto latest = std::find_end(handlers->begin(), handlers->end(), less->begin(), less->end());
  // The same pointer tells Replace that nothing changed.
  if (latest == handlers->end()) return handlers;
  if (handlers->size() == less->size()) return nullptr;
  auto parted = NewShared<HandlerList>(handlers->begin(), latest);
  parted->insert(parted->end(), latest + less->size(), handlers->end());
  return parted;
}

// The second parameter only fits the signature that Replace takes.
Handlers WithoutGone(const Handlers& handlers, const Handlers&) {
  auto left = NewShared<HandlerList>(*handlers);
  std::erase_if(*left, [](const Handler& handler) { return handler.owner.identity()->Gone(); });
  return left->empty() ? nullptr : left;
}

void HeldOwners::MissOwner(const Handler& handler) {
  missesSome_ = true;
  LogWarning("skipped " + std::string(handler.name) + ": its owner is gone and had not unsubscribed");
}

const Object& Nobody() {
  static const Object nobody;
  return nobody;
}

static std::mutex eventMutex;
static std::vector<Handlers, Reused<Handlers>> replacedHandlers;

EventHandlers::Walk::Walk() {
  // The count of walks is a plain int, so only the main thread may touch it.
  if (!IsMainThread()) throw StateError("events are raised on the main thread");
  ++walks_;
}

EventHandlers::~EventHandlers() { Clear(); }
void EventHandlers::Clear() {
  Replace([](const Handlers&, const Handlers&) { return Handlers(); }, nullptr);
}
void EventHandlers::Add(const Handlers& handlers) { Replace(Joined, handlers); }
void EventHandlers::Remove(const Handlers& handlers) { Replace(Parted, handlers); }
void EventHandlers::RemoveGone() { Replace(WithoutGone, nullptr); }

void EventHandlers::Replace(Handlers (*change)(const Handlers&, const Handlers&), const Handlers& by) {
  {
    std::lock_guard lock(eventMutex);
    Handlers next = change(handlers_, by);
    if (next == handlers_) return;
    current_.store(next.get(), std::memory_order_release);
    // A walk may still be reading the old list through its bare pointer, so it is kept here.
    replacedHandlers.push_back(std::exchange(handlers_, std::move(next)));
    hasReplaced_ = true;
  }
  // The thread is checked before the count is read. Lists replaced elsewhere, or during a walk,
  // wait for a later chance.
  if (IsMainThread() && walks_ == 0) FreeReplaced();
}

void EventHandlers::FreeReplaced() {
  // A closure that ends may unsubscribe something, and that would lock eventMutex a second time.
  decltype(replacedHandlers) free;  // outside of the lock: what a handler kept may end here
  std::lock_guard lock(eventMutex);
  free.swap(replacedHandlers);
  hasReplaced_ = false;
}

}  // namespace engine
