#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/ui/selectable.h"

class Label;
struct TextEdit;

/// A line of text that the player types. It has the keyboard from a tap until Enter or a tap elsewhere.
class TextInput : public Selectable {
 public:
  NESTED_ENUM(Content, Any, Integer, Decimal)

  Content content = Content::Any;
  int characterLimit = 0;  // none at 0
  FIELDS(TextInput, content, characterLimit, text, label, placeholder, caret)

  Event<std::string> onValueChanged;
  /// It has lost the keyboard, by Enter or otherwise.
  Event<std::string> onEndEdit;
  Event<std::string> onSubmit;

  const std::string& Text() const { return text; }
  void SetText(std::string newText);
  void SetTextWithoutNotify(std::string newText);

  void OnBind() override;
  void OnFrame() override;
  void OnSelect() override;
  void OnDeselect() override;

 private:
  void Apply(const TextEdit& edit);
  bool Accepts(const std::u32string& candidate) const;
  void Show();

  std::string text;
  Ref<Label> label;  // fitted to its text, at the left of a mask
  Ref<SceneObject> placeholder;
  Ref<RectTransform> caret;  // at the left of the label

  size_t caretIndex = 0;  // in characters
  double lastEditTime = 0;
};
