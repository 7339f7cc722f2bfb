/*
 * Fills the popups for packs, quests, the fish guide and the rod, and sets up sample states of the
 * event for the menu gallery. The popups hold no progress of their own: they read the controller,
 * its config and the player's record when they are filled. The guide also writes back, as it keeps
 * the chosen water in the controller and claims the reward there. The gallery's in-season entries
 * share one setup step, which must run before anything is added on top.
 */
#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_types.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/season_event_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/fishing/event_summer_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/live_events/event_popups.h"
#include "platform/core/scope.h"
#include "platform/draw/sprite.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/widgets/show.h"

/// The packs of the fishing event.
class PopupEventSummerBundle : public PopupOf<EventSummerController, EventBundlePopup> {
  const std::vector<EventBundleConfig>& Bundles() const override {
    return ConfigUtils::GetDatabase<ShopScriptableObject>()->eventSummer;
  }
};

/// Its quests.
class PopupEventSummerQuest : public PopupOf<EventSummerController, EventQuestPopup> {
 public:
  PopupEventSummerQuest() : PopupOf(QuestCategoryType::EventSummer, ZQAnalyticsServiceSource::event_summer_quest) {}
};

/// The fish of one rarity that live in a water. Those that were never caught are dark shapes.
class UISummerAtlasItem : public Component {
 public:
  void SetData(const EventSummerController& controller, int mapId, RarityFishType rarity) {
    const std::vector<FishType> fishes = controller.Config->GetMapConfigById(mapId).GetRarityFishConfig(rarity).fishes;
    const std::vector<FishType>& known = controller.UserData().fishesUnlocked;
    // The lists icons and iconBlacks run in parallel, so both need the same length. With 5 slots
    // and 3 fishes, slots 0 to 2 are filled, while 3 and 4 are hidden and skipped before fishes
    // would be read past its end.
    for (int i = 0; i < std::ssize(icons); ++i) {
      const Ref<Transform> slot = icons[i]->GetTransform().Parent();
      slot->Owner().SetActive(i < std::ssize(fishes));
      if (i >= std::ssize(fishes)) continue;
      const ItemPtr fish = MakeItem(ItemType::Fish, 1, static_cast<int>(fishes[i]));
      Utils::ShowSprite(icons[i], Utils::GetIcon(*fish)).Forget();
      Utils::ShowSprite(iconBlacks[i], Utils::GetIcon(*fish)).Forget();
      slot->SetLocalScale(Vec3(ScaleOf(fishes[i])));
      ShowPart(iconBlacks[i], std::ranges::count(known, fishes[i]) == 0);
    }
  }

 private:
  // The lists are asked from the largest size down, so a fish that is in two of them gets the
  // larger scale. One that is in none keeps 1.
  float ScaleOf(FishType fish) const {
    if (std::ranges::count(sizeFishes50, fish) > 0) return 1.5f;
    if (std::ranges::count(sizeFishes20, fish) > 0) return 1.2f;
    return std::ranges::count(sizeFishes10, fish) > 0 ? 1.1f : 1;
  }

  std::vector<Ref<Image>> icons;
  std::vector<Ref<Image>> iconBlacks;
  std::vector<FishType> sizeFishes50;  // those that are drawn half as large again
  std::vector<FishType> sizeFishes20;
  std::vector<FishType> sizeFishes10;
  FIELDS(UISummerAtlasItem, icons, iconBlacks, sizeFishes50, sizeFishes20, sizeFishes10)
};

/// The guide to the fish of each water. A complete one has a reward.
class PopupEventSummerAtlas : public PopupOf<EventSummerController> {
 public:
  void OnStart() override {
    PopupOf::OnStart();
    buttonClaim->AddListener(this, [this] {
      _controller->ClaimAtlas(_controller->AtlasMapId);
      Refresh();
    });
    buttonTabs->onSelected.Subscribe(this, [this](int map) {
      // Held by the controller, so the guide opens at the same water the next time.
      _controller->AtlasMapId = map;
      Refresh();
    });
  }

  Task<> Initialize(Args args) override {
    // Set without a notice, or the handler from OnStart would refresh the guide before the base
    // class has initialized it. Each water needs a toggle, since the index is looked up with at.
    buttonTabs->Toggles().at(_controller->AtlasMapId)->SetOnWithoutNotify(true);
    return PopupOf::Initialize(args);
  }

 private:
  void Refresh() override {
    const int map = _controller->AtlasMapId;
    // The position in the list is the rarity, so items must follow the order of RarityFishType.
    for (int i = 0; i < std::ssize(items); ++i) items[i]->SetData(*_controller, map, static_cast<RarityFishType>(i));
    const bool isComplete = _controller->IsUnlockAllFish(map);
    // Two answers steer the rest. Incomplete and unclaimed: the button is there but inactive, and
    // the lock shows. Complete and unclaimed: the button works and the claim mark is on. Once
    // claimed: the button is gone and the reward is dimmed.
    const bool isOpen = _controller->UserData().claimedAtlasMap.GetItem(map).CanClaim();
    // A copy, so that the slot does not work on the config's own reward item.
    rewardItem->SetData(_controller->Config->GetMapConfigById(map).reward.Clone()).Forget();
    rewardItem->SetActiveClaimAndBlack(!isOpen);
    goCanClaim->SetActive(isComplete && isOpen);
    buttonClaim->SetActiveButton(isComplete && isOpen);
    ShowPart(buttonClaim, isOpen);
    goLock->SetActive(!isComplete);
  }

  Ref<Tabs> buttonTabs;  // one for each water
  Ref<BaseButton> buttonClaim;
  std::vector<Ref<UISummerAtlasItem>> items;  // by rarity
  Ref<UIBaseItem> rewardItem;
  Ref<SceneObject> goCanClaim;
  Ref<SceneObject> goLock;
  FIELDS(PopupEventSummerAtlas, buttonTabs, buttonClaim, items, rewardItem, goCanClaim, goLock)
};

/// The player's rod, and the weight that earns the next one.
class PopupEventSummerRod : public PopupOf<EventSummerController> {
 public:
  Task<> Initialize(Args args) override {
    const RodConfig& rod = _controller->GetRodConfig();
    // The number of the rarity picks both the title and the icon, so goTitles and listIcons must
    // be in the order of RarityRodType, and listIcons needs an entry for each value.
    const int rarity = static_cast<int>(rod.rarityRod);
    const bool isBest = rod.rarityRod == RarityRodType::Legendary;
    for (int i = 0; i < std::ssize(goTitles); ++i) goTitles[i]->SetActive(i == rarity);
    icon->sprite = listIcons.at(rarity);
    textDesc->SetText(LocalizeUtils::GetLocalizeEvent("auto_catch_duration", {rod.autoCatchDuration}) + "\n" +
                      LocalizeUtils::GetLocalizeEvent("catch_bar_size", {rod.catchBarSize}));
    // The best rod has no next one: this notice replaces the goal and its weight.
    goMaxTier->SetActive(isBest);
    ShowPart(textNextRod, !isBest);
    ShowPart(textWeight, !isBest);
    textWeight->SetText(
        Format("{0:F1}kg/{1}kg", EventSummerController::ShownCatch(rod.weightFinish), rod.weightFinish));
    return PopupOf::Initialize(args);
  }

 private:
  Ref<Image> icon;
  std::vector<Ref<SceneObject>> goTitles;
  Ref<Label> textDesc;
  Ref<Label> textNextRod;
  Ref<Label> textWeight;
  Ref<SceneObject> goMaxTier;
  std::vector<Sprite> listIcons;
  FIELDS(PopupEventSummerRod, icon, goTitles, textDesc, textNextRod, textWeight, goMaxTier, listIcons)
};

REGISTER_COMPONENT(PopupEventSummerBundle)
REGISTER_COMPONENT(PopupEventSummerQuest)
REGISTER_COMPONENT(UISummerAtlasItem)
REGISTER_COMPONENT(PopupEventSummerAtlas)
REGISTER_COMPONENT(PopupEventSummerRod)

GALLERY(EventSummer) {
  const auto inSeason = [] {
    PlayerData& player = PlayerData::Manager();
    player.FeatureUnlockRoamingData->UnlockFeature(EFeature::EventSummer);
    // Runs before the record is filled, so that the sample values come last and stand.
    GameData::Instance()->Initialize(true);
    EventSummerRoammingData& record = *player.EventSummerRoammingData;
    record.totalWeightFish = 64.2f;
    record.fishesUnlocked = {FishType::PinkShrimp, FishType::PinkSalamander, FishType::Snail, FishType::KoiFish};
    for (const auto& [type, count] : {std::pair(ItemType::Hook, 24), std::pair(ItemType::ExchangeFishShop, 640),
                                      std::pair(ItemType::BrokenHook, 7), std::pair(ItemType::ExcahngeGoldShop, 3)}) {
      player.CurrencyRoammingData->SetCurrency(type, count);
    }
    return Args();
  };
  for (const char* key : {"ScreenEventSummer", "PopupEventSummerAtlas", "PopupEventSummerBundle",
                          "PopupEventSummerExchangeShop", "PopupEventSummerQuest", "PopupEventSummerRod"}) {
    AddOverMenu(gallery, key, key, inSeason);
  }
  AddOverMenu(gallery, "PopupEventSummerRod_best", "PopupEventSummerRod", [=] {
    inSeason();
    PlayerData::Manager().EventSummerRoammingData->rarityRod = RarityRodType::Legendary;
    return Args();
  });
  for (const int water : {1, 2, 3}) {
    AddOverMenu(gallery, Format("ScreenEventSummer_{0}", water), "ScreenEventSummer", [=] {
      inSeason();
      const Ref<EventSummerController> event = Global<AppScope>().scope->Resolve<EventSummerController>();
      // Adds to the 64.2 that inSeason has set, so the sum is above the requirement: 100 would
      // give 164.2. The indices 1 to 3 need at least four waters in the config.
      event->AddWeight(static_cast<float>(event->Config->maps[water].weightRequirement));
      return Args();
    });
  }
  AddOverMenu(gallery, "PopupEventSummerExchangeShop_Pearls", "PopupEventSummerExchangeShop", inSeason, "tap Gold");
  AddOverMenu(gallery, "UIReelItIn", "ScreenEventSummer", inSeason, "tap PlayReelItIn \n wait 0.4");
  // The last wait outlasts the pause of 1 that the screen leaves between the stop and the catch
  // stage.
  AddOverMenu(gallery, "UICatchFish", "ScreenEventSummer", inSeason,
              "tap PlayReelItIn \n wait 0.4 \n tap StopReelItIn \n wait 1.5");
  for (const int fishes : {2, 4}) {
    AddOverMenu(gallery, Format("PopupEventSummerRewardItem_{0}", fishes), "PopupEventSummerRewardItem", [=] {
      ItemList items{MakeItem(ItemType::Coin, 840), MakeItem(ItemType::ExchangeFishShop, 54)};
      std::vector<FishData> caught;
      for (int i = 0; i < fishes; ++i) {
        // The same item goes into both lists. For i from 0 to 3 the fish are 2, 8, 14 and 20, at
        // 0.7, 5.7, 10.7 and 15.7 kilograms.
        items.push_back(MakeItem(ItemType::Fish, 1, 6 * i + 2));
        caught.push_back({items.back(), 0.7f + 5 * static_cast<float>(i)});
      }
      return Args{items, caught};
    });
  }
}
