// Named options of which one is chosen.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Format.h"

// Keeps options in insertion order, each with a text name, and remembers the chosen one by index.
// Names and Options grow and empty together, so one index serves both. Selecting by value goes
// through Find, and -1 stands for no choice by either route.
template <class T>
class OptionList {
 public:
  int SelectedIndex = -1;
  std::vector<std::string> Names;
  std::vector<std::pair<std::string, T>> Options;

  OptionList() = default;
  explicit OptionList(const std::vector<T>& options) {
    for (const T& option : options) Add(option);
  }

  void Add(const T& option) { Add(engine::ToText(option), option); }
  void Add(const std::string& name, const T& option) {
    Names.push_back(name);
    Options.emplace_back(name, option);
  }
  void Clear() {
    Names.clear();
    Options.clear();
  }

  void Select(const T& option) { SelectedIndex = Find(option); }
  void SelectByIndex(int index) { SelectedIndex = index >= 0 && index < Count() ? index : -1; }
  // Throws std::out_of_range for a bad index; -1 becomes a huge size_t, so SelectedOption without
  // a selection throws too.
  const T& GetOption(int index) const { return Options.at(size_t(index)).second; }
  /// Empty when there is none.
  std::string GetOptionNameByValue(const T& value) const {
    int index = Find(value);
    return index < 0 ? "" : Names[size_t(index)];
  }

  int Count() const { return int(Names.size()); }
  bool HasSelection() const { return SelectedIndex >= 0; }
  const T& SelectedOption() const { return GetOption(SelectedIndex); }

 private:
  int Find(const T& option) const {
    // Among equal options the first wins; later ones can be chosen only by index.
    auto found = std::ranges::find(Options, option, &std::pair<std::string, T>::second);
    return found == Options.end() ? -1 : int(found - Options.begin());
  }
};
