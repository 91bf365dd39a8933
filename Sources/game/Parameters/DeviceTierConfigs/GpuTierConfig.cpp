/*
 * Keeps a table of graphics chips, grouped by series, and turns it to JSON and back. A lookup
 * takes a series and gives the rows under it, while Validate works on one row at a time: it joins
 * the series name and the chip's own name, has a DeviceTierResolver read the result, and stores
 * the model number and cores in the row. Nothing here calls Validate after an import, so whoever
 * changes a name has to run it.
 */
#include "Sources/game/Parameters/DeviceTierConfigs/GpuTierConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/DeviceTierConfigs/DeviceTierResolver.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash {

REFLECT(GpuData) {
  FIELD(_series);
  FIELD(_modelNumber);
  FIELD(_coresData);
  FIELD(_name);
  FIELD(_gflops);
  FIELD(_comments);
}

REFLECT(GpuSeriesData) {
  FIELD(_series);
  FIELD(_data);
}

REFLECT(GpuTierConfig) {
  BASE(Asset);
  FIELD(_data);
}

// The series is set before the early return, so a row without a name still gets it but keeps its
// other fields. A failed check is logged and the work goes on: whatever the resolver could not
// read becomes an empty ModelNumber or CoresData, which replaces the old value.
void GpuData::Validate(const engine::Ref<RiruzuraVozav::Base::ILogger>& logger, EGPUSeriesName series) {
  _series = series;
  if (_name.empty()) return;
  std::string seriesName = engine::NameOf(series);
  constexpr int maxRam = 65536;
  auto resolver = engine::New<Startup::DeviceTierResolver>(logger, seriesName + " " + _name, maxRam);
  if (!resolver->Validate()) logger->Error("Fix it: " + _name);
  _gflops = std::min(_gflops, MaxGFlops);
  Startup::DeviceTierResolver::GpuModel model = resolver->GetGpuData();
  _modelNumber = model.Model.value_or(Startup::GpuNameParser::ModelNumber());
  _coresData = model.Cores.value_or(Startup::GpuNameParser::CoresData());
}

// The first entry of the series wins, and the caller gets a copy of its rows.
std::vector<GpuData> GpuTierConfig::GetData(EGPUSeriesName series) const {
  auto found = std::ranges::find(_data, series, &GpuSeriesData::_series);
  return found == _data.end() ? std::vector<GpuData>() : found->_data;
}
std::string GpuTierConfig::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                        EJsonType jsonType) const {
  return *JsonExtensions::SerializeToJson(_data, prettyPrint, settings, jsonType, true);
}
// Replaces the whole table, with nothing merged.
void GpuTierConfig::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                   EJsonType jsonType) {
  _data = ImportedRecord<std::vector<GpuSeriesData>>(json, settings, jsonType);
}

std::vector<std::string> EGPUSeriesNameExtension::ToStringValues(EGPUSeriesName series) {
  switch (series) {
    case EGPUSeriesName::Apple:
      return {"Apple"};
    case EGPUSeriesName::Adreno:
      return {"Adreno"};
    case EGPUSeriesName::Mali:
      return {"Mali"};
    case EGPUSeriesName::PowerVR:
      return {"PowerVR"};
    case EGPUSeriesName::Xclipse:
      return {"Samsung", "Xclipse"};
    case EGPUSeriesName::Immortalis:
      return {"Immortalis"};
    case EGPUSeriesName::Intel:
      return {"Intel(R)", "Intel"};
    case EGPUSeriesName::Geforce:
      return {"Nvidia", "Geforce"};
    case EGPUSeriesName::Radeon:
      return {"Amd", "Radeon"};
  }
  throw engine::RangeError("no such series of graphics chips: " + std::to_string(int(series)));
}

}  // namespace Ortavia::Velodash
