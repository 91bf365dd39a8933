/*
 * Joins the steps of a path into the text that messages show, from the outermost step inwards.
 */
#include "engine/json/Path.h"

namespace engine::json {

std::string Path::ToText() const {
  std::string text;
  for (const Step& step : steps_) {
    // A null pointer marks an element; a member named "" has a pointer and counts as a member.
    if (step.member.data()) {
      if (!text.empty()) text += '.';
      text += step.member;
    } else {
      text += '[' + std::to_string(step.index) + ']';
    }
  }
  return text;
}

}  // namespace engine::json
