/*
 * Keeps an error's message, cause and call stack in one shared block, so copies show where the
 * first was made. ErrorInfo rethrows a caught exception to learn its kind, and Describe makes a
 * log line of that.
 */
#include "engine/core/Error.h"

#include "engine/core/Stack.h"

namespace engine {

struct Error::Details {
  std::string message;
  std::exception_ptr inner;
  engine::Stack stack;
};

Error::Error(std::string message, std::exception_ptr inner)
    : details_(std::make_shared<Details>(std::move(message), std::move(inner))) {}

const char* Error::what() const noexcept { return details_->message.c_str(); }
const std::string& Error::Message() const { return details_->message; }
std::exception_ptr Error::Inner() const { return details_->inner; }
std::string Error::Stack() const { return details_->stack.Text(); }
size_t Error::Origin() const { return details_->stack.Hash(); }

static std::string WithoutNamespace(const std::string& name) {
  const size_t colons = name.rfind("::");
  return colons == name.npos ? name : name.substr(colons + 2);
}

// typeid looks at the object itself, so a RangeError caught as Error still gives its own name.
std::string Error::TypeName() const { return WithoutNamespace(Demangled(typeid(*this).name())); }

ErrorInfo::ErrorInfo(const std::exception_ptr& error) {
  // The pointer must hold an exception; rethrowing a null one is undefined.
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    fullTypeName = Demangled(typeid(e).name());
    typeName = WithoutNamespace(fullTypeName);
    message = e.what();
    if (auto* ours = dynamic_cast<const Error*>(&e)) {
      inner = ours->Inner();
      // Copies only the Error part, which shares the details; the kind's name was taken above.
      ours_ = *ours;
    }
  } catch (...) {
    typeName = fullTypeName = "an error of no known kind";
  }
}

std::string Describe(const std::exception_ptr& error) {
  const ErrorInfo info(error);
  return info.message.empty() ? info.typeName : info.typeName + ": " + info.message;
}

}  // namespace engine
