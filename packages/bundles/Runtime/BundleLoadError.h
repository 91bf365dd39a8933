// Why a bundle could not be loaded, and whether it is worth another try.
#pragma once

#include <exception>
#include <string>

#include "engine/core/Error.h"

namespace RiruzuraVozav::Bundles {

enum class BundleErrorCategory : int { None = 0, Recoverable = 1, NonRecoverable = 2, Partial = 3 };

/// The Pad ones come from asset packs.
enum class BundleErrorType : int {
  None = 0,
  Timeout = 1,
  ConnectionLost = 2,
  ServerError = 3,
  DnsFailure = 4,
  NotFound = 5,
  InvalidKey = 6,
  InvalidHash = 7,
  CertificateError = 8,
  InsufficientStorage = 9,
  CatalogUpdateFailed = 10,
  Unknown = 11,
  Stalled = 12,
  CacheError = 13,
  PadCancelled = 14,
  PadUnavailable = 15,
  PadTransient = 16,
  ProviderError = 17,
};

/// As it is made, it says that there is none.
struct BundleLoadError {
  BundleErrorCategory Category = BundleErrorCategory::None;
  BundleErrorType ErrorType = BundleErrorType::None;
  std::string Label;  // may be empty
  std::string Message;
  std::exception_ptr Exception;  // may be unset

  static BundleLoadError Recoverable(BundleErrorType type, std::string label, std::string message,
                                     std::exception_ptr exception = nullptr);
  static BundleLoadError NonRecoverable(BundleErrorType type, std::string label, std::string message,
                                        std::exception_ptr exception = nullptr);
  std::string ToText() const;
  /// It came from the way to the server, or from the server itself.
  bool IsOfNetwork() const {
    using enum BundleErrorType;
    return ErrorType == Timeout || ErrorType == ConnectionLost || ErrorType == ServerError ||
           ErrorType == DnsFailure || ErrorType == Stalled;
  }
};

struct BundleLoadException : engine::Error {
  explicit BundleLoadException(BundleLoadError error);
  BundleLoadError Error;
};

/// A download that went no further.
struct DownloadStalledException : engine::Error {
  DownloadStalledException(std::string message, bool isRecoverable)
      : Error(std::move(message)), IsRecoverable(isRecoverable) {}
  bool IsRecoverable;
};

/// How one bundle ended.
struct BundleResult {
  std::string Label;
  float DurationSeconds = 0;
  int AttemptCount = 0;
  BundleLoadError Error;  // none when it succeeded
};

}  // namespace RiruzuraVozav::Bundles
