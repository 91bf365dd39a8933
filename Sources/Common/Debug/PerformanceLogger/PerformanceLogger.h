// How long the named steps of the start-up and of loading a level take.
#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLoggerKeys.h"
#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"
#include "engine/json/Value.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::PerformanceLogging {

///   auto scope = PerformanceLogger::Begin(PerformanceLoggerKeys::Login, PerformanceLoggerKeys::GameLoading);
///
/// Steps may begin and end on any thread.
class PerformanceLogger {
 public:
  struct Result {
    std::string Key;
    std::string Parent;  // the key of the step around it, or empty
    std::string Description;
    engine::DateTime StartedAtUtc, EndedAtUtc;
    engine::TimeSpan Elapsed;
    float StartedAtRealtimeSec = 0, EndedAtRealtimeSec = 0;  // since the program began
    std::string ToText() const;
  };

  /// Ends with its life, or before by Dispose.
  class [[nodiscard]] Scope {
   public:
    Scope() = default;
    Scope(Scope&&) noexcept = default;
    Scope& operator=(Scope&& other) noexcept {
      std::swap(running_, other.running_);
      return *this;
    }
    ~Scope() { Dispose(); }
    void Dispose();

   private:
    friend class PerformanceLogger;
    struct Running;
    std::shared_ptr<Running> running_;
  };

  static Scope Begin(std::string_view key, std::string_view parent = {}, std::string description = {},
                     bool logResults = true);
  static void End(Scope& scope) { scope.Dispose(); }

  static void Add(Result result);
  static std::vector<Result> GetResults();
  /// Hands them over and forgets them.
  static void FlushRecords(const std::string& reason);
  static engine::Event<const std::vector<Result>&, const std::string&>& OnFlushRecordsEvent();

  /// A tree, a step a line.
  static std::string GetResultsAsString() { return FormatResultAsString(GetResults()); }
  static std::string FormatResultAsString(const std::vector<Result>& results);
  /// Steps by their keys, with what lies inside as "children"; those of one key as an array.
  static engine::json::Value GetResultsAsJson(const std::vector<Result>& results);
  static void LogResults(Base::ILogger* logger = nullptr);

  static const engine::Ref<Base::ILogger>& Logger();
  static void SetLogger(engine::Ref<Base::ILogger> logger);
};

}  // namespace RiruzuraVozav::PerformanceLogging
