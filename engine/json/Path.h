// The way into a document or an object, as messages show it: "slots[1].price".
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::json {

struct Step {
  std::string_view member;  // without any text, not even an empty one, for an element
  size_t index = 0;
};

class Path {
 public:
  void Enter(std::string_view member) { steps_.push_back({member}); }
  void Enter(size_t index) { steps_.push_back({{}, index}); }
  void Leave() { steps_.pop_back(); }
  int Depth() const { return int(steps_.size()); }
  std::string ToText() const;

 private:
  std::vector<Step> steps_;
};

/// Is inside a member or an element as long as it lives.
class Inside {
 public:
  Inside(Path& path, std::string_view member) : path_(path) { path_.Enter(member); }  // a text that lives on
  Inside(Path& path, size_t index) : path_(path) { path_.Enter(index); }
  ~Inside() { path_.Leave(); }
  Inside(const Inside&) = delete;

 private:
  Path& path_;
};

}  // namespace engine::json
