// The ladder of the week.
#pragma once

#include "Sources/NetClient/PlayerProfileModel.h"
#include "engine/core/DateTime.h"

namespace Ortavia::Velodash {

struct LadderModel {
  std::string Id;
  engine::DateTime Start, End;
  std::vector<VQ::Remote::PlayerInfoModel> Profiles;

  LadderModel() = default;
  /// The times as the server writes them. Throws FormatError for anything else.
  LadderModel(std::string id, std::string_view start, std::string_view end,
              std::vector<VQ::Remote::PlayerInfoModel> profiles);
  REFLECTED(LadderModel);
};

}  // namespace Ortavia::Velodash
