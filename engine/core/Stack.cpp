/*
 * Records the return addresses of the calls that lead to a Stack and turns them into function
 * names with files and lines. Taking and hashing a stack touch nothing but the raw addresses. Text
 * passes each address to one Symbols object that the whole process shares; it opens the program's
 * debug information at first use and remembers the text it made for each address.
 */
#include "engine/core/Stack.h"

#include <cxxabi.h>
#include <dwarf.h>
#include <elfutils/libdwfl.h>
#include <execinfo.h>
#include <unistd.h>

#include <cstdlib>
#include <mutex>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

std::string Demangled(const char* name) {
  int status = 0;
  // Gives a buffer from malloc, hence the free below, or null for a name that isn't mangled, which
  // is then kept as it is.
  char* text = abi::__cxa_demangle(name, nullptr, nullptr, &status);
  std::string result = text ? text : name;
  std::free(text);
  return result;
}

// The result is a view into `file` and lives no longer than that text. "/build/./game/Car.cpp"
// gives "game/Car.cpp"; a path with neither mark comes back whole.
std::string_view PathInProject(std::string_view file) {
  // The build makes paths start with "./" at the project's folder; debug information puts the build folder
  // before them.
  if (const size_t start = file.find("/./"); start != file.npos) return file.substr(start + 3);
  return file.starts_with("./") ? file.substr(2) : file;
}

namespace {

/// The names and lines that the program carries. Reading them takes a moment, so it happens once.
class Symbols {
 public:
  Symbols() {
    // Static because libdwfl keeps the pointer for as long as the session lives.
    static const Dwfl_Callbacks callbacks = {
        .find_elf = dwfl_linux_proc_find_elf,
        .find_debuginfo = [](auto...) { return -1; },  // the usual one may ask the network
        .section_address = dwfl_offline_section_address,
        .debuginfo_path = nullptr,
    };
    dwfl_ = dwfl_begin(&callbacks);
    // Both calls give 0 on success. After a failure dwfl_ is null, and Describe then leaves each
    // text empty.
    if (dwfl_ &&
        (dwfl_linux_proc_report(dwfl_, getpid()) != 0 || dwfl_report_end(dwfl_, nullptr, nullptr) != 0)) {
      dwfl_end(std::exchange(dwfl_, nullptr));
    }
  }
  ~Symbols() { dwfl_end(dwfl_); }

  /// A line for each of our functions at that place: several where the compiler joined them into one.
  const std::string& Lines(void* call) {
    // The entry exists before Describe fills it, so an address without debug information keeps its
    // empty text and isn't searched again. References into the map stay valid when it grows.
    auto [known, isNew] = known_.try_emplace(call);  // what fails in every frame must not cost much
    if (isNew) Describe(call, known->second);
    return known->second;
  }

 private:
  void Describe(void* call, std::string& text) {
    // Where the call is a function's last instruction, the return address may already belong to
    // the next function.
    const Dwarf_Addr address = reinterpret_cast<Dwarf_Addr>(call) - 1;  // it returns behind the call
    Dwfl_Module* module = dwfl_ ? dwfl_addrmodule(dwfl_, address) : nullptr;
    // The distance between addresses in the process and those in the debug information; UnitOf
    // sets it.
    Dwarf_Addr bias = 0;
    Dwarf_Die* unit = module ? UnitOf(module, address, bias) : nullptr;
    Dwarf_Line* place = unit ? dwarf_getsrc_die(unit, address - bias) : nullptr;
    if (!place) return;
    const char* file = dwarf_linesrc(place, nullptr, nullptr);
    int line = 0;
    dwarf_lineno(place, &line);

    Dwarf_Files* files = nullptr;
    dwarf_getsrcfiles(unit, &files, nullptr);
    for (Dwarf_Die& scope : ScopesOf(unit, address - bias)) {
      if (dwarf_tag(&scope) == DW_TAG_inlined_subroutine) {
        AddLine(dwarf_diename(&scope), file, line, text);
        file = dwarf_filesrc(files, NumberIn(scope, DW_AT_call_file), nullptr, nullptr);
        line = int(NumberIn(scope, DW_AT_call_line));
      } else if (dwarf_tag(&scope) == DW_TAG_subprogram) {
        const char* name = dwfl_module_addrname(module, address);
        AddLine(name ? Demangled(name).c_str() : nullptr, file, line, text);
      }
    }
  }

  static Dwarf_Die* UnitOf(Dwfl_Module* module, Dwarf_Addr address, Dwarf_Addr& bias) {
    for (Dwarf_Die* unit = nullptr; (unit = dwfl_module_nextcu(module, unit, &bias));) {
      if (dwarf_haspc(unit, address - bias) > 0) return unit;
    }
    return nullptr;
  }

  // Two steps, because dwarf_getscopes follows an inlined function to where it was defined. Asking
  // again from the innermost scope gives the functions it was inlined into.
  static std::vector<Dwarf_Die> ScopesOf(Dwarf_Die* unit, Dwarf_Addr address) {
    Dwarf_Die* innermost = nullptr;
    Dwarf_Die* scopes = nullptr;
    std::vector<Dwarf_Die> result;
    if (dwarf_getscopes(unit, address, &innermost) > 0) {
      const int count = dwarf_getscopes_die(innermost, &scopes);
      if (count > 0) result.assign(scopes, scopes + count);
    }
    std::free(innermost);
    std::free(scopes);
    return result;
  }

  // A missing attribute gives 0.
  static Dwarf_Word NumberIn(Dwarf_Die& die, unsigned attribute) {
    Dwarf_Attribute found;
    Dwarf_Word number = 0;
    dwarf_formudata(dwarf_attr(&die, attribute, &found), &number);
    return number;
  }

  static void AddLine(const char* function, const char* file, int line, std::string& text) {
    // An unknown file becomes "/" and so is dropped like the absolute paths of libraries.
    const std::string_view path = PathInProject(file ? file : "/");
    if (!function || path.starts_with('/') || path.starts_with("engine/core/Error.") ||
        path.starts_with("engine/core/Stack.")) {
      return;
    }
    text += std::string(function) + " (" + std::string(path) + ":" + std::to_string(line) + ")\n";
  }

  Dwfl* dwfl_ = nullptr;
  std::unordered_map<void*, std::string> known_;
};

}  // namespace

// Calls beyond the array's 48 are cut off. Entries from count_ on stay unset and must not be read.
Stack::Stack() : count_(size_t(backtrace(calls_.data(), int(calls_.size())))) {}

size_t Stack::Hash() const {
  return std::hash<std::string_view>()(
      {reinterpret_cast<const char*>(calls_.data()), count_ * sizeof(calls_[0])});
}

// The lock covers the making of Symbols as well as its map, which has no lock of its own. A call
// may add several lines or none, so the line end is taken off only once, at the end.
std::string Stack::Text() const {
  static std::mutex mutex;
  std::lock_guard lock(mutex);
  static Symbols symbols;
  std::string text;
  for (size_t i = 0; i < count_; ++i) text += symbols.Lines(calls_[i]);
  if (!text.empty()) text.pop_back();
  return text;
}

}  // namespace engine
