// A list of any number of texts, of any height, that grows at its lower end.
#pragma once

#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Ortavia::Common {

/// The newest line is the lowest. Rows exist only for lines that are seen, and are used again.
class DynamicTextScrollView : public engine::ScrollView {
 public:
  engine::Ref<engine::RectTransform> textRectTemplate;  // below the content: a text, and an image behind it

  float FontSize();
  /// For lines that come from now on.
  void SetFontSize(float size);
  void AddText(const std::string& text);
  void AddTextBatch(std::span<const std::string> texts);
  void Clear();

 protected:
  void OnCreate() override { EnsureInited(); }
  void OnEnable() override;

 private:
  struct TextRectData {
    std::string Text;
    float Height = 0;
    float PosY = 0;                           // of its lower edge, above that of the content
    engine::Ref<engine::RectTransform> Rect;  // unset while it isn't seen
  };

  void EnsureInited();
  float GetTextHeight(const std::string& text);
  void Append(const std::string& text);
  void RefreshElementsAnchoredPositions();
  void PlaceRect(const TextRectData& line);
  void FitContent();
  void UpdateVisibility();
  bool TextRectInView(const TextRectData& line) const;
  void InstantiateRect(TextRectData& line);
  void DestroyRect(TextRectData& line);
  void ScrollRectOnValueChanged(engine::Vec2) { UpdateVisibility(); }

  engine::Ref<engine::Text> _templateText;
  std::vector<TextRectData> _textRectList;  // the oldest first
  std::unordered_map<std::string, float> _cachedTextHeights;
  std::vector<engine::Ref<engine::RectTransform>> _cachedRectTransformList;  // to be used again
  float _fontSize = 0;
  bool _isInited = false;
  REFLECTED(DynamicTextScrollView);
};

}  // namespace Ortavia::Common
