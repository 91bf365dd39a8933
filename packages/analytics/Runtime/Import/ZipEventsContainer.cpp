/*
 * Turns the CSV tables of an unpacked archive into definitions of events, parameters and funnels.
 * The constructor first files the archive's entries by bare file name, then reads table after
 * table into rows of cells and fills the public members from them. Headings are recognised by a
 * cell they contain, not by their place. The tables aren't checked against one another, so an id
 * in one needn't occur in another.
 */
#include "packages/analytics/Runtime/Import/ZipEventsContainer.h"

#include <algorithm>

#include "engine/core/Strings.h"
#include "engine/storage/Files.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

using Row = std::vector<std::string>;

static bool Contains(const Row& row, std::string_view cell) {
  return std::ranges::find(row, cell) != row.end();
}
static void AddNew(std::vector<std::string>& set, std::string_view text) {
  if (!Contains(set, text)) set.emplace_back(text);
}

// Lines may end in \n or \r\n. Without removing the \r it would stick to the last cell of the row
// and spoil comparisons.
static std::vector<Row> Table(const Map<std::string, std::string>& tables, const std::string& name) {
  std::vector<Row> rows;
  for (std::string& line : Split(tables.at(name), "\n")) {
    if (line.ends_with('\r')) line.pop_back();
    rows.push_back(Split(line, ","));
  }
  if (rows.back() == Row{""}) rows.pop_back();  // the end of the last line
  return rows;
}
static const std::string& Cell(const Row& row, size_t index) {
  if (index >= row.size()) throw ArgumentError("a row has too few cells: " + Join(row, ","));
  return row[index];
}
// A repeated first cell is kept once, at its first place, whereas addOnce in the constructor
// throws for a repeated key.
static std::vector<std::string> FirstCells(const std::vector<Row>& rows, const Row& headings) {
  std::vector<std::string> cells;
  for (const Row& row : rows) {
    if (!Contains(headings, row[0])) AddNew(cells, Trim(row[0]));
  }
  return cells;
}

static EventType TypeNamed(std::string_view name) {
  if (name == "Generic") return EventType::Generic;
  if (name == "Funnel") return EventType::Funnel;
  throw RangeError("there is no such kind of event: " + std::string(name));
}

ZipEventsContainer::ZipEventsContainer(const std::vector<Zip::Entry>& zip,
                                       const std::string& funnelParameter) {
  // try_emplace leaves an existing entry alone and reports it, so a duplicate ends the import
  // instead of replacing the earlier value.
  auto addOnce = [](auto& map, const std::string& key, auto value) {
    if (!map.try_emplace(key, std::move(value)).second) throw ArgumentError("it is there twice: " + key);
  };
  Map<std::string, std::string> tables;
  for (const Zip::Entry& entry : zip) {
    // Folders are dropped from the key, so a/Events.csv and b/Events.csv count as the same table
    // twice.
    addOnce(tables, std::filesystem::path(entry.name).filename().string(), entry.content);
  }
  for (const Row& row : Table(tables, "Events.csv")) {
    if (Contains(row, "id")) continue;
    // Cells are id, token, type and attached events. The fourth must be there even when it is
    // empty, or Cell throws.
    ZipEvent event{.AdjustToken = Cell(row, 1), .Type = TypeNamed(Trim(Cell(row, 2)))};
    // Attached events share one cell, parted by bars: "a| |b" gives a and b, as blank pieces are
    // skipped.
    for (const std::string& attached : Split(Cell(row, 3), "|")) {
      if (!IsBlank(attached)) event.AttachedEvents.emplace_back(Trim(attached));
    }
    addOnce(Events, row[0], std::move(event));
  }
  ObservableParameters = FirstCells(Table(tables, "ObservableParameters.csv"), {"id"});
  for (const Row& row : Table(tables, "Parameters.csv")) {
    std::vector<std::string> keys;
    // Cell 0 is the event, so its parameters start at 1. Rows may differ in length, and empty
    // cells are passed over.
    for (size_t i = 1; i < row.size(); ++i) {
      if (!row[i].empty()) AddNew(keys, Trim(row[i]));
    }
    addOnce(Parameters, row[0], std::move(keys));
  }
  Funnels = FirstCells(Table(tables, "Funnels.csv"), {"id", funnelParameter});
  for (const Row& row : Table(tables, "FunnelSteps.csv")) {
    if (!Contains(row, funnelParameter)) {
      // Rows of one funnel needn't be adjacent: the first creates its list, and later ones are
      // appended in table order.
      FunnelSteps[row[0]].push_back({.index = Cell(row, 1), .step = Cell(row, 2)});
    }
  }
}

ZipEventsContainer ZipEventsImporter::Import(const std::filesystem::path& path) {
  return ZipEventsContainer(Zip::Unpack(Files::Read(path)));
}

}  // namespace RiruzuraVozav::AnalyticService
