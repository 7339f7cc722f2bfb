#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/scene/component.h"

struct TextStyle;

/// Outlines the text on its object, two frames after it is enabled. It adds a text if there is none.
class OutlineText : public Component {
 public:
  Task<> UpdateSetting();
  void OnEnable() override { UpdateSetting().Forget(); }

  Color effectColor = Color::kBlack;
  // Both are shares of the letters' size. A soft outline is wider and fainter.
  float thickness = 0;
  float softness = 0;
  FIELDS(OutlineText, effectColor, thickness, softness)

 private:
  /// The style of the text, which is added if need be.
  virtual TextStyle Style() = 0;
  virtual void SetStyle(const TextStyle& style) = 0;
};

/// For a `WorldText`.
class OutlineWorldText : public OutlineText {
 public:
  void SetData(Color colour);

 private:
  TextStyle Style() override;
  void SetStyle(const TextStyle& style) override;
};

/// For a `Label`.
class OutlineUIText : public OutlineText {
  TextStyle Style() override;
  void SetStyle(const TextStyle& style) override;
};

/// A marker without behaviour.
class OutlineUITextNew : public Component {};
