#pragma once

#include <functional>

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/draw/sprite.h"
#include "platform/scene/component.h"

class Character;
class WorldText;
struct WeaponStackChanged;

/// A small icon with a number, over a character.
class UIBaseStackItem : public Component {
 public:
  /// `onChangeStack` makes its group lay itself out again.
  virtual void Init(Ref<Character> character, std::function<void()> onChangeStack);

  void OnBind() override;
  void OnEnable() override { icon->SetActive(false); }

  Ref<SceneObject> icon;
  Ref<WorldText> textStack;  // the first below it, unless set
  FIELDS(UIBaseStackItem, icon, textStack)

 protected:
  bool IsMine(int lifeId) const;
  void Show(bool shown, int stack);

  Ref<Character> agent;

 private:
  std::function<void()> _onChangeStack;
};

/// The shurikens in the hero's hand. It always shows.
class UIStackItemShuriken : public UIBaseStackItem {
 public:
  void Init(Ref<Character> character, std::function<void()> onChangeStack) override;
  void UpdateTextStack(int stack);
  void UpdateIcon(const Sprite& sprite);

  void OnEnable() override { icon->SetActive(true); }

  int Stack = 0;
  Event<> OnNormal;
  Event<> OnEmpty;

 private:
  void OnStackChanged(const WeaponStackChanged& message);

  Ref<SceneObject> whenEmpty;
  FIELDS(UIStackItemShuriken, whenEmpty)
};

/// The hits that the hero's daggers have built up.
class UIStackItemDualDagger : public UIBaseStackItem {
 public:
  void Init(Ref<Character> character, std::function<void()> onChangeStack) override;
};

/// The doses of poison in a character.
class UIStackItemPoison : public UIBaseStackItem {
 public:
  void Init(Ref<Character> character, std::function<void()> onChangeStack) override;
};

/// A character's counters, in a row. Each steps aside for those before it that show.
class UIStackCharacter : public Component {
 public:
  void Refresh();

  void OnCreate() override;

 private:
  Ref<Character> agent;  // the nearest above it, unless set
  std::vector<Ref<UIBaseStackItem>> StackItems;
  FIELDS(UIStackCharacter, agent, StackItems)
};
