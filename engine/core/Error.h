// What goes wrong, by kind.
#pragma once

#include <exception>
#include <memory>
#include <optional>
#include <string>

namespace engine {

/// The root of all our errors. Catch the kind you can mend; the frame loop logs the rest.
class Error : public std::exception {
 public:
  explicit Error(std::string message, std::exception_ptr inner = nullptr);
  const char* what() const noexcept override;

  const std::string& Message() const;
  std::string TypeName() const;      // "ArgumentError"
  std::exception_ptr Inner() const;  // what caused it; unset for most
  std::string Stack() const;         // where it was made, a call a line
  size_t Origin() const;             // the same for all that were made there

 private:
  struct Details;
  std::shared_ptr<const Details> details_;  // copying an exception must not throw
};

struct NullReferenceError : Error {
  using Error::Error;
};
struct DestroyedError : Error {
  using Error::Error;
};
struct ArgumentError : Error {
  using Error::Error;
};
struct RangeError : ArgumentError {
  using ArgumentError::ArgumentError;
};
struct KeyError : Error {
  using Error::Error;
};
struct StateError : Error {
  using Error::Error;
};

/// What can be said of anything caught, ours or not.
class ErrorInfo {
 public:
  explicit ErrorInfo(const std::exception_ptr& error);

  std::string typeName;      // "StateError"
  std::string fullTypeName;  // "engine::StateError"
  std::string message;
  std::exception_ptr inner;
  std::string Stack() const { return ours_ ? ours_->Stack() : ""; }
  size_t Origin() const { return ours_ ? ours_->Origin() : 0; }

 private:
  std::optional<Error> ours_;
};

/// The kind and the text of a caught exception, for a log line: "StateError: the race has ended".
std::string Describe(const std::exception_ptr& error);

}  // namespace engine
