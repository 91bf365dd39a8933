/*
 * Ends counted objects and lists classes with some still alive. The last Release deletes the
 * object through its Identity. The destructor then lowers the class's count and drops the object's
 * own watch, so the Identity stays until the last Weak goes.
 */
#include "engine/core/Object.h"

#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/core/Stack.h"

namespace engine {

std::string_view NameIn(const char* signature) {
  std::string_view text = signature;
  text = text.substr(text.rfind(" = ") + 3);
  // Cuts the closing bracket and a leading &: "[T = Velodash::Garage]" gives "Velodash::Garage".
  return text.substr(text.starts_with('&'), text.size() - 1 - text.starts_with('&'));
}

// Built on first use, because counts register during static initialization, in no dependable
// order.
static std::vector<ClassCount*>& ClassCounts() {
  static std::vector<ClassCount*> counts;
  return counts;
}

ClassCount::ClassCount(std::string_view n) : name(n) { ClassCounts().push_back(this); }

std::vector<std::string> LiveObjects() {
  std::vector<std::string> lines;
  for (const ClassCount* count : ClassCounts()) {
    if (count->alive > 0) lines.push_back(std::string(count->name) + ": " + std::to_string(count->alive));
  }
  return lines;
}

void Identity::Delete() { delete object_; }

// The one count tolerated here is the initial one; setting 0 also makes later TryKeep calls fail.
Object::~Object() {
  // Usually the last reference has gone. Else the object stood on the stack, or its constructor threw.
  if (!identity_->Gone() && identity_->references_.exchange(0) > 1) {
    LogError("an object ends while references hold it: its constructor threw after handing out `this`\n" +
             Stack().Text());
    std::abort();
  }
  if (identity_->count) --identity_->count->alive;
  // Comes last, since it may delete the Identity.
  identity_->Unwatch();
}

void Object::RequireAlive() const {
  if (Destroyed()) {
    throw DestroyedError(std::string(identity_->count ? identity_->count->name : "an object") +
                         " was destroyed");
  }
}

void ThrowUnset(std::string_view type) {
  throw NullReferenceError("a reference to " + std::string(type) + " is unset");
}
void ThrowNoObject(std::string_view type) {
  throw ArgumentError("a " + std::string(type) + " that is no Object can't be referenced");
}

}  // namespace engine
