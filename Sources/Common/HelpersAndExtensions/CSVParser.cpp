/*
 * Reads comma- or tab-separated text into rows of cells. Line ends are first made uniform, then
 * one pass over the characters fills a cell, a row and the table, with two flags for the state
 * inside quotes.
 */
#include "Sources/Common/HelpersAndExtensions/CSVParser.h"

#include "engine/storage/Files.h"

// Turns a lone CR, a lone LF and a CR LF pair each into CR LF. This happens inside quotes too, so
// a line break within a cell also comes out as CR LF.
static std::string ConvertToCrlf(std::string_view data) {
  std::string text;
  for (size_t i = 0; i < data.size(); ++i) {
    if (data[i] != '\r' && data[i] != '\n') {
      text += data[i];
      continue;
    }
    if (data[i] == '\r' && i + 1 < data.size() && data[i + 1] == '\n') ++i;
    text += "\r\n";
  }
  return text;
}

CSVParser::Table CSVParser::LoadFromPath(const std::filesystem::path& path, Delimiter delimiter) {
  std::string text = engine::Files::Read(path);
  if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);  // some editors put it there
  return LoadFromString(text, delimiter);
}

CSVParser::Table CSVParser::LoadFromString(std::string_view data, Delimiter delimiter) {
  const char separator = delimiter == Delimiter::Tab ? '\t' : ',';
  const std::string text = ConvertToCrlf(data);
  Table table;
  std::vector<std::string> row;
  std::string cell;
  // quotePending means that a quote came inside quotes, and the next character tells whether it
  // closed them.
  bool inQuotes = false, quotePending = false;
  auto addCell = [&] { row.push_back(std::exchange(cell, {})); };
  auto addRow = [&] { table.push_back(std::exchange(row, {})); };

  for (size_t i = 0; i < text.size(); ++i) {
    char c = text[i];
    if (inQuotes && !quotePending) {
      if (c == '"') {
        quotePending = true;
      } else {
        cell += c;
      }
    } else if (inQuotes) {
      // The first character behind the quotes is lost. Of a line's end, its second half is left.
      quotePending = false;
      // A second quote stands for a literal one and the quotes go on: "a""b" gives a"b.
      inQuotes = c == '"';
      if (inQuotes) cell += c;
      if (c == separator) addCell();
    } else if (c == separator) {
      // A lone LF arrives here when its CR was used up behind a closing quote.
      addCell();
    } else if (c == '\r' || c == '\n') {
      addCell();
      addRow();
      if (c == '\r') ++i;
    } else if (c == '"') {
      inQuotes = true;
    } else {
      cell += c;
    }
  }
  // The last row may lack a line end. After a final line end both are empty, and no extra row is
  // added.
  if (!row.empty() || !cell.empty()) {
    addCell();
    addRow();
  }
  return table;
}
