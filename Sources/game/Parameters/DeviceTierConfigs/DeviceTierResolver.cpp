/*
 * Estimates the GFlops of the graphics chip from its name and picks graphics parameters by that
 * figure, the memory and the platform. ResolveTier runs it all: GetGpuData splits the name into
 * series, model and cores, GetGpuGFlops finds the nearest known chip of the series and scales its
 * figure by the cores, and the parameters are chosen with the result. Both steps share
 * _compareData, which holds the best match so far and then the report. Validate does the name part
 * alone, with the messages that go through Error muted.
 */
#include "Sources/game/Parameters/DeviceTierConfigs/DeviceTierResolver.h"

#include <cmath>

#include "engine/core/Format.h"
#include "engine/core/Strings.h"
#include "engine/host/Device.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace Ortavia::Velodash::Startup {

using ModelNumber = DeviceTierResolver::ModelNumber;
using CoresData = DeviceTierResolver::CoresData;
using ModelComparison = DeviceTierResolver::ModelNumberCompareResult;
using CoresComparison = DeviceTierResolver::CoresDataCompareResult;

namespace {

constexpr int64_t MaxCoresCount = 1048576;
constexpr std::string_view GraphicsDeviceCoresNumberPrefix1 = "MC", GraphicsDeviceCoresNumberPrefix2 = "MP";
constexpr size_t ModelNumberStrictCheckDigitsCount = 1;
constexpr double CoresCountPowerFactor = 0.6;  // twice the cores are not twice as fast
// Below the default difference of ModelNumberCompareResult, so a comparable chip without a numeric
// index still beats having no match at all.
constexpr int64_t FailedToParseModelNumberIndexDifference = (int64_t(1) << 62) - 1;

std::optional<CoresData> TryGetCoresData(std::string_view gpuName) {
  std::optional<CoresData> found;
  GpuNameParser parser(gpuName);
  // Only starts of words count: in "Mali-G78 MP14" the first word has no prefix and the second
  // gives 14 cores.
  while (parser.FindSplitWhiteSpaceAndNotWhiteSpace()) {
    bool isFirst = parser.TryAdvanceStringIfEquals(GraphicsDeviceCoresNumberPrefix1);
    bool isSecond = parser.TryAdvanceStringIfEquals(GraphicsDeviceCoresNumberPrefix2);
    if (!isFirst && !isSecond) {
      // Needed to get on: at the very start of the name the parser would otherwise find the same
      // word again and again.
      parser.AdvanceSymbols(1);
      continue;
    }
    std::optional<int64_t> count = parser.TryAdvanceNumber();
    if (!count || parser.IsCurrentLetter()) continue;
    std::string_view prefix = isFirst ? GraphicsDeviceCoresNumberPrefix1 : GraphicsDeviceCoresNumberPrefix2;
    // The cap comes before the cast, so a huge number still fits an int. A later match replaces an
    // earlier one.
    found = CoresData{std::string(prefix), int(std::min(*count, MaxCoresCount))};
  }
  return found;
}

// A word like "MP14" also reads as a model with prefix MP and index 14. It is cores data only if
// the whole text is, which the comparison checks.
bool LooksLikeCoresData(const ModelNumber& model) {
  std::string text = model.ToText();
  std::optional<CoresData> cores = TryGetCoresData(text);
  return cores && engine::SameIgnoringCase(cores->ToText(), text);
}

/// A newer chip of the same generation is at least as strong, an older one may be far weaker.
bool AreComparable(const ModelNumber& mine, const ModelNumber& known) {
  const std::string &digits = mine._index, &knownDigits = known._index;
  if (digits.size() != knownDigits.size() || !engine::SameIgnoringCase(mine._prefix, known._prefix)) {
    return false;
  }
  // Digits are compared place by place, not as one number. For a device with 640, a known 630 is
  // comparable, 650 is not because 5 is above 4, and 540 is not because the first digit differs.
  // Models without digits skip the loop and need only the same prefix.
  for (size_t i = 0; i < digits.size(); ++i) {
    bool isStrict = i < ModelNumberStrictCheckDigitsCount;
    if (isStrict ? digits[i] != knownDigits[i] : knownDigits[i] > digits[i]) return false;
  }
  return true;
}

ModelComparison CompareModelNumber(const ModelNumber& mine, const ModelNumber& known) {
  std::optional<int64_t> index = mine.IndexAsNumber(), knownIndex = known.IndexAsNumber();
  return {.IsComparable = AreComparable(mine, known),
          .IsEqualSuffix = engine::SameIgnoringCase(mine._suffix, known._suffix),
          .IndexCompareDifference =
              index && knownIndex ? *knownIndex - *index : FailedToParseModelNumberIndexDifference};
}
bool IsBetterOrEqual(const ModelComparison& a, const ModelComparison& b) {
  if (!a.IsComparable) return false;
  // At the same distance, the candidate loses only if the present choice has the right suffix and
  // the candidate has not.
  if (a.IndexCompareDifference == b.IndexCompareDifference) return a.IsEqualSuffix || !b.IsEqualSuffix;
  return std::abs(a.IndexCompareDifference) < std::abs(b.IndexCompareDifference);
}

CoresComparison CompareCoresData(const std::optional<CoresData>& mine, const CoresData& known) {
  // A missing count is taken as 1, and the lower limit of 1 keeps the later division away from
  // zero.
  return {.CoresCount = std::max(mine ? mine->_coresCount : 1, 1),
          .ComparedCoresCount = std::max(known._coresCount, 1)};
}
bool IsBetterOrEqual(const CoresComparison& a, const CoresComparison& b) {
  return std::abs(a.CoresCountDifference()) <= std::abs(b.CoresCountDifference());
}

}  // namespace

DeviceTierResolver::DeviceTierResolver(engine::Ref<ILogger> logger)
    : DeviceTierResolver(std::move(logger), engine::Device::Profile().graphics,
                         engine::Device::Profile().memoryMegabytes) {}
DeviceTierResolver::DeviceTierResolver(engine::Ref<ILogger> logger, std::string gpuName, int ramAmount)
    : _logger(std::move(logger)), GpuName(std::move(gpuName)), RamAmount(ramAmount) {}

void DeviceTierResolver::Error(const std::string& message) const {
  if (!_muteErrors) _logger->Error(message);
}

std::optional<GraphicsParametersByDeviceTier> DeviceTierResolver::ResolveTier(
    const engine::Ref<GpuTierConfig>& tierConfig,
    const engine::Ref<GraphicsParametersByDeviceTiers>& parameters, float& gflops) {
  // GetGpuGFlops compares against what is in here, so a match from an earlier run would compete
  // with the new ones.
  _compareData = {};
  try {
    gflops = float(GetGpuGFlops(*tierConfig));
    // Must come after GetGpuGFlops, which overwrites the whole record with each better match and
    // would drop the selection.
    _compareData.SelectedParameters =
        parameters->GetBestSuitableGraphicsParameters(*_logger, IsAndroidLike(), RamAmount, gflops);
    _logger->Print(engine::Format("Selected tier info: {0}", _compareData));
  } catch (const std::exception&) {
    gflops = -1;
    _compareData.ProblemInfo = engine::Format("Exception: {0}", engine::Describe(std::current_exception()));
    _logger->Exception(std::current_exception(), "DeviceTierResolver.ResolveTier");
  }
  return _compareData.SelectedParameters;
}

bool DeviceTierResolver::Validate() {
  _muteErrors = true;
  GpuModel model = GetGpuData();
  _muteErrors = false;
  return model.Series && model.Model;
}

/// Only phones of one maker have the other limits for memory.
bool DeviceTierResolver::IsAndroidLike() const {
  using RiruzuraVozav::Base::ApplicationHelper;
  // In the editor the series in the name decides, and a name of no known series counts as
  // Android-like.
  if (ApplicationHelper::IsEditor()) return TryGetSeriesName() != EGPUSeriesName::Apple;
  return !ApplicationHelper::IsIos();
}

DeviceTierResolver::GpuModel DeviceTierResolver::GetGpuData() const {
  GpuModel found{.Series = TryGetSeriesName(), .Cores = TryGetCoresData(GpuName)};
  if (found.Series) found.Model = TryGetModelNumber(GetStringForModelNumberAndCoresData(*found.Series));
  return found;
}

std::optional<EGPUSeriesName> DeviceTierResolver::TryGetSeriesName() const {
  std::string name = engine::Replace(GpuName, " ", ""), lower = engine::Lower(name);
  for (const engine::Enumerator& series : engine::TypeOf<EGPUSeriesName>().enumerators) {
    // The first enumerator with a text found anywhere in the name wins, so their order matters
    // when a name fits several series. Spaces and case are ignored.
    for (const std::string& text : EGPUSeriesNameExtension::ToStringValues(EGPUSeriesName(series.value))) {
      if (lower.find(engine::Lower(text)) != std::string::npos) return EGPUSeriesName(series.value);
    }
  }
  Error("Can't resolve GPU series for: " + name);
  return {};
}

/// What follows the series' name, without anything in brackets.
std::string DeviceTierResolver::GetStringForModelNumberAndCoresData(EGPUSeriesName series) const {
  std::string lower = engine::Lower(GpuName), seriesName;
  size_t start = std::string::npos;
  for (const std::string& text : EGPUSeriesNameExtension::ToStringValues(series)) {
    size_t found = lower.find(engine::Lower(text));
    // Of several texts for the series, the one that starts furthest right is kept; at the same
    // start, the one listed first.
    if (found == std::string::npos || (start != std::string::npos && found <= start)) continue;
    start = found;
    seriesName = text;
  }
  // The series was found with spaces removed, but here they count, so a series split by a space
  // ends up here and the whole name is searched.
  if (start == std::string::npos) {
    _logger->Error("Can't find substring-to-parse after series name for device: " + GpuName);
    return GpuName;
  }
  GpuNameParser parser(GpuName);
  parser.AdvanceSymbols(int(start));
  // Taken before the series' name, as the name may itself stand in brackets. With Adreno as the
  // series, "Adreno (TM) 640" leaves 640 and drops TM; in "X (Adreno 640)" the depth is 1 and 640
  // is kept as well.
  int depth = parser.BracketsStack();
  parser.AdvanceSymbols(int(seriesName.size()));
  std::string text;
  for (; parser.HasCurrent(); parser.AdvanceSymbols(1)) {
    if (parser.BracketsStack() == depth && !parser.IsCurrentBracket()) text += parser.Current();
  }
  return text;
}

/// The first with digits, or else the first with letters.
std::optional<ModelNumber> DeviceTierResolver::TryGetModelNumber(const std::string& text) const {
  std::optional<ModelNumber> best;
  GpuNameParser parser(text);
  while (parser.HasCurrent()) {
    std::optional<ModelNumber> model = parser.TryAdvanceModelNumber();
    if (!model || LooksLikeCoresData(*model)) {
      // Steps over the character that stopped the parser, which would otherwise stay there
      // forever.
      parser.AdvanceSymbols(1);
      continue;
    }
    if (!model->_index.empty()) return model;
    if (!best) best = model;
  }
  if (!best) Error("Can't resolve GPU model number for: " + text);
  return best;
}

uint32_t DeviceTierResolver::GetGpuGFlops(const GpuTierConfig& tierConfig) {
  GpuModel mine = GetGpuData();
  if (!mine.Series || !mine.Model) {
    Error((mine.Series ? "Can't parse ModelNumber: " : "Can't parse EGPUSeriesName: ") + GpuName);
    return 0;
  }
  GpuCompareData& chosen = _compareData;
  for (const GpuData& known : tierConfig.GetData(*mine.Series)) {
    ModelComparison model = CompareModelNumber(*mine.Model, known._modelNumber);
    CoresComparison cores = CompareCoresData(mine.Cores, known._coresData);
    if (!IsBetterOrEqual(model, chosen.ModelNumberCompareResult)) continue;
    // Cores decide only between equally near models; a nearer model wins whatever its cores. On a
    // full tie the later entry replaces the earlier.
    if (model == chosen.ModelNumberCompareResult && !IsBetterOrEqual(cores, chosen.CoresDataCompareResult)) {
      continue;
    }
    // Twice the cores give about 1.52 times the speed: 8 cores against a known chip with 4 cores
    // and 500 GFlops make 757, with the fraction cut off.
    double ratio = double(cores.CoresCount) / cores.ComparedCoresCount;
    chosen = {.SeriesName = mine.Series,
              .MyModelNumber = mine.Model,
              .MyCoresData = mine.Cores,
              .ComparedModelNumber = known._modelNumber,
              .ComparedCoresData = known._coresData,
              .ComparedGFlops = uint32_t(std::pow(ratio, CoresCountPowerFactor) * known._gflops),
              .ModelNumberCompareResult = model,
              .CoresDataCompareResult = cores};
  }
  // Still 0 if no entry was comparable.
  return chosen.ComparedGFlops;
}

std::string DeviceTierResolver::GpuCompareData::ToText() const {
  // Without a selection the tier reads Low; the "Empty" or the problem at the end tells this from
  // a real Low.
  EGraphicsTierType tier = SelectedParameters ? SelectedParameters->graphicsTierType : EGraphicsTierType::Low;
  std::string text = engine::Format(
      "SeriesName: {0} MyModelNumber: {1} MyCoresData: {2} ComparedModelNumber: {3} ComparedCoresData: {4} "
      "SelectedParameters: {5} ",
      SeriesName ? engine::NameOf(*SeriesName) : "", MyModelNumber, MyCoresData, ComparedModelNumber,
      ComparedCoresData, engine::NameOf(tier));
  if (!ProblemInfo.empty()) return text + "ProblemInfo: " + ProblemInfo;
  return SelectedParameters ? text : text + "Empty";
}
std::string DeviceTierResolver::ToText() const {
  return engine::Format("Gpu:{0} Ram:{1}  Compare: {2}", GpuName, RamAmount, _compareData);
}

}  // namespace Ortavia::Velodash::Startup
