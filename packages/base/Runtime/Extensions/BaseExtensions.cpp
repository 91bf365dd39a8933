/*
 * Gathers independent helpers for disposal, text, interpolation and screen size. Only the
 * aggregator keeps state; the others compute their result from the arguments and, for the screen,
 * from the engine.
 */
#include "packages/base/Runtime/Extensions/BaseExtensions.h"

#include "engine/core/Strings.h"
#include "engine/host/Screen.h"

namespace RiruzuraVozav::Base {

bool DisposablesAggregator::AddSafe(const engine::Ref<IDisposable>& disposable) {
  if (!disposable || std::ranges::find(_disposables, disposable) != _disposables.end()) return false;
  _disposables.push_back(disposable);
  return true;
}

void DisposablesAggregator::Dispose() {
  // The size is read again on each pass, so something added by a Dispose call is ended in the same
  // loop.
  for (size_t i = 0; i < _disposables.size(); ++i) _disposables[i]->Dispose();
  _disposables.clear();
}

std::optional<std::string> StringExtension::SanitizeAsIdentifier(std::string_view text) {
  std::string identifier;
  for (char c : engine::Lower(text)) {
    if (c == ' ') c = '_';
    if ((c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_') identifier += c;
  }
  if (identifier.empty()) return {};
  return identifier;
}

float MathExtension::LerpClamp(float f0, float f1, float x0, float x1, float x) {
  float range = x1 - x0;
  // Guards the division below. A falling range passes: x0 = 10, x1 = 0, x = 2 gives -8 / -10 =
  // 0.8.
  if (range >= 0 && range < 0.0001f) return (f0 + f1) * 0.5f;
  return engine::LerpUnclamped(f0, f1, engine::Clamp01((x - x0) / range));
}

engine::Vec2 MathExtension::GetGameScreenSizeCm(float defaultDpi) {
  float dpi = engine::Screen::Dpi() > 0 ? engine::Screen::Dpi() : defaultDpi;
  return engine::Screen::Size() / dpi * 2.54f;
}

}  // namespace RiruzuraVozav::Base
