#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "config/core/base_item.h"
#include "platform/data/args.h"
#include "platform/data/enum.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/scene/transform.h"
#include "ui/framework/buttons/base_button.h"

class BattleManager;
class UnitManager;

/// The testers' panel. It lies hidden until a gift code shows it, and again after the next start. Each of its pages
/// adds its controls from a file of its own, by their names in the layout.
class UICheat : public Component {
 public:
  /// Where the analytics say that its gifts come from.
  static constexpr const char* source = "cheat";

  void OnCreate() override;
  void OnEnable() override { ShowOperatorControls(); }

  /// Empty outside a battle, as is `battleManager`.
  Ref<UnitManager> Manager() const;
  Ref<BattleManager> battleManager() const;

  template <class T>
  Ref<T> Find(std::string_view control) const {
    return FindControl(control)->GetComponent<T>();
  }
  /// An error in the action is logged, and the panel stays of use.
  template <class Action>
  void OnPress(std::string_view button, Action action) {
    Find<BaseButton>(button)->AddListener(this, std::move(action));
  }

  std::string Typed(std::string_view input, std::string_view whenEmpty = "") const;
  /// 0 for what is no number.
  int TypedNumber(std::string_view input) const;

  /// The last option is empty.
  void SetOptions(std::string_view dropdown, std::vector<std::string> options);
  template <NamedEnum E>
  void SetOptions(std::string_view dropdown) {
    SetOptions(dropdown, EnumToListString<E>());
  }
  std::string Chosen(std::string_view dropdown) const;
  /// The value 0 for the empty option.
  template <NamedEnum E>
  E Chosen(std::string_view dropdown) const {
    return ParseEnum<E>(Chosen(dropdown)).value_or(E{});
  }

  /// Windows open below the panel, so its controls make room.
  void OpenWindow(std::string key, Args args = {});

  /// For whoever adds a control for them.
  static void UnlockWorld(int world);
  /// Plenty of every item, and one of each piece of gear.
  static ItemList Everything();
  static void CleanTimeEnergy();

  /// Without `None`, and with negative values at the end.
  template <NamedEnum E>
  static std::vector<std::string> EnumToListString() {
    return NamesByValue(EnumTable::Of<E>());
  }

 private:
  Ref<Transform> FindControl(std::string_view name) const;
  static std::vector<std::string> NamesByValue(const EnumTable& table);
  void SubscribeEvents();
  void ShowOperatorControls();

  Ref<BaseButton> buttonCheat;
  Ref<SceneObject> goAll;
  std::vector<Ref<SceneObject>> operatorControls;  // only for those who also have the Admin code
  FIELDS(UICheat, buttonCheat, goAll, operatorControls)
};
