// The log of all that downloads bundles.
#pragma once

#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::Bundles {

/// Silent without a logger.
class BundlesLog {
 public:
  // A null logger is allowed, and each method checks for it.
  BundlesLog(engine::Ref<Base::ILogger> logger) : _logger(std::move(logger)) {}

  // Hands on the caller's place, or the logger would have only this wrapper to name.
  void Print(const std::string& text, engine::Caller at = {}) const {
    if (_logger) _logger->Print(Tag + text, at);
  }
  void Warning(const std::string& text, engine::Caller at = {}) const {
    if (_logger) _logger->Warning(Tag + text, at);
  }
  void Error(const std::string& text, engine::Caller at = {}) const {
    if (_logger) _logger->Error(Tag + text, at);
  }
  void Exception(const std::exception_ptr& failure, const std::string& text, engine::Caller at = {}) const {
    if (_logger) _logger->Exception(failure, Tag + text, at);
  }
  // May be null, and what is written to it directly goes without the Tag.
  const engine::Ref<Base::ILogger>& Logger() const { return _logger; }

 private:
  static constexpr const char* Tag = "[Bundles] ";
  engine::Ref<Base::ILogger> _logger;
};

}  // namespace RiruzuraVozav::Bundles
