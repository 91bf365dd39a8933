/*
 * Builds load errors of the two categories that have a factory function, turns them into text, and
 * wraps one in an exception that can be thrown.
 */
#include "packages/bundles/Runtime/BundleLoadError.h"

#include "engine/core/Format.h"
#include "engine/reflection/Type.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

BundleLoadError BundleLoadError::Recoverable(BundleErrorType type, std::string label, std::string message,
                                             std::exception_ptr exception) {
  // The values fill the struct by position, so their order must follow the order of its fields.
  return {BundleErrorCategory::Recoverable, type, std::move(label), std::move(message), std::move(exception)};
}
BundleLoadError BundleLoadError::NonRecoverable(BundleErrorType type, std::string label, std::string message,
                                                std::exception_ptr exception) {
  return {BundleErrorCategory::NonRecoverable, type, std::move(label), std::move(message),
          std::move(exception)};
}

std::string BundleLoadError::ToText() const {
  return Format("[{0}] {1}: {2} (Label: {3})", NameOf(Category), NameOf(ErrorType), Message,
                Label.empty() ? "N/A" : Label);
}

// The base is initialized before the member, so it reads Message and Exception while `error` is
// still whole; the move comes after.
BundleLoadException::BundleLoadException(BundleLoadError error)
    : engine::Error(error.Message, error.Exception), Error(std::move(error)) {}

}  // namespace RiruzuraVozav::Bundles
