/*
 * Shows a text in a box, either given as it is or looked up by key with arguments filled in. Both
 * ways end in `Show`, which drops the cached measurements only if the final string differs.
 * Drawing, overflow checks and size queries then lay the text out again on demand. A text with a
 * key is looked up anew when the locale changes.
 */
#include "platform/ui/label.h"

#include "platform/core/global.h"
#include "platform/ui/layout.h"

namespace {

/// A fitted box is a little larger than its text, so that rounding never wraps or shrinks it.
constexpr float kSlack = 1;

// Places have one digit: with one argument, "{0}" is replaced and "{1}" stays as written. A
// character below '0' wraps to a huge index, so it stays too.
std::string Substituted(std::string_view pattern, const std::vector<std::string>& arguments) {
  std::string result;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const bool braced = pattern[i] == '{' && i + 2 < pattern.size() && pattern[i + 2] == '}';
    const size_t index = braced ? pattern[i + 1] - '0' : arguments.size();
    if (index < arguments.size()) {
      result += arguments[index];
      i += 2;
    } else {
      result += pattern[i];
    }
  }
  return result;
}

}  // namespace

void Label::SetText(std::string newText) {
  // With the key empty, a later locale change leaves `Translate` early and keeps this text.
  key = {};
  Show(std::move(newText));
}

void Label::SetKey(LocalizedString newKey, std::vector<std::string> newArguments) {
  key = std::move(newKey);
  arguments = std::move(newArguments);
  if (key.IsEmpty()) return Show("");
  Translate();
}

void Label::Translate() {
  if (key.IsEmpty()) return;
  Show(Substituted(key.Text(), arguments));
  // `Translate` is itself the subscriber, so without this check each locale change would subscribe
  // again.
  if (!localeChanges.IsActive())
    localeChanges = Global<StringTables>().localeChanged.Subscribe(this, &Label::Translate);
}

void Label::Show(std::string newText) {
  if (font.richText) newText = Global<StringTables>().WithDecimalMark(std::move(newText));
  if (text == newText) return;
  text = std::move(newText);
  Invalidate();
}

void Label::SetStyle(const TextStyle& style) {
  if (font == style) return;
  font = style;
  Invalidate();
}

void Label::SetTextColor(const Paint& paint) {
  TextStyle style = font;
  style.color = paint;
  SetStyle(style);
}

void Label::Invalidate() {
  layout.reset();
  naturalWidth.reset();
  wrappedSize.reset();
  if (UiTree::Find<SizeFitter>(Owner())) UiLayout::MarkDirty(GetRectTransform());
}

TextLayout Label::LayOut(Vec2 box) const {
  ++UiLayout::WorkDone().textsSet;
  return TextLayout(text, font, box);
}

const TextLayout& Label::Layout() {
  const Vec2 box = LocalRect().Size();
  if (!layout) layout = LayOut(box);
  return *layout;
}

bool Label::Overflows() { return !text.empty() && !font.ellipsis && !Layout().Fits(); }

std::optional<float> Label::ContentLength(Axis axis) {
  if (text.empty()) return 0;
  if (axis == kAxisX) {
    if (!naturalWidth) naturalWidth = LayOut(Vec2(TextLayout::kUnbounded)).Size().x + kSlack;
    return naturalWidth;
  }
  const float width = LocalRect().width;
  // A wrapped height holds for one width only.
  if (!wrappedSize || wrappedSize->x != width) {
    wrappedSize = Vec2(width, LayOut({width, TextLayout::kUnbounded}).Size().y + kSlack);
  }
  return wrappedSize->y;
}

void Label::OnBind() {
  Graphic::OnBind();
  Translate();
}

void Label::DrawContent(Painter& painter, const Rect& rect) {
  // Visibility is tested first, so a text out of view costs no layout here.
  if (!text.empty() && painter.IsVisible(rect.Expanded(font.size))) painter.DrawText(Layout(), rect);
}

REGISTER_COMPONENT(Label)
