// What the game has reported, as its log tells it.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace Ortavia::Analytics::Velodash {

class Reports : engine::LogHandler {
 public:
  struct Report {
    std::string id;
    std::map<std::string, std::string> values;  // as they are sent
  };

  Reports() : before_(engine::SetLogHandler(this)) {}
  ~Reports() override { engine::SetLogHandler(before_); }

  /// All of this event since the last call of Forget(), in their order.
  std::vector<Report> Of(const std::string& id) const {
    std::vector<Report> found;
    for (const Report& report : all_) {
      if (report.id == id) found.push_back(report);
    }
    return found;
  }
  /// One value of each: "launch hide".
  std::string Values(const std::string& id, const std::string& key) const {
    std::vector<std::string> values;
    for (const Report& report : Of(id))
      values.push_back(report.values.contains(key) ? report.values.at(key) : "-");
    return engine::Join(values, " ");
  }
  void Forget() { all_.clear(); }

 private:
  void Write(const engine::LogEntry& entry) override {
    before_->Write(entry);
    const std::string_view begin = "   Event: ", parameters = "\nParameters:";
    const size_t id = entry.text.find(begin), end = entry.text.find(parameters);
    if (id == entry.text.npos || end == entry.text.npos) return;
    Report& report = all_.emplace_back(entry.text.substr(id + begin.size(), end - id - begin.size()));
    for (const std::string& line : engine::Split(entry.text.substr(end), "\n  ")) {
      const size_t equals = line.find(" = ");
      if (equals != line.npos) report.values[line.substr(0, equals)] = engine::Trim(line.substr(equals + 3));
    }
  }

  engine::LogHandler* const before_;
  std::vector<Report> all_;
};

}  // namespace Ortavia::Analytics::Velodash
