#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/assets/string_tables.h"
#include "platform/draw/text_layout.h"
#include "platform/ui/graphic.h"

/// A text in a rectangle: either a fixed one, or an entry of the string tables, which follows the locale.
class Label : public Graphic {
 public:
  const std::string& Text() const { return text; }
  void SetText(std::string newText);
  /// The arguments take the places of {0}, {1}, ... in the entry.
  void SetKey(LocalizedString newKey, std::vector<std::string> newArguments = {});
  const LocalizedString& Key() const { return key; }

  const TextStyle& Style() const { return font; }
  void SetStyle(const TextStyle& style);
  /// Of the letters alone; `color` tints their outline and tagged colours too.
  void SetTextColor(const Paint& paint);

  /// The text as it is set in its rectangle.
  const TextLayout& Layout();
  bool Overflows();

  std::optional<float> ContentLength(Axis axis) override;
  void OnBind() override;
  void OnResized() override { layout.reset(); }

 protected:
  void DrawContent(Painter& painter, const Rect& rect) override;

 private:
  void Show(std::string newText);
  void Translate();
  void Invalidate();
  TextLayout LayOut(Vec2 box) const;

  std::string text;
  LocalizedString key;
  std::vector<std::string> arguments;
  TextStyle font;
  FIELDS(Label, text, key, arguments, font)

  std::optional<TextLayout> layout;
  std::optional<float> naturalWidth;
  std::optional<Vec2> wrappedSize;  // a width, and the height that the text needs at it
  Subscription localeChanges;
};
