/*
 * Holds the popups that open over the dice board, the one that announces a season, and their
 * gallery entries. The bundle, exchange, quest and chest popups are opened with the board paused,
 * and each sends the resume message when it is disabled. The chest popup draws its rows from the
 * controller's spans, hands a claim to the controller and then redraws itself. The gallery entries
 * prepare a player record so that the popups have something to show.
 */
#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/shop/shop_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "meta/dice/event_dice_controller.h"
#include "meta/dice/open_event_dice.h"
#include "meta/game_data/game_data.h"
#include "meta/live_events/event_popups.h"
#include "meta/quests/quest_runtime.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/rect_transform.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/widgets/time_remain.h"

namespace {

constexpr float kBeforeJump = 0.2f;

/// The hero on the board may go on.
void ResumeBoard() { Bus::Publish(PauseAniamtionEventDice{}); }

}  // namespace

/// The packs of the dice event.
class PopupEventDiceBundle : public PopupOf<EventDiceController, EventBundlePopup> {
 public:
  // Sent from OnDisable rather than from a button, so the board goes on however the popup is
  // closed.
  void OnDisable() override { ResumeBoard(); }

 private:
  const std::vector<EventBundleConfig>& Bundles() const override {
    return ConfigUtils::GetDatabase<ShopScriptableObject>()->eventDice;
  }
};

/// Its exchange.
class PopupEventDiceExchangeShop : public PopupOf<EventDiceController, EventExchangePopup> {
 public:
  PopupEventDiceExchangeShop() : PopupOf(ItemType::Redletter) {}
  void OnDisable() override { ResumeBoard(); }

 private:
  SeasonEvent& Event() const override { return *_controller; }
};

/// Its quests.
class PopupEventDiceQuest : public PopupOf<EventDiceController, EventQuestPopup> {
 public:
  PopupEventDiceQuest() : PopupOf(QuestCategoryType::EventDice, ZQAnalyticsServiceSource::event_dice_quest) {}
  void OnDisable() override { ResumeBoard(); }
};

/// A chest that points open, held up above the others.
class UIEventDiceChestBaseItem : public ListCell {
 public:
  // The id is a chest level, used directly as an index into ChestConfigAll. For the endless chest,
  // PointsFor counts the points beyond the last regular one, so the same text and bar serve both
  // kinds.
  virtual void SetData(EventDiceController& controller, int id, std::function<void(int)> onClaim) {
    const BaseBattlePassLevelConfig& chest = controller.ChestConfigAll[id];
    const int64_t points = controller.PointsFor(id);
    _id = id;
    _onClaim = std::move(onClaim);
    // Points beyond the goal are not shown: 64 of 100 reads "64 / 100", and 130 of 100 reads
    // "100/100".
    textProcess->SetText(points < chest.exp ? Format("{0} / {1}", points, chest.exp)
                                            : Format("{0}/{1}", chest.exp, chest.exp));
    // The cap keeps 130 of 100 at a full bar instead of 1.3. The division needs an exp above 0, so
    // the start entry must not be passed here.
    progress->SetValue(std::min(1.0f, static_cast<float>(points) / static_cast<float>(chest.exp)));
    listItem->SetData(Utils::ConvertBaseItem(chest.rewards));
  }

 protected:
  int _id = 0;
  std::function<void(int)> _onClaim;

 private:
  Ref<Label> textProcess;
  Ref<ProgressBar> progress;
  Ref<UIListBaseItem> listItem;
  FIELDS(UIEventDiceChestBaseItem, textProcess, progress, listItem)
};

/// A chest in the list.
class UIEventDiceChestItem : public UIEventDiceChestBaseItem {
 public:
  void OnStart() override {
    // Reads _onClaim and _id at the click, so one listener stays right when the row is given
    // another chest.
    buttonClaim->AddListener(this, [this] { _onClaim(_id); });
  }

  void SetData(EventDiceController& controller, int id, std::function<void(int)> onClaim) override {
    UIEventDiceChestBaseItem::SetData(controller, id, std::move(onClaim));
    const BaseBattlePassLevelConfig& chest = controller.ChestConfigAll[id];
    const bool isLoop = controller.IsChestLoop(id);
    const bool isReached = controller.PointsFor(id) >= chest.exp;
    // ClaimChest does not mark the endless chest as claimed, so its button comes back whenever
    // enough points have gathered.
    const bool isClaimed = controller.IsClaimedChest(id);
    textTitle->SetText(isLoop ? LocalizeUtils::GetLocalizeEvent("event_dice_chest_title_circle")
                              : LocalizeUtils::GetLocalizeEvent("reach_point", {chest.exp}));
    goDeactive->SetActive(!isReached);
    ShowPart(buttonClaim, isReached && !isClaimed);
    goClaimed->SetActive(isClaimed);
    goCircle->SetActive(isLoop);
    noti->SetActive(isReached && !isClaimed);
  }

 private:
  Ref<SceneObject> goDeactive;
  Ref<Label> textTitle;
  Ref<BaseButton> buttonClaim;
  Ref<SceneObject> goClaimed;
  Ref<SceneObject> goCircle;
  Ref<SceneObject> noti;
  FIELDS(UIEventDiceChestItem, goDeactive, textTitle, buttonClaim, goClaimed, goCircle, noti)
};

/// The chests that the event's points open.
class PopupEventDiceChest : public PopupOf<EventDiceController> {
 public:
  Task<> Initialize(Args args) override {
    // Started before the base initialises. The task waits at its delay first, which leaves time
    // for the list to be filled.
    JumpToNextChest().Forget();
    return PopupOf::Initialize(args);
  }

  void OnDisable() override { ResumeBoard(); }

 private:
  void Refresh() override {
    std::vector<int> levels;
    for (const auto& chest : _controller->ChestConfigs) levels.push_back(chest.level);
    // The rows are asked for by level, starting with the first real chest, since ChestConfigs
    // leaves out the start entry.
    scrollRect->Show<UIEventDiceChestItem>(levels, [this](UIEventDiceChestItem& row, int level) {
      row.SetData(*_controller, level, [this](int claimed) { OnClaim(claimed); });
    });
    const int special = SpecialChest();
    // A special chest that has been reached stays on display until it is claimed. Level 0 means
    // that there is none.
    const bool isShown = special > 0 && !_controller->IsClaimedChest(special);
    ShowPart(specialItem, isShown);
    // No claim callback is given, because the base item has no button that would call it. Claiming
    // is done in the list.
    if (isShown) specialItem->SetData(*_controller, special, {});
    // The list takes the margins of one of two template rectangles, which makes room for the
    // special item or gives the space back.
    RectTransform::Of(scrollRect->Owner())
        .SetMargin((isShown ? SizeActiveSpecialReward : SizeDeactiveSpecialReward)->Margin());
  }

  /// The next chest that pays the exchange's currency, or else the highest of them; 0 when none does.
  int SpecialChest() const {
    const auto chests = _controller->ChestConfigs;
    const int64_t points = _controller->UserData().chestPoint;
    int best = 0;
    for (const BaseBattlePassLevelConfig& chest : chests) {
      if (!chest.HasRedletterItem()) continue;
      // If chests of 30 and 60 points pay the currency and the player has 40, the first is
      // remembered and the second returned. With 70 points the loop goes on, and the second is the
      // answer if no later chest pays it. This relies on the chests being in ascending order.
      if (_controller->IsChestLoop(chest.level) || chest.exp > points) return chest.level;
      best = chest.level;
    }
    return best;
  }

  void OnClaim(int level) {
    if (!_controller->CanClaimChest(level)) return;
    _controller->ClaimChest(level);
    // ClaimChest also raises OnRefresh, which the dice screen listens to. This popup does not, so
    // it redraws itself.
    Refresh();
  }

  /// To the highest chest that can be claimed, or that was reached.
  Task<> JumpToNextChest() {
    co_await Delay(kBeforeJump, RentalToken());
    int reached = 0;
    int due = 0;
    for (const BaseBattlePassLevelConfig& chest : _controller->ChestConfigs) {
      // The endless chest is left out of the search, so the list does not jump to its end each
      // time a round is due.
      if (_controller->IsChestLoop(chest.level)) continue;
      if (_controller->UserData().chestPoint >= chest.exp) reached = chest.level;
      // Later chests overwrite earlier ones, so the highest one that can be claimed remains.
      if (_controller->CanClaimChest(chest.level)) due = chest.level;
    }
    // Level 1 is row 0 of the list, so level 5 jumps to row 4. With nothing reached, 0 - 1 is
    // raised to 0. A chest that can be claimed goes before one merely reached.
    scrollRect->scrollRect->JumpToDataIndex(std::max(0, (due > 0 ? due : reached) - 1));
  }

  Ref<PageList> scrollRect;
  Ref<UIEventDiceChestBaseItem> specialItem;
  Ref<RectTransform> SizeActiveSpecialReward;
  Ref<RectTransform> SizeDeactiveSpecialReward;
  FIELDS(PopupEventDiceChest, scrollRect, specialItem, SizeActiveSpecialReward, SizeDeactiveSpecialReward)
};

/// Tells that a season has begun.
class PopupOpenEventDice : public PopupOf<EventDiceController> {
 public:
  Task<> Initialize(Args args) override {
    // Without an argument heroId stays -1, which shows the figure.
    const OpenEventDiceData data = args.GetOr<OpenEventDiceData>(0, {});
    TimeRemain->SetTimeRemain(SecondsLeft(), UITimeRemain::FormatType::AutoFullLong);
    ItemList rewards;
    for (const ExchangeItemConfig& offer : _controller->Config->GetExchangeItemConfigs(_controller->ConfigId())) {
      // Takes the first reward of each of the first four offers. A shorter exchange gives fewer
      // prizes, and each offer needs at least one reward.
      if (rewards.size() < kPrizes) rewards.push_back(offer.rewards.front().GetBaseItem()->Clone());
    }
    prizes->SetData(rewards);
    ShowPart(_heroSkeleton, data.heroId != -1);
    _figure->SetActive(data.heroId == -1);
    if (data.heroId != -1) _heroSkeleton->SetData(data.heroId).Forget();
    return PopupOf::Initialize(args);
  }

 private:
  static constexpr size_t kPrizes = 4;

  Ref<UITimeRemain> TimeRemain;
  Ref<UIListBaseItem> prizes;  // of the season's exchange
  Ref<UIListSkeletonHero> _heroSkeleton;
  Ref<SceneObject> _figure;  // in the place of a hero
  FIELDS(PopupOpenEventDice, TimeRemain, prizes, _heroSkeleton, _figure)
};

REGISTER_COMPONENT(PopupEventDiceBundle)
REGISTER_COMPONENT(PopupEventDiceExchangeShop)
REGISTER_COMPONENT(PopupEventDiceQuest)
REGISTER_COMPONENT(UIEventDiceChestBaseItem)
REGISTER_COMPONENT(UIEventDiceChestItem)
REGISTER_COMPONENT(PopupEventDiceChest)
REGISTER_COMPONENT(PopupOpenEventDice)

GALLERY(EventDice) {
  // Writes into the shared player record: 64 points, box 7, chest 1 claimed, 24 dice and 640 of
  // the exchange's currency. The feature is unlocked before the game data is initialised.
  const auto inSeason = [] {
    PlayerData& player = PlayerData::Manager();
    player.FeatureUnlockRoamingData->UnlockFeature(EFeature::EventDice);
    GameData::Instance()->Initialize(true);
    EventDiceRoammingData& record = *player.EventDiceRoammingData;
    record.chestPoint = 64;
    record.currentBox = 7;
    record.GetChestPointUserData(1).Claim();
    player.CurrencyRoammingData->SetCurrency(ItemType::EventDiceCurrency1, 24);
    player.CurrencyRoammingData->SetCurrency(ItemType::Redletter, 640);
    return Args();
  };
  for (const char* key : {"ScreenEventDice", "PopupEventDiceChest", "PopupEventDiceExchangeShop",
                          "PopupEventDiceBundle", "PopupEventDiceQuest"}) {
    AddOverMenu(gallery, key, key, inSeason);
  }
  // Captures inSeason by value, because the callback may run after this function has returned.
  AddOverMenu(gallery, "PopupOpenEventDice", "PopupOpenEventDice", [=] {
    inSeason();
    return Args{OpenEventDiceData{9}};
  });
}
