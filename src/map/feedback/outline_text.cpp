/*
 * Works out an outline from shares of the letters' size and writes it into the text's style.
 */
#include "map/feedback/outline_text.h"

#include "platform/core/wait.h"
#include "platform/draw/world_text.h"
#include "platform/ui/label.h"

REGISTER_COMPONENT(OutlineWorldText)
REGISTER_COMPONENT(OutlineUIText)
REGISTER_COMPONENT(OutlineUITextNew)

Task<> OutlineText::UpdateSetting() {
  // Called only to add a missing text before the wait. The style is read again afterwards, to keep
  // changes made meanwhile.
  Style();
  co_await DelayFrames(2, DestroyToken());
  TextStyle style = Style();
  const float reach = thickness + softness / 2;
  style.outlineWidth = reach * style.size;
  // Thickness 0.1 and softness 0.1 reach 0.15: at size 40 the outline is 6 wide, with two thirds
  // of the alpha. The test avoids 0 / 0 when both are 0.
  style.outline = effectColor.WithAlpha(softness > 0 ? effectColor.a * thickness / reach : effectColor.a);
  SetStyle(style);
}

void OutlineWorldText::SetData(Color colour) {
  effectColor = colour;
  UpdateSetting().Forget();
}

TextStyle OutlineWorldText::Style() { return Owner().GetOrAddComponent<WorldText>()->style; }

void OutlineWorldText::SetStyle(const TextStyle& style) { GetComponent<WorldText>()->style = style; }

TextStyle OutlineUIText::Style() { return Owner().GetOrAddComponent<Label>()->Style(); }

void OutlineUIText::SetStyle(const TextStyle& style) { GetComponent<Label>()->SetStyle(style); }
