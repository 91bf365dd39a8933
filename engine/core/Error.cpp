#include "engine/core/Error.h"

#include <cxxabi.h>

#include <cstdlib>

namespace engine {

struct Error::Details {
  std::string message;
  std::exception_ptr inner;
  std::string stack;
};

Error::Error(std::string message, std::exception_ptr inner)
    : details_(std::make_shared<Details>(Details{std::move(message), std::move(inner), ""})) {}

const char* Error::what() const noexcept { return details_->message.c_str(); }
const std::string& Error::Message() const { return details_->message; }
std::exception_ptr Error::Inner() const { return details_->inner; }
const std::string& Error::Stack() const { return details_->stack; }

static std::string ShortTypeName(const std::type_info& type) {
  int status = 0;
  char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
  std::string name = text ? text : type.name();
  std::free(text);
  size_t colons = name.rfind("::");
  return colons == name.npos ? name : name.substr(colons + 2);
}

std::string Error::TypeName() const { return ShortTypeName(typeid(*this)); }

std::string Describe(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return ShortTypeName(typeid(e)) + ": " + e.what();
  } catch (...) {
    return "an error of no known kind";
  }
}

}  // namespace engine
