// What the server says when something went wrong.
#pragma once

#include <string_view>

#include "engine/core/Strings.h"

namespace VQ::Remote {

// Holds the error texts of the server's answers, and IsOk, which decides whether a text means
// success. An empty text and "OK" or "Ok" pass; whatever else comes, listed here or not, counts as
// a failure.
struct ServerError {
  static constexpr std::string_view OK = "ok";
  // IsOk returns false for this one too, so a caller who wants to pass over it has to compare.
  static constexpr std::string_view IGNORE = "ignore";
  static constexpr std::string_view ERROR_BUILD_NOT_FIND = "error_build_not_find";
  static constexpr std::string_view ERROR_BUILD_NOT_FIND_FOR_UPGRADE = "error_build_not_find_for_upgrade";
  static constexpr std::string_view ERROR_NO_MONEY = "error_no_money";
  static constexpr std::string_view ERROR_NOT_COMPLETE_BUILD = "error_not_complete_build";
  static constexpr std::string_view ERROR_ITEM_INTERACTION_NOT_FIND = "error_item_interaction_not_find";
  static constexpr std::string_view ERROR_ITEM_INTERACTION = "error_item_interaction";
  static constexpr std::string_view ERROR_UNIT_NOT_FIND = "error_unit_not_find";
  static constexpr std::string_view ERROR_ALREADY_IN_BATTLE = "error_already_in_battle";
  // The text differs from the constant's name; the text is what counts in a comparison.
  static constexpr std::string_view ERROR_LINK_IN_USE = "error_link_already_used";
  static constexpr std::string_view ERROR_TOKEN_EXPIRED = "error_token_expired";
  static constexpr std::string_view ERROR_SIGNATURE_KEY_NOT_FOUND = "error_token_signature_key_not_found";

  /// "ok" in any case, or nothing at all. The ladder is stricter: see ILeaderboardsBridge.
  static bool IsOk(std::string_view error) { return error.empty() || engine::SameIgnoringCase(error, OK); }
};

}  // namespace VQ::Remote
