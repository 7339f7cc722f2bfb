/*
 * Finds its way through the menus by tapping what shows and looking at what has changed.
 * FollowDots is the heart of it: after each tap it lets the menus settle and starts over with the
 * most urgent thing, and where nothing is left it scrolls, turns the page or leaves. The counts in
 * `tried`, by kind of attempt and mostly by address, keep it from going round in circles. Chores
 * are planned errands instead: they go a given way, press given buttons, and judge by the
 * belongings whether it was worth it.
 */
#include "bots/menu_bot/menu_visitor.h"

#include <algorithm>
#include <regex>

#include "bots/menu_bot/angler.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "foundation/helpers/app_scope.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "platform/text/strings.h"
#include "platform/ui/button.h"
#include "platform/ui/inspect.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/tree.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_step.h"

namespace {

constexpr int kMostTaps = 1500;  // in one visit; a player would long have given up
constexpr int kMostVisits = 3;   // to what a red dot of the main menu leads to
constexpr double kPauseSeconds = 0.4;
constexpr double kPatienceSeconds = 20;  // for something that loads

/// What the player owns. It changes with everything that is claimed or bought.
std::string Belongings() {
  const PlayerData& player = PlayerData::Manager();
  // Only good for comparing: two equal texts mean that nothing was gained or spent in between.
  return ToJson(*player.CurrencyRoammingData).Dump() + ToJson(*player.InventoryRoammingData).Dump() +
         ToJson(*player.HeroRoammingData).Dump() + ToJson(*player.MasteryRoamingData).Dump() +
         ToJson(*player.RuneInventoryRoammingData).Dump();
}

/// Names one of several objects that share a path, such as the rows of a list.
std::string AddressOf(const SceneObject& object) {
  // Each parent is put in front, so the root comes first, as in "/Menu#0/List#2/Row#5". Leave
  // relies on this when it forgets all that starts with a window's address.
  std::string address;
  for (Ref<Transform> place = object.GetTransform(); place; place = place->Parent()) {
    address = fmt::format("/{}#{}{}", place->Owner().name, place->SiblingIndex(), address);
  }
  return address;
}

const HeroUserData& BestHero() {
  // At least one hero has to be unlocked, as the result is not checked. Of several with the same
  // level, the first counts.
  const std::vector<HeroUserData*> heroes = PlayerData::Manager().HeroRoammingData->GetListUnlockedHeroCount();
  return **std::ranges::max_element(heroes, {}, &HeroUserData::Level);
}

// A modal lies over the screens and so goes first. The result is empty while there are no layers
// or no windows, which callers have to expect.
Ref<StackedWindow> TopWindow() {
  const auto layers = WindowLayers::Current();
  if (!layers) return {};
  const auto modal = layers->Find<ModalContainer>()->Top();
  return modal ? modal : layers->Find<ScreenContainer>()->Top();
}

/// Where to tap it, after scrolling to it if need be.
std::optional<Vec2> Reach(SceneObject& object) {
  if (const auto point = Showing::TapPoint(object)) return point;
  // Only the nearest list that can scroll is tried. The object may still be covered after that,
  // and then there is no point to tap.
  for (Ref<Transform> place = object.GetTransform().Parent(); place; place = place->Parent()) {
    auto* scroll = UiTree::Find<ScrollView>(place->Owner());
    if (!scroll || !scroll->scrollable) continue;
    scroll->Reveal(RectTransform::Of(object));
    return Showing::TapPoint(object);
  }
  return std::nullopt;
}

/// "Fuse" is any object of that name, and "ScreenFuse/Fuse" one somewhere below a "ScreenFuse".
bool Matches(const SceneObject& object, const std::string& name) {
  // Without a slash, `find` gives npos, and npos + 1 wraps to 0, so the whole name is compared and
  // the loop below does not run.
  const size_t slash = name.find('/');
  if (object.name != name.substr(slash + 1)) return false;
  const SceneObject* place = &object;
  while (slash != std::string::npos && place && place->name != name.substr(0, slash)) place = UiTree::Parent(*place);
  // Null only if the climb went past the root without meeting the wanted ancestor.
  return place;
}

/// Its text without the time that it is locked for, which runs on: "Ready in 19m 58s".
std::string CaptionOf(const SceneObject& object) {
  // A minute later the caption is still the same, so it can be part of a key in `tried`.
  static const std::regex kTime("\\d+[a-z]");
  return std::regex_replace(Showing::TextOf(object), kTime, "");
}

/// Whether the button is grey, or says that it has nothing to give yet: "Free in 11h 59m", or "Open x10 2/10".
bool HasToWait(const SceneObject& object) {
  if (const Ref<BaseButton> button = object.GetComponent<BaseButton>(); button && !button->activeEffect) return true;
  static const std::regex kCountdown(" in \\d"), kPrice("(\\d+)/(\\d+)");
  // In "Open x10 2/10" the pattern finds 2 and 10, and 2 < 10 means waiting; "10/10" can be
  // pressed.
  const std::string text = Showing::TextOf(object);
  std::smatch price;
  return std::regex_search(text, kCountdown) ||
         (std::regex_search(text, price, kPrice) && std::stoi(price[1]) < std::stoi(price[2]));
}

// A tap or a dot often meets a label or picture inside a button, so the search climbs from the
// object itself to the first control around it.
Selectable* ControlAround(SceneObject& object) {
  for (SceneObject* place = &object; place; place = UiTree::Parent(*place)) {
    if (auto* control = UiTree::Find<Selectable>(*place)) return control;
  }
  return nullptr;
}

}  // namespace

ASSET_CHECK(MenuHabits) { Assets::Load<MenuHabits>(MenuHabits::kKey); }

// At first only what is for sale is passed over; ClaimGifts adds to that for a while.
MenuVisitor::MenuVisitor(Playtest& playtest)
    : playtest(playtest), habits(Assets::Load<MenuHabits>(MenuHabits::kKey)), passedOver(habits->for_sale) {}

bool MenuVisitor::IsInRun() {
  return CurrentBattle::Manager() || !Showing::Find("UIBattle").empty() || !Showing::Find("ScreenArenaBattle").empty();
}

bool MenuVisitor::IsAtMenu() const {
  const Ref<StackedWindow> top = TopWindow();
  // The offer to resume a run lies in a layer above the windows.
  return top && top->Owner().name == "MainMenu" && Showing::Find("PopupActivityYesNo").empty();
}

void MenuVisitor::Settle() {
  // The pause comes first, so that a transition set off by the last tap has begun before the next
  // line looks for it. A wait that runs out is no failure here; the visit just goes on.
  playtest.Wait(kPauseSeconds);
  playtest.RunUntil([] { return WindowLayers::Current() && !WindowLayers::Current()->IsInTransition(); },
                    kPatienceSeconds);
  // An ad is watched to its end.
  playtest.RunUntil([] { return Showing::Find("AdCard").empty() || !Showing::Find("AdCard/Claim").empty(); },
                    kPatienceSeconds);
  playtest.RunUntil([] { return Showing::Find("ScreenMiniLoading").empty(); }, kPatienceSeconds);
  if (Angler::IsCasting()) Angler::FinishCast(playtest);
  CountTime();
}

// The time since the last look goes to the window that was on top then, not to the one on top now.
// The look has to be repeated after each tap for this to be right, which is why Settle ends with
// it.
void MenuVisitor::CountTime() {
  const double now = Clock::RealTime();
  secondsIn[lastWindow] += now - lastLook;
  lastLook = now;
  const Ref<StackedWindow> window = TopWindow();
  lastWindow = window ? window->Owner().name : "loading";
}

std::map<std::string, double> MenuVisitor::ClaimGifts() {
  // Closes the account of the time before, so that the cleared table holds this visit alone.
  CountTime();
  secondsIn.clear();
  // For this visit the wishes are passed over as well, both as buttons to claim with and as kinds
  // of dots. Afterwards the list is back to what is for sale.
  passedOver.insert(passedOver.end(), habits->wishes.begin(), habits->wishes.end());
  FollowDots();
  passedOver = habits->for_sale;
  return secondsIn;
}

void MenuVisitor::FollowDots() {
  // Counts from an earlier visit would make new gifts look as if they had been tried.
  tried.clear();
  int quiet = 0;  // looks in a row that found nothing to do
  for (int taps = 0; taps < kMostTaps; ++taps) {
    Settle();
    if (IsInRun()) return;
    // The first that acts ends the row, so the order is one of urgency: lessons and questions may
    // cover everything else, and a dot, which leads away to another page, comes last.
    if (TapTutorial() || Answer(habits->answers) || PressClaim() || PressMaterial() || PressMarked() || FollowDot()) {
      quiet = 0;
      continue;
    }
    // Announcements and lessons take a moment to come up.
    if (++quiet < (IsAtMenu() ? 6 : 2)) continue;
    // Comes on the sixth empty look at the main menu, or the second elsewhere. With the pause of
    // 0.4 seconds in each, that is after at least 2.4 or 0.8 seconds.
    if (Answer(habits->dismissals)) continue;
    if (IsAtMenu()) return GoBackToBestHero();
    // What comes into view next gets its own moment of patience.
    quiet = 0;
    if (!ScrollOn() && !TurnPage()) Leave();
  }
  throw PlaytestFailure(fmt::format("the menus still ask for more after {} taps", kMostTaps));
}

bool MenuVisitor::TapTutorial() {
  const auto service = Global<AppScope>().scope->Resolve<IFeatureTutorialService>();
  const auto step = service->GetCurrentTut();
  if (!step || !step->ShowsTheWay()) return false;
  // The same target gets four tries: the counts 0 to 3 pass the test below, and 4 is more than
  // kMostVisits. A try counts even if the target turns out to be out of reach.
  SceneObject& target = step->TargetObject()->Owner();
  // The last lesson only points at the next battle.
  if (step->Category() == ETutorialCategory::Battle || tried[Try::Lesson][AddressOf(target)]++ > kMostVisits)
    return false;
  const auto point = Reach(target);
  if (!point) return false;
  Log::Info("Menus: is taught to tap {} ({})", target.name, EnumName(step->Category()));
  playtest.TapAt(*point);
  return true;
}

// Taps one button at most, the first in the order of the names that is free to be tapped. The
// caller has to let the menu settle before it asks again.
bool MenuVisitor::Answer(const std::vector<std::string>& buttons) {
  for (const std::string& name : buttons) {
    for (const auto& button : Showing::Find(name)) {
      const auto point = Showing::TapPoint(*button);
      if (!point) continue;
      Log::Info("Menus: answers with {}", name);
      playtest.TapAt(*point);
      return true;
    }
  }
  return false;
}

// Sorted by the order of the names, which makes the first name the preferred one. A button in the
// result may still be covered or scrolled away, so callers look for a point to tap themselves.
MenuVisitor::Objects MenuVisitor::ButtonsNamed(const std::vector<std::string>& names) const {
  const auto buttons = Scenes::FindComponents<Button>();
  Objects found;
  for (const std::string& name : names) {
    for (const Ref<Button>& button : buttons) {
      if (Matches(button->Owner(), name) && button->IsInteractable()) found.emplace_back(button->Owner());
    }
  }
  return found;
}

// Tells whether the tap changed anything: the belongings, the window on top, the run, or the
// button itself. False also means that it could not be reached.
bool MenuVisitor::Press(SceneObject& object) {
  const auto point = Reach(object);
  if (!point) return false;
  const std::string before = Belongings(), name = object.Path(), text = Showing::TextOf(object);
  const Ref<StackedWindow> window = TopWindow();
  // The tap may destroy the object. This reference then turns empty, which counts as an effect,
  // and the plain one must not be used any more.
  const Ref<SceneObject> pressed(&object);
  playtest.TapAt(*point);
  Settle();
  const bool hasEffect = IsInRun() || Belongings() != before || TopWindow() != window || !pressed ||
                         !pressed->IsActive() || Showing::TextOf(*pressed) != text;
  Log::Info("Menus: presses {} \"{}\"{}", name, text, hasEffect ? "" : " to no effect");
  return hasEffect;
}

bool MenuVisitor::PressMaterial() {
  if (Showing::Find("ButtonFuse").empty()) return false;
  for (const Ref<UIBaseItem>& item : Scenes::FindComponents<UIBaseItem>()) {
    // What does not fit the chosen piece is dark.
    if (!item->Data() || item->IsBlack() || !Matches(item->Owner(), "UIInventoryItem/Item")) continue;
    // Each place is tried once, and only a piece within reach uses up its try. ScrollOn clears
    // these counts, since other pieces then stand in the same places.
    if (!Reach(item->Owner()) || tried[Try::Material][AddressOf(item->Owner())]++ > 0) continue;
    Press(item->Owner());
    return true;
  }
  return false;
}

bool MenuVisitor::PressMarked() {
  const Ref<StackedWindow> window = TopWindow();
  if (!window) return false;
  for (const std::string& mark : habits->marks) {
    Ref<SceneObject> next;
    // Looks for the control pressed least so far: of the counts 2, 0 and 1 it takes the second,
    // and one that stands at 3 is out.
    int fewest = kMostVisits;
    for (const auto& sign : Showing::Find(mark)) {
      // The button may lie beside its sign, and over what that belongs to.
      const SceneObject* marked = UiTree::Parent(*sign);
      // Asks what a tap there would really hit, so a control under something else is not chosen.
      SceneObject* hit = marked ? PointerRouter::HitTest(UiInspect::ScreenCenter(*marked)) : nullptr;
      const Selectable* control = hit ? ControlAround(*hit) : nullptr;
      if (!control || !control->GetTransform().IsChildOf(window->GetTransform())) continue;
      // Dots that know their kind are followed by it.
      const Ref<UINoti> dot = sign->GetComponentInParent<UINoti>();
      if (!control->IsInteractable() || (dot && dot->goNoti == sign)) continue;
      const int count = tried[Try::Press][AddressOf(control->Owner())];
      if (count >= fewest || !Reach(control->Owner())) continue;
      fewest = count;
      next = control->Owner();
    }
    // Rows of a list may change places, so all in a window count together as well.
    constexpr int kMostInWindow = 60;
    if (!next || tried[Try::Mark][AddressOf(window->Owner())]++ >= kMostInWindow) continue;
    // Counted before the press, as the object may be gone after it.
    ++tried[Try::Press][AddressOf(*next)];
    Press(*next);
    return true;
  }
  return false;
}

bool MenuVisitor::PressClaim() {
  if (IsAtMenu()) return false;  // whose entries have red dots
  const std::string owned = Belongings();
  for (const Ref<SceneObject>& button : ButtonsNamed(habits->claims)) {
    if (std::ranges::count(passedOver, button->name) > 0) continue;
    // A press without effect counts as two failures and one that changes something as one. So a
    // button is given up after one dead press, or after two that bring no belongings.
    constexpr int kMostClaims = 30, kMostFailures = 2;
    const std::string address = AddressOf(*button);
    // Another page of the same window may offer other things with the same buttons.
    int& failures = tried[Try::UselessClaim][address + CaptionOf(*button)];
    // What it gives may take a while to come, such as after an ad.
    if (ownedAtClaim[address] != owned) failures = 0;
    int& presses = tried[Try::Press][address];
    if (presses >= kMostClaims || failures >= kMostFailures || HasToWait(*button) || !Reach(*button)) continue;
    ++presses;
    // Kept for the next look at this button: if the belongings differ by then, the last press did
    // pay after all.
    ownedAtClaim[address] = owned;
    // A button that only opens a window, such as one that asks for more keys, is soon left alone.
    failures += Press(*button) ? 1 : kMostFailures;
    return true;
  }
  return false;
}

// Gives the names of the kinds for which the dot is lit now, less those that the caller does not
// care about. An empty result means that there is no reason to follow it.
std::vector<std::string> MenuVisitor::KindsLit(UINoti& dot, const std::vector<std::string>& ignored) const {
  std::vector<std::string> kinds;
  if (!dot.goNoti || !dot.IsLit()) return kinds;
  for (const NotiType type : dot.notiTypes) {
    const std::string kind(EnumName(type));
    if (std::ranges::count(ignored, kind) == 0 && dot.CanShowBadge(type)) kinds.push_back(kind);
  }
  return kinds;
}

bool MenuVisitor::ScrollOn() {
  const Ref<StackedWindow> window = TopWindow();
  if (!window) return false;
  const auto isLit = [&](const Ref<UINoti>& dot) {
    return dot->GetTransform().IsChildOf(window->GetTransform()) && !KindsLit(*dot, passedOver).empty();
  };
  // What can be fused, and with what, may lie far down.
  const bool isFusing = window->Owner().name.starts_with("ScreenFuse");
  // Scrolling is worth it only if a lit dot lies somewhere in this window; fusing is the
  // exception.
  if (!isFusing && std::ranges::none_of(Scenes::FindComponents<UINoti>(), isLit)) return false;
  for (const Ref<ScrollView>& list : window->GetComponentsInChildren<ScrollView>()) {
    const int axis = list->vertical ? 1 : 0;
    Vec2 offset = list->Offset();
    // Within a pixel of its end a list counts as done, or rounding could keep it scrolling for
    // ever. The next list gets its turn then.
    if (offset[axis] >= list->MaxOffset()[axis] - 1) continue;
    constexpr float kPart = 0.7f;  // of what shows
    // A view 1000 high moves on by 700, so that 300 of what was seen stays and nothing is skipped.
    offset[axis] += kPart * RectTransform::Of(list->Owner()).Size()[axis];
    list->SetOffset(offset);
    tried[Try::Material].clear();
    return true;
  }
  return false;
}

bool MenuVisitor::TurnPage() {
  for (const Ref<SceneObject>& arrow : ButtonsNamed(habits->arrows)) {
    // An arrow is pressed three times at most, with the counts 0, 1 and 2, and being out of reach
    // does not count.
    if (!Reach(*arrow) || tried[Try::Press][AddressOf(*arrow)]++ >= kMostVisits) continue;
    Press(*arrow);
    // The next page shows other things on the same buttons.
    tried[Try::UselessClaim].clear();
    return true;
  }
  return false;
}

bool MenuVisitor::FollowDot() {
  for (const Ref<UINoti>& dot : Scenes::FindComponents<UINoti>()) {
    const auto kinds = KindsLit(*dot, passedOver);
    if (kinds.empty()) continue;
    const Ref<UIHero> hero = dot->GetComponentInParent<UIHero>();
    // Shards and scales are for one hero, but every new one is welcome.
    const bool canUnlock = std::ranges::count(kinds, EnumName(NotiType::HeroCanUnlockForHero)) > 0;
    if (hero && hero->HeroId() != BestHero().ID && !canUnlock) continue;
    Selectable* control = ControlAround(dot->Owner());
    if (!control || !control->IsInteractable()) continue;
    // The kinds are part of the key, so a dot that lights up again for another reason has its
    // visits anew.
    int& visits = tried[Try::Dot][AddressOf(dot->Owner()) + Strings::Join(kinds, ", ")];
    if (visits >= (IsAtMenu() ? kMostVisits : 1)) continue;
    const auto point = Reach(control->Owner());
    if (!point) continue;
    // Raised only now that the tap is certain; a dot out of reach keeps its visits.
    ++visits;
    Log::Info("Menus: follows the dot of {} ({})", control->Owner().name, Strings::Join(kinds, ", "));
    playtest.TapAt(*point);
    return true;
  }
  return false;
}

void MenuVisitor::Leave() {
  const Ref<StackedWindow> window = TopWindow();
  if (!window) return playtest.Wait(1);
  // Taken while the window still exists, for use after it may have closed.
  const std::string address = AddressOf(window->Owner()), name = window->Owner().name;
  const auto hasGone = [&] { return TopWindow() != window; };
  // The back key is tried first, and the buttons that lead out only if the window stays.
  playtest.Back();
  if (!playtest.RunUntil(hasGone, 2)) {
    for (const Ref<SceneObject>& button : ButtonsNamed(habits->ways_out)) {
      if (const auto point = Showing::TapPoint(*button)) playtest.TapAt(*point);
      if (playtest.RunUntil(hasGone, 1)) break;
    }
  }
  // Kept by name and not by address, so that the clearing below does not touch it. Otherwise the
  // failures in a row could never add up; the seventh one throws.
  int& failures = tried[Try::Leave][name];  // in a row
  failures = hasGone() ? 0 : failures + 1;
  if (failures > kMostVisits * 2) throw PlaytestFailure(name + " cannot be left");
  // A later visit to this window starts afresh. The dots of other windows keep their counts, which
  // limits how often they lead back here.
  for (auto& [attempt, counts] : tried) {
    std::erase_if(counts, [&](const auto& entry) { return entry.first.starts_with(address); });
  }
}

// Also returns when a run is on, so whoever needs the menu has to check for that.
void MenuVisitor::GoHome() {
  for (int steps = 0; steps < 30; ++steps) {
    Settle();
    if (IsInRun() || IsAtMenu()) return;
    if (!TapTutorial() && !AnswerAny()) Leave();
  }
  throw PlaytestFailure("there is no way back to the main menu");
}

// On a name that is not there or out of reach it stops where it is, without going back. The last
// Settle lets the caller look at the page it led to.
bool MenuVisitor::Go(const std::vector<std::string>& way) {
  for (const std::string& name : way) {
    Settle();
    const auto buttons = Showing::Find(name);
    const auto point = buttons.empty() ? std::nullopt : Reach(*buttons.front());
    if (!point) return false;
    playtest.TapAt(*point);
  }
  Settle();
  return true;
}

bool MenuVisitor::PressFirst(const std::vector<std::string>& names) {
  for (const Ref<SceneObject>& button : ButtonsNamed(names)) {
    // The list was made before the first press, which may have destroyed later buttons, hence the
    // test.
    if (button && Press(*button)) return true;
  }
  return false;
}

// Repeats the press as long as the same page is on top and the belongings change. The result tells
// Spend whether the chore is worth another round; the start of a run counts as success too.
bool MenuVisitor::DoChore(const MenuChore& chore) {
  GoHome();
  if (!Go(chore.way)) return false;
  const Ref<StackedWindow> page = TopWindow();
  bool hasEffect = false;
  for (int time = 0; time < chore.times && page && page == TopWindow(); ++time) {
    const std::string before = Belongings();
    PressFirst(chore.press);
    if (IsInRun()) return true;
    if (!chore.confirm.empty() && !Showing::Find(chore.confirm).empty()) {
      playtest.Tap(chore.confirm);
      Settle();
    }
    if (IsInRun()) return true;
    // Nothing was bought or gained, so another press would do no better.
    if (Belongings() == before) break;
    hasEffect = true;
    // Closes what the press has opened, such as a reward, until the page itself is on top again.
    // At the main menu it stops, as the page is gone.
    while (page && TopWindow() != page && !IsAtMenu()) {
      if (!AnswerAny()) Leave();
      Settle();
    }
  }
  return hasEffect;
}

bool MenuVisitor::ChooseHero(int hero) {
  GoHome();
  if (!Go({"UpgradeTab", "HeroTab", "LevelTab"})) return false;
  const auto tapCard = [&] {
    for (const Ref<UIHero>& card : Scenes::FindComponents<UIHero>()) {
      const auto point = card->HeroId() == hero ? Reach(card->Owner()) : std::nullopt;
      if (!point) continue;
      playtest.TapAt(*point);
      Settle();
      return true;
    }
    return false;
  };
  // The list has cards only for the heroes in view.
  for (const float end : {0, 1}) {
    // Together with the call after the loop this makes three looks: at the list as it is, and at
    // each of its two ends.
    if (tapCard()) return true;
    for (const Ref<UIListHero>& list : Scenes::FindComponents<UIListHero>()) {
      list->scrollRect->SetNormalizedOffset(Vec2(end));
      Settle();
    }
  }
  return tapCard();
}

void MenuVisitor::RaiseOtherHeroes() {
  // Their promotions strengthen every hero, and cost far less at low levels.
  constexpr int kLevelsBehind = 10;
  HeroRoammingData& heroes = *PlayerData::Manager().HeroRoammingData;
  // With the best hero at level 50, the others are raised to 40 at most.
  const int best = BestHero().ID, goal = BestHero().Level - kLevelsBehind;
  // The medals for the best hero's next promotion are not for others.
  const std::vector<HeroUpgradeCost>& costs = ConfigUtils::GetDatabase<HeroUpgradeConfig>()->cost;
  // The entry at a hero's level is the cost of his next step. The limit keeps the start within the
  // table when the best hero has reached its end.
  const auto from = costs.begin() + std::min<int64_t>(BestHero().Level, std::ssize(costs));
  const auto promotion = std::ranges::find_if(from, costs.end(), [](const auto& cost) { return cost.medal > 0; });
  const int kept = promotion != costs.end() ? promotion->medal : 0;
  // If the next promotion of the best hero takes 30 medals and this step takes 10, there have to
  // be 40. A step without medals always passes, as its other costs are left to the button. Callers
  // test the level against the goal first, which keeps the index within the table.
  const auto isAffordable = [&](const HeroUserData& hero) {
    const int medals = costs.at(hero.Level).medal;
    return medals == 0 ||
           PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::HeroMedal) >= medals + kept;
  };
  for (const HeroUserData* hero : heroes.GetListUnlockedHeroCount()) {
    const bool canGrow = hero->Level < goal && isAffordable(*hero);
    // A new hero is visited even if he can't grow.
    if (hero->ID == best || (!canGrow && !hero->IsNew) || !ChooseHero(hero->ID)) continue;
    // All the work is in the condition. The record changes with each upgrade, so if the level has
    // not risen above the counted one, the press did nothing and the loop ends.
    for (int level = hero->Level;
         level < goal && isAffordable(*hero) && PressFirst({"ButtonUpgrade"}) && hero->Level > level; ++level) {
    }
  }
  GoBackToBestHero();
}

void MenuVisitor::GoBackToBestHero() {
  // The hero is only changed if another one is selected, which spares the way to the list.
  if (PlayerData::Manager().HeroRoammingData->HeroSelected != BestHero().ID) ChooseHero(BestHero().ID);
  GoHome();
}

void MenuVisitor::Glance() {
  for (const MenuChore& chore : habits->glances) DoChore(chore);
  GoHome();
}

void MenuVisitor::Spend() {
  constexpr int kMostRounds = 20;
  // Pointers, so that turning and thinning out this list leaves the habits as they are. There has
  // to be at least one chore, since the remainder below divides by their number.
  std::vector<const MenuChore*> chores;
  for (const MenuChore& chore : habits->spending) chores.push_back(&chore);
  // Each time something else comes first, so that nothing is left behind.
  std::rotate(chores.begin(), chores.begin() + static_cast<int64_t>(nextChore++ % chores.size()), chores.end());
  // What was too dear in one round still is in the next.
  for (int round = 0; round < kMostRounds && !chores.empty(); ++round) {
    // Whatever fails once is out for the rest of this call, and the others go round again.
    std::erase_if(chores, [&](const MenuChore* chore) { return !DoChore(*chore); });
  }
  RaiseOtherHeroes();
  // Ends when as many treats in a row have failed as there are; a success starts the count again.
  // The next call goes on with the treat after the last one.
  for (size_t failures = 0; failures < habits->treats.size();) {
    failures = DoChore(habits->treats[nextTreat++ % habits->treats.size()]) ? 0 : failures + 1;
  }
  GoHome();
}

// Leaves out only the ignored kinds, not those passed over in a visit, so a dot for something on
// sale is listed too.
std::vector<std::string> MenuVisitor::LitDots() const {
  std::vector<std::string> lit;
  for (const Ref<UINoti>& dot : Scenes::FindComponents<UINoti>()) {
    for (const std::string& kind : KindsLit(*dot, habits->ignored)) lit.push_back(dot->Owner().name + ": " + kind);
  }
  return lit;
}
