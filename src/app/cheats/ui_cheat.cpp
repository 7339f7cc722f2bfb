/*
 * Runs the testers' panel and gives its pages the means to add controls. On creation it hooks up
 * its own button and scene events, then lets each page bind its buttons by name. Inputs and
 * dropdowns are looked up again on each use, through FindControl, so no page has to keep
 * references.
 */
#include "app/cheats/ui_cheat.h"

#include <algorithm>
#include <stdexcept>

#include "app/cheats/cheat_pages.h"
#include "meta/game_data/game_data.h"
#include "platform/core/log.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/text_input.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UICheat)

void UICheat::OnCreate() {
  SubscribeEvents();
  buttonCheat->AddListener(this, [this] {
    goAll->SetActive(!goAll->IsActive());
    ShowOperatorControls();
  });
  // A name that the layout lacks throws out of the page that asks for it, and the pages after it
  // are then not added.
  AddBattleCheats(*this);
  AddPlayerCheats(*this);
  AddModeCheats(*this);
  AddServerCheats(*this);
  AddSummonRates(*this);
}

void UICheat::ShowOperatorControls() {
  // Read again at each toggle and each enabling, so a change of permission shows without a
  // restart.
  const bool isOperator = GameData::Instance()->UserPermission == ActionPermission::Admin;
  ShowParts(operatorControls, isOperator);
}

void UICheat::SubscribeEvents() {
  const Ref<Transform> killAll = FindControl("ClearWaveBtn");
  // Sets the state for the current moment, since the subscription below only reacts to later scene
  // changes.
  ShowPart(killAll, Manager() != nullptr);
  PopupUtility::OnChangeScene().Subscribe(this, [killAll](const std::string& scene) {
    ShowPart(killAll, scene != PopupUtility::MenuScene);
    Log::Info("## {} ##", scene);
  });
}

Ref<UnitManager> UICheat::Manager() const { return CurrentBattle::Units(); }

Ref<BattleManager> UICheat::battleManager() const { return CurrentBattle::Manager(); }

Ref<Transform> UICheat::FindControl(std::string_view name) const {
  if (const Ref<Transform> control = GetTransform().FindDescendant(name)) return control;
  throw std::invalid_argument("The panel has no control " + std::string(name));
}

std::string UICheat::Typed(std::string_view input, std::string_view whenEmpty) const {
  const std::string& text = Find<TextInput>(input)->Text();
  return text.empty() ? std::string(whenEmpty) : text;
}

int UICheat::TypedNumber(std::string_view input) const { return TryParse<int>(Typed(input)).value_or(0); }

void UICheat::SetOptions(std::string_view dropdown, std::vector<std::string> options) {
  // Gives testers a way to choose nothing, which the typed Chosen turns into the value 0.
  options.emplace_back();
  Find<Dropdown>(dropdown)->SetOptions(std::move(options));
}

std::string UICheat::Chosen(std::string_view dropdown) const { return Find<Dropdown>(dropdown)->Caption(); }

void UICheat::OpenWindow(std::string key, Args args) {
  goAll->SetActive(false);
  ScreenNavigator::ContainerManager()->LoadModalAsync(std::move(key), std::move(args)).Forget();
}

std::vector<std::string> UICheat::NamesByValue(const EnumTable& table) {
  std::vector<EnumTable::Member> members = table.Members();
  // As unsigned, -1 becomes the largest 64-bit number and so sorts behind all positive values.
  // Members of equal value keep the table's order.
  std::ranges::stable_sort(members, {}, [](const auto& member) { return static_cast<uint64_t>(member.value); });
  std::vector<std::string> names;
  for (const auto& member : members) {
    if (Strings::ToLower(member.name) != "none") names.emplace_back(member.name);
  }
  return names;
}
