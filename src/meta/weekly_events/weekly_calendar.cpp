// Which weekly dungeon opens on which day.

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/modes/weekly_event_table.h"
#include "domain/messages/app_messages.h"
#include "meta/dungeons/dungeon_pool.h"
#include "meta/events_hub/event_tab.h"
#include "meta/weekly_events/weekly_event_view.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/text/strings.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "server/title/server_manager.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_menu.h"

namespace {

// Serves both the card's label and the toast for a closed event, so the two name the same days in
// the same order.
std::string DaysOf(const WeeklyEvent& event) {
  std::vector<std::string> days;
  for (const DayOfWeek day : event.GetListDayOfWeek()) days.push_back(LocalizeUtils::GetDayOfWeek(day));
  return fmt::format("{}", fmt::join(days, ", "));
}

/// One sign for several kinds of equipment, or else that of the kind.
Task<Sprite> SignOf(const ItemList& equipment) {
  // The calls to front() and back() below need at least one item, so an empty list gets an empty
  // sprite at once.
  if (equipment.empty()) return Completed(Sprite());
  // Just the two ends of the list are compared, which relies on pieces of one type standing
  // together: A, A, B has different ends and gets the combined icon, while A, A gets the icon of
  // A.
  const EquipmentType first = Utils::GetEquipmentConfig(equipment.front()->DbKey)->equipmentType;
  const EquipmentType last = Utils::GetEquipmentConfig(equipment.back()->DbKey)->equipmentType;
  return first == last ? Utils::GetIconEquipmentType(first) : Utils::GetSpriteAtlasInventory("icon_tonghop");
}

/// A weekly dungeon, with its days and what it holds at its hardest.
class UIWeeklyCalendar : public Component {
 public:
  using Choice = std::function<void(const WeeklyEvent&)>;

  // Must run before the card can be tapped, since the click handler calls _onClick without testing
  // it. The event is kept whole so that it can be passed to that callback.
  void SetData(WeeklyEvent event, bool isActive, Choice onClick) {
    _data = std::move(event);
    _onClick = std::move(onClick);
    textName->SetText(LocalizeUtils::GetLocalizeEvent(weekly_event_name + std::to_string(_data.EventId)));
    textDay->SetText(DaysOf(_data));
    black->SetActive(!isActive);
    ShowWeeklyEventArt(picture, _data.EventId);

    const auto* config = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetWeeklyEvent(_data.EventId);
    const bool isHeroDungeon = config->dungeonType == DungeonType::Hero;
    ItemList listed;
    ItemList equipment;
    for (const ItemPtr& item : DungeonPool(config->worldId, WorldDifficultyType::Nightmare)) {
      // A hero dungeon drops its hero shards from the list and keeps everything else, equipment
      // included. In the other kind the equipment is set apart, to be shown by the icon alone, and
      // the rest is listed.
      if (isHeroDungeon && item->ItemType == ItemType::HeroShard) continue;
      (!isHeroDungeon && item->ItemType == ItemType::Equipment ? equipment : listed).push_back(item);
    }
    ShowPossibleRewards(*itemPossibleReward, listed);
    // The config's bonusId is read as an element for hero dungeons alone; otherwise the icon is
    // derived from the equipment collected above.
    Utils::ShowSprite(iconBonus, isHeroDungeon ? Utils::GetSpriteAtlasHeroElement(HeroElementalType{config->bonusId})
                                               : SignOf(equipment))
        .Forget();
  }

  void OnStart() override {
    // Subscribed once, but _data is read at the moment of the tap, so a card that has been
    // refilled reports its latest event.
    buttonClick->onClick.Subscribe(this, [this] { _onClick(_data); });
  }

 private:
  static constexpr const char* weekly_event_name = "weekly_event_name_";

  Ref<Button> buttonClick;
  Ref<Label> textName;
  Ref<Label> textDay;
  Ref<Image> iconBonus;
  Ref<SceneObject> black;
  Ref<UIListBaseItem> itemPossibleReward;
  Ref<Transform> picture;
  FIELDS(UIWeeklyCalendar, buttonClick, textName, textDay, iconBonus, black, itemPossibleReward, picture)

  WeeklyEvent _data;
  Choice _onClick;
};

class ScreenWeeklyCalendar : public BaseMenu {
 public:
  void OnEnable() override {
    BaseMenu::OnEnable();
    // The schedule has turned by the next frame.
    const auto refreshSoon = [this] { CallAfter(0, DisableToken(), [this] { Refresh().Forget(); }); };
    // Each enabling subscribes anew and the disable token ends it, so reopening the screen does
    // not pile up handlers and a hidden screen does not reload.
    Bus::Subscribe<NewDay>(this, refreshSoon).Until(DisableToken());
  }

  Task<> Initialize(Args args) override {
    // Not awaited, so the window can open while the schedule is still on its way.
    Refresh().Forget();
    return BaseMenu::Initialize(args);
  }

 private:
  Task<> Refresh() {
    for (const auto& cards : {EquipmentCalendars, HeroCalendars}) ShowFirstParts(cards, 0);  // until they are known
    // The two kinds load one after the other. If the first brings nothing, Fill just returns and
    // the second is still tried.
    co_await Fill(EquipmentCalendars, DungeonType::Equipment);
    co_await Fill(HeroCalendars, DungeonType::Hero);
  }

  // The cards are taken by value because a coroutine outlives the call that started it. The copied
  // references still point to the same cards.
  static Task<> Fill(std::vector<Ref<UIWeeklyCalendar>> cards, DungeonType type) {
    const auto events = co_await ServerManager::Instance()->WeeklyEvent.GetWeeklyEvents(type);
    // Without an answer the cards stay hidden, as Refresh left them.
    if (!events) co_return;
    ShowFirstParts(cards, static_cast<int>(events->size()));
    // Bounded by both lists: five cards and three events fill three cards, while two cards and
    // three events fill two and leave the last event out.
    for (size_t i = 0; i < std::min(cards.size(), events->size()); ++i) {
      cards[i]->SetData(events->at(i), events->at(i).IsActivated, HandleOnClick);
    }
  }

  static void HandleOnClick(const WeeklyEvent& event) {
    // A tap on an event that is open now does nothing; the toast is for telling when a closed one
    // opens.
    if (event.IsActivated) return;
    PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("open_on_format", {DaysOf(event)})).Forget();
  }

  std::vector<Ref<UIWeeklyCalendar>> EquipmentCalendars;
  std::vector<Ref<UIWeeklyCalendar>> HeroCalendars;
  FIELDS(ScreenWeeklyCalendar, EquipmentCalendars, HeroCalendars)
};

REGISTER_COMPONENT(UIWeeklyCalendar)
REGISTER_COMPONENT(ScreenWeeklyCalendar)

}  // namespace
