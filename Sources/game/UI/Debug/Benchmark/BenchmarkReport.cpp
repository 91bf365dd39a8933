/*
 * Writes a benchmark as comma-separated text in two parts, one row about the device and one row
 * for each level. Both come from lists that pair a head with its value, and Line prints either the
 * heads or the values of such a list, so the two keep the same order. Line joins the texts as they
 * are, so whatever may hold commas, quotes or line breaks has to pass through Field, WithoutCommas
 * or Quoted before it enters a list.
 */
#include "Sources/game/UI/Debug/Benchmark/BenchmarkReport.h"

#include <numeric>

#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Screen.h"
#include "engine/render/Quality.h"

using engine::Format;
using engine::FormatValue;

namespace Ortavia::Velodash::Benchmark {

using Result = LevelBenchmarkResult;

// A quote inside the text is doubled, as CSV readers expect: say "hi" becomes "say ""hi""".
static std::string Quoted(const std::string& text) {
  std::string quoted = "\"";
  for (char c : text) quoted += c == '"' ? std::string("\"\"") : std::string(1, c);
  return quoted + '"';
}
// Quotes are added only where a comma, a quote or a line break would otherwise split the row;
// plain text stays as it is.
static std::string Field(const std::string& text) {
  return text.find_first_of(",\"\r\n") == std::string::npos ? text : Quoted(text);
}
// A name such as "A, B" becomes "A; B" and needs no quotes. Field still takes care of quotes and
// line breaks.
static std::string WithoutCommas(std::string text) {
  std::ranges::replace(text, ',', ';');
  return Field(text);
}

/// A head, and what stands below it.
struct Column {
  std::string head, value;
};
using Columns = std::vector<Column>;
// The pointer to member chooses between head and value. Each part brings a comma after it, and the
// last comma is turned into the line's end, so the list must not be empty.
static std::string Line(const Columns& columns, std::string Column::* part) {
  std::string line;
  for (const Column& column : columns) line += column.*part + ',';
  line.back() = '\n';
  return line;
}

static Columns ColumnsOfDevice(const BenchmarkReport& report, const std::string& date) {
  const engine::DeviceProfile& device = engine::Device::Profile();
  // Adds up the frames of all levels; without results the sum is 0.
  const int frames = std::accumulate(report.results.begin(), report.results.end(), 0,
                                     [](int sum, const Result& result) { return sum + result.TotalFrames; });
  return {{"Device", Field(device.model)},
          {"Device Tier", report.deviceClass.name},
          {"OS", WithoutCommas(device.systemName)},
          {"CPU", WithoutCommas(device.processor)},
          {"CPU Cores", std::to_string(device.processors)},
          {"CPU MHz", std::to_string(device.processorMegahertz)},
          {"RAM MB", std::to_string(device.memoryMegabytes)},
          {"GPU", WithoutCommas(device.graphics)},
          {"GPU Vendor", WithoutCommas(device.graphicsVendor)},
          {"GPU Memory MB", std::to_string(device.graphicsMegabytes)},
          {"GPU Multithreaded", engine::ToText(false)},
          {"Screen", Format("{0}x{1} @ {2:F0} DPI", engine::Screen::Width(), engine::Screen::Height(),
                            engine::Screen::Dpi())},
          {"Quality", engine::Quality::LevelName()},
          {"VSync", std::to_string(engine::Screen::VSyncCount())},
          {"Target FPS", std::to_string(engine::Screen::FrameRateTarget())},
          {"Test Date", date},
          {"Warmup Duration", Format("{0}s", report.warmupDuration)},
          {"Levels Tested", std::to_string(report.results.size())},
          {"Total Frames", std::to_string(frames)}};
}

// Also called with an empty result just for the heads, so it must work on default values. Device,
// tier and date are repeated in each row, which keeps a row complete when it is taken out of the
// table. Heads are not quoted by anyone, so a new one must hold no comma or quote. The diagnostics
// are quoted in every case, even when empty, so line breaks in them stay within one field.
static Columns ColumnsOfLevel(const BenchmarkReport& report, const std::string& date, const Result& result) {
  // Taking a FormatValue lets one helper turn the different counts into text.
  const auto text = [](const FormatValue& value) { return value.ToText(); };
  const auto f1 = [](float value) { return engine::ToText(value, "F1"); };
  const auto f2 = [](float value) { return engine::ToText(value, "F2"); };
  const SceneCompositionStats& scene = result.SceneStats;
  return {{"Device", Field(engine::Device::Profile().model)},
          {"Device Tier", report.deviceClass.name},
          {"Test Date", date},
          {"Level #", text(result.LevelIndex)},
          {"Level Name", Field(result.LevelName)},
          {"Verdict", result.Verdict},
          {"Avg FPS", f1(result.AvgFPS)},
          {"Min FPS", f1(result.MinFPS)},
          {"Median FPS", f1(result.MedianFPS)},
          {"1% Low FPS", f1(result.OnePercentLowFPS)},
          {"5% Low FPS", f1(result.FivePercentLowFPS)},
          {"FPS StdDev", f2(result.FPSStdDev)},
          {"Stability %", f1(result.FrameTimeStability)},
          {"Avg Frame ms", f2(result.AvgFrameTimeMs)},
          {"Max Frame ms", f1(result.MaxFrameTimeMs)},
          {"P95 Frame ms", f1(result.P95FrameTimeMs)},
          {"P99 Frame ms", f1(result.P99FrameTimeMs)},
          {"Stutters (<30fps)", text(result.StutterCount)},
          {"Freezes (<20fps)", text(result.FreezeCount)},
          {"Hitches (<10fps)", text(result.HitchCount)},
          {"Severe Hitches (<4fps)", text(result.SevereHitchCount)},
          {"Janks", text(result.JankCount)},
          {"Time in Stutter %", f1(result.StutterPercent)},
          {"Time in Freeze %", f1(result.FreezePercent)},
          {"Avg CPU ms", f2(result.AvgCpuMs)},
          {"Avg GPU ms", f2(result.AvgGpuMs)},
          {"Max CPU ms", f1(result.MaxCpuMs)},
          {"Max GPU ms", f1(result.MaxGpuMs)},
          {"Avg CPU Main ms", f2(result.AvgCpuMainMs)},
          {"Avg CPU Render ms", f2(result.AvgCpuRenderMs)},
          {"Bottleneck", result.Bottleneck},
          {"GPU Bound %", f1(result.GpuBottleneckPercent)},
          {"CPU Bound %", f1(result.CpuBottleneckPercent)},
          {"Avg RAM MB", f1(result.AvgTotalMemoryMB)},
          {"Max RAM MB", f1(result.MaxTotalMemoryMB)},
          {"Avg GFX MB", f1(result.AvgGfxMemoryMB)},
          {"Max GFX MB", f1(result.MaxGfxMemoryMB)},
          {"Avg Heap MB", f1(result.AvgHeapMemoryMB)},
          {"Load Time s", f1(result.LoadTimeSeconds)},
          {"Race Duration s", f1(result.RaceDuration)},
          {"Total Frames", text(result.TotalFrames)},
          {"Error", result.Error},
          {"MeshRenderers", text(scene.MeshRenderers)},
          {"Vertices", text(scene.Vertices)},
          {"Triangles", text(scene.Triangles)},
          {"ParticleSystems", text(scene.ParticleSystems)},
          {"MaxParticles", text(scene.TotalMaxParticles)},
          {"MeshColliders", text(scene.MeshColliders)},
          {"MeshColliderVerts", text(scene.MeshColliderVertices)},
          {"UniqueMaterials", text(scene.UniqueMaterials)},
          {"LODGroups", text(scene.LODGroups)},
          {"Lights", text(scene.Lights)},
          {"ReflProbes", text(scene.ReflectionProbes)},
          {"GameObjects", text(scene.GameObjects)},
          {"TextureMemoryMB", f1(scene.TextureMemoryMB)},
          {"Diagnostics", Quoted(result.Diagnostics)}};
}

std::string BenchmarkReport::ToCsv() const {
  // Formatted once, so that the device row and all level rows carry the same date.
  const std::string minute = Format("{0:yyyy-MM-dd HH:mm}", date);
  const Columns device = ColumnsOfDevice(*this, minute);
  std::string csv = "[DEVICE]\n" + Line(device, &Column::head) + Line(device, &Column::value);
  // The heads come from a default result and not from the first real one, so they are there even
  // when no level was tested. Two results make three lines below the table's name: the heads and
  // two rows.
  csv += "\n[SUMMARY]\n" + Line(ColumnsOfLevel(*this, minute, {}), &Column::head);
  for (const Result& result : results) csv += Line(ColumnsOfLevel(*this, minute, result), &Column::value);
  return csv;
}

std::string BenchmarkReport::FileName() const {
  std::string model = engine::Device::Profile().model;
  for (char& c : model) {
    // Slashes would be read as folders and a colon can be refused in a file name, so a model
    // "A/B:1" becomes "A_B_1". Only this copy is changed, not the device's profile.
    if (c == '/' || c == '\\' || c == ':') c = '_';
  }
  return model + Format(" {0:dd.MM.yyyy,HH:mm}.csv", date);
}

}  // namespace Ortavia::Velodash::Benchmark
