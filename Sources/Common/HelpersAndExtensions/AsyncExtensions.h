// Loads assets, and says all that is known when one doesn't come.
#pragma once

#include <functional>
#include <string>

#include "engine/assets/Assets.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Sources::Common::HelpersAndExtensions {

class AsyncExtensions {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;

  /// Unset when it can't be loaded. For a component: that of a template, no copy is made.
  template <class T>
  static engine::Task<engine::Ref<T>> AddressablesLoadAsync(std::string key, engine::Ref<ILogger> logger,
                                                            bool logError = true) {
    engine::Handle<T> handle = engine::Assets::Load<T>(key);
    co_await handle.Ended();
    if (handle.Status() != engine::LoadStatus::Succeeded && logError) {
      LogErrorChunked(logger, Report(key, engine::TypeOf<T>(), handle.Progress(), handle.Error()));
    }
    co_return handle.Result();
  }

  /// In pieces that the device's log takes whole.
  static void LogErrorChunked(const engine::Ref<ILogger>& logger, const std::string& message);
  static void LogDebugChunked(const std::string& message);
  static void LogChunked(const std::string& message,
                         const std::function<void(const std::string&)>& logAction);

 private:
  static std::string Report(const std::string& key, const engine::TypeInfo& type, float progress,
                            std::exception_ptr error);
};

}  // namespace Sources::Common::HelpersAndExtensions
