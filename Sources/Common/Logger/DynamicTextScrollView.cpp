#include "Sources/Common/Logger/DynamicTextScrollView.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Common {

REFLECT(DynamicTextScrollView) {
  BASE(ScrollView);
  FIELD(textRectTemplate);
}

void DynamicTextScrollView::EnsureInited() {
  if (std::exchange(_isInited, true)) return;
  _templateText = textRectTemplate->sceneObject().GetInChildren<Text>(true);
  _fontSize = _templateText->fontSize;
  ValueChanged.Subscribe<&DynamicTextScrollView::ScrollRectOnValueChanged>(this);
  textRectTemplate->sceneObject().SetActive(false);
}
void DynamicTextScrollView::OnEnable() {
  RefreshElementsAnchoredPositions();
  UpdateVisibility();
}

float DynamicTextScrollView::FontSize() {
  EnsureInited();
  return _fontSize;
}
void DynamicTextScrollView::SetFontSize(float size) {
  _cachedTextHeights.clear();
  EnsureInited();
  _fontSize = _templateText->fontSize = size;
}

float DynamicTextScrollView::GetTextHeight(const std::string& text) {
  const auto [height, isNew] = _cachedTextHeights.try_emplace(text);
  if (isNew) {
    _templateText->SetValue(text);
    height->second = _templateText->PreferredSize(_templateText->rect().Size().x).y;
  }
  return height->second;
}

// ---- Lines ----

void DynamicTextScrollView::Append(const std::string& text) {
  EnsureInited();
  _textRectList.push_back({text, GetTextHeight(text)});
}

void DynamicTextScrollView::AddText(const std::string& text) {
  Append(text);
  if (!sceneObject().ActiveInTree()) return;
  for (TextRectData& line : std::span(_textRectList).first(_textRectList.size() - 1)) {
    line.PosY += _textRectList.back().Height;
    PlaceRect(line);
  }
  FitContent();
  UpdateVisibility();
}
void DynamicTextScrollView::AddTextBatch(std::span<const std::string> texts) {
  for (const std::string& text : texts) Append(text);
  if (!sceneObject().ActiveInTree()) return;
  RefreshElementsAnchoredPositions();
  UpdateVisibility();
}

void DynamicTextScrollView::Clear() {
  content->SetSizeDelta(Vec2(0));
  for (TextRectData& line : _textRectList) {
    if (line.Rect) DestroyRect(line);
  }
  _textRectList.clear();
}

void DynamicTextScrollView::RefreshElementsAnchoredPositions() {
  if (_textRectList.empty()) return;
  float sum = 0;
  for (size_t i = _textRectList.size(); i-- > 0;) {
    _textRectList[i].PosY = sum;
    PlaceRect(_textRectList[i]);
    sum += _textRectList[i].Height;
  }
  FitContent();
}
void DynamicTextScrollView::PlaceRect(const TextRectData& line) {
  if (line.Rect) line.Rect->SetAnchoredPosition({0, line.PosY});
}
void DynamicTextScrollView::FitContent() {
  content->SetSizeDelta({0, _textRectList.front().PosY + _textRectList.front().Height});
}

// ---- Rows ----

bool DynamicTextScrollView::TextRectInView(const TextRectData& line) const {
  const float offset = content->AnchoredPosition().y + line.PosY;
  return offset > -line.Height && offset < rect().Size().y;
}

void DynamicTextScrollView::UpdateVisibility() {
  if (!_isInited) return;
  for (size_t i = 0; i < _textRectList.size(); ++i) {
    TextRectData& line = _textRectList[i];
    const bool isInView = TextRectInView(line);
    if (isInView == bool(line.Rect)) continue;
    if (isInView) {
      InstantiateRect(line);
      line.Rect->sceneObject().GetInChildren<Image>(true)->SetEnabled(i % 2 == 0);
    } else {
      DestroyRect(line);
    }
  }
}

void DynamicTextScrollView::InstantiateRect(TextRectData& line) {
  if (_cachedRectTransformList.empty()) {
    line.Rect = Instantiate(textRectTemplate, &*content);
  } else {
    line.Rect = _cachedRectTransformList.front();
    _cachedRectTransformList.erase(_cachedRectTransformList.begin());
  }
  line.Rect->sceneObject().SetActive(true);
  PlaceRect(line);
  line.Rect->SetSizeDelta({0, line.Height});
  const Ref<Text> text = line.Rect->sceneObject().GetInChildren<Text>(true);
  text->fontSize = _fontSize;
  text->SetValue(line.Text);
}
void DynamicTextScrollView::DestroyRect(TextRectData& line) {
  line.Rect->sceneObject().SetActive(false);
  _cachedRectTransformList.push_back(std::exchange(line.Rect, nullptr));
}

}  // namespace Ortavia::Common
