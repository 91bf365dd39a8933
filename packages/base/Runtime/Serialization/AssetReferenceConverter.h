// References to assets in the JSON of remote configs.
#pragma once

#include "engine/json/General.h"

namespace RiruzuraVozav::Base {

/// The address, or null for none. Anything else than a text is read as none. For fields that are an AssetRef:
/// FIELD(button).With(AssetReferenceConverter()).
const engine::json::Converter& AssetReferenceConverter();

}  // namespace RiruzuraVozav::Base
