/*
 * Shows the season's pass: a track of levels with rewards, a tab of quests, a way to buy
 * experience for gems, and a screen that sells the two premium tracks. The screens read level,
 * purchases and claims from the saved record and the level table from the pass controller, then
 * redraw from these on each Refresh. A claim goes from a row through its callback to the track,
 * which claims everything due and refreshes. Level numbers are used as indices into the table,
 * whose row 0 is level 0.
 */
#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/localize_utils.h"
#include "config/shop/iap_product_ids.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/passes/buy_battle_pass_item.h"
#include "meta/passes/pass_reward_slot.h"
#include "meta/passes/pass_screen.h"
#include "meta/passes/pass_showcase.h"
#include "meta/passes/season_pass.h"
#include "meta/passes/season_quests.h"
#include "platform/core/bus.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/time_remain.h"

namespace {

// With 30 experience missing the level costs 60 gems.
constexpr int kGemsPerExperience = 2;
constexpr int kRowsBefore = 2;

BattlePassRoammingData& Record() { return *PlayerData::Manager().BattlePassRoammingData; }

// Counts within the current level: the screen holds it against what that level alone takes.
int64_t Experience() {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::BattlePassExp);
}

void ReportClick(const char* name) { ZQAnalyticsService::button_click(ButtonClickCategory::torrent_pass, name, 0); }

/// The line through the levels has a piece for each, with the level in its middle. The first half of what a level takes
/// fills the piece of the one before.
float GetFillAmount(const std::vector<BattlePassLevelConfig>& levels, int level) {
  // Take level 5 as current with 100 to gather. At 20 experience its piece stands at 0.7 and that
  // of level 6 at 0. At 80 the piece of level 5 is full, and level 6 has (80 - 50) / 50 * 0.5 =
  // 0.3. At 100 the line reaches 0.5, the middle of level 6.
  const int current = Record().Level;
  if (level < current) return 1;
  // No way leads on from the last level, so its line stops in the middle.
  if (level == current && level == levels.back().level) return 0.5f;
  const auto experience = static_cast<float>(Experience());
  if (level == current) return std::clamp(experience / static_cast<float>(levels.at(level).exp) + 0.5f, 0.0f, 1.0f);
  if (level != current + 1) return 0;
  const auto half = static_cast<float>(levels.at(current).exp / 2);
  return std::clamp((experience - half) / half * 0.5f, 0.0f, 1.0f);
}

}  // namespace

/// A level of the season's pass. The last one only has the bonus.
class UIBattlePassItem : public ListCell {
 public:
  // Binds the row to a level and works out both slots from the record. If level 10 is reached,
  // premium is bought and just the free reward is taken, the free slot is claimed and the premium
  // one can be claimed. The bonus row asks the pass whether it is due and hides its premium slot.
  void SetData(BattlePassController& pass, int number, std::function<void()> action) {
    onClaim = std::move(action);
    const auto& levels = pass.GetBattlePassConfig();
    const BattlePassLevelConfig& row = levels.at(number);
    const ItemList rewards = Utils::ConvertBaseItem(row.rewards);
    const bool isBonus = number == levels.back().level;
    const bool isReached = isBonus ? pass.CanClaimBonus() : number <= Record().Level;
    // A row belongs to one of the two premium tracks, and that track's purchase decides whether
    // its lane is open.
    const bool isOpen = Record().IsActivePremium(row.isPremiumSuper);
    // The bonus is never shown as taken: its state comes from CanClaimBonus alone.
    const bool isFreeTaken = !isBonus && !Record().CanClaimFree(number);
    const bool isPremiumTaken = !Record().GetPremiumClaimed(number).CanClaim();
    isSuper = row.isPremiumSuper;
    Show(free, freeName, freeState, rewards.front(), {isFreeTaken, isReached && !isFreeTaken, false, isReached});
    ShowPart(premium, !isBonus);
    ShowPart(premiumName, !isBonus);
    if (!isBonus) {
      Show(premium, premiumName, premiumState, rewards.at(1),
           {isPremiumTaken, isReached && isOpen && !isPremiumTaken, !isOpen, isReached});
    }
    battlePassSuper->SetActive(isSuper);
    textLevel->SetText(ToText(number));
    active->SetActive(number == Record().Level);
    done->SetActive(number <= Record().Level);
    ShowPassLine(*prgression, GetFillAmount(levels, number), false, isBonus);  // it comes from level 0
  }

  // The handlers are set once, while SetData may bind the row many times. They read the states at
  // the time of the click, so they act on the level shown then.
  void OnStart() override {
    free->OnClick = [this](const Ref<UIBaseItem>&) { HandleOnClick(freeState); };
    premium->OnClick = [this](const Ref<UIBaseItem>&) { HandleOnClick(premiumState); };
  }

 private:
  static void Show(const Ref<UIBaseItem>& slot, const Ref<Label>& name, PassRewardState& state, const ItemPtr& reward,
                   PassRewardState now) {
    // Kept for HandleOnClick, so a click is judged by what the slot shows.
    state = now;
    name->SetText(Utils::GetTitle(*reward));
    // A click on a due reward has to claim it, so the slot tells about the reward only when there
    // is nothing to claim.
    ShowPassReward(*slot, reward, state, !state.canClaim);
  }

  void HandleOnClick(const PassRewardState& state) {
    const auto tell = [](std::string text) { PopupUtility::ShowToastMessage(std::move(text)).Forget(); };
    // The lock is checked first: in a lane that is not bought, the player hears how to open it
    // even if the level is not reached either.
    if (state.isLocked) {
      return tell(LocalizeUtils::GetLocalizeShop(isSuper ? "unlock_buy_super_battle_pass_premium"
                                                         : "unlock_buy_battle_pass_premium"));
    }
    if (state.isClaimed) return tell(LocalizeUtils::GetLocalizeCommon("reward_claimed"));
    if (!state.canClaim) return tell(LocalizeUtils::GetLocalizeCommon("claim_next_level"));
    // A copy, because the action binds the row anew.
    std::function{onClaim}();
  }

  Ref<UIBaseItem> free;
  Ref<UIBaseItem> premium;
  Ref<Label> freeName;
  Ref<Label> premiumName;
  Ref<Label> textLevel;
  Ref<ProgressBar> prgression;
  Ref<SceneObject> active;
  Ref<SceneObject> done;
  Ref<SceneObject> battlePassSuper;
  FIELDS(UIBattlePassItem, free, premium, freeName, premiumName, textLevel, prgression, active, done, battlePassSuper)

  std::function<void()> onClaim;
  PassRewardState freeState;
  PassRewardState premiumState;
  bool isSuper = false;
};

/// The track of the season's pass. A click on anything that is due claims all that is.
class UIBattlePass : public BaseEnhancedScroller {
 public:
  void Inject(Scope& scope) override { gameData = scope.Resolve<GameData>(); }

  void OnStart() override {
    buttonPremium->AddListener(this, &UIBattlePass::HandleOnClickButtonPremium);
    buttonClaim->AddListener(this, &UIBattlePass::OnClaim);
  }

  // Draws the whole track from the record, and is called again after a claim. It also scrolls, so
  // the list jumps to the first level that still matters.
  void Refresh() {
    timeRemain->SetTimeEndIn(Pass().TimeRemain(), true, UITimeRemain::FormatType::AutoFullLong);
    showcase->SetData(GetReward());
    buttonClaim->SetActiveButton(Pass().ShowNotiCanClaimReward());
    // Stays until both premium tracks are bought.
    ShowPart(buttonPremium, !Record().IsPremium || !Record().IsPremiumPlus);
    RefreshEnhancedScroller(FindIndexPosition());
  }

  // Row 0 of the table is level 0 and gets no cell. A table of 31 rows gives 30 cells, with index
  // 0 for level 1.
  int CountData() const override { return static_cast<int>(Pass().GetBattlePassConfig().size()) - 1; }
  void SetDataItem(Ref<ListCell> item, int dataIndex) override {
    item.As<UIBattlePassItem>()->SetData(Pass(), dataIndex + 1, [this] { OnClaim(); });
  }

 private:
  BattlePassController& Pass() const { return *gameData->BattlePass; }
  /// What the pass is advertised with.
  ItemPtr GetReward() const { return Pass().GetBattlePassConfig().at(1).rewards.at(1).GetBaseItem(); }

  // Finds the first level that is not reached or has something to claim, and starts two rows
  // before it. If level 11 is the first, its index is 10 and the list opens at 8. The start is
  // held at 0 near the top, and is also 0 when no such level is found.
  int FindIndexPosition() const {
    for (int index = 0; index < CountData(); ++index) {
      const int level = index + 1;
      if (level > Record().Level || Record().CanClaimFree(level) || Record().CanClaimPremium(level, Pass().Season())) {
        return std::max(index - kRowsBefore, 0);
      }
    }
    return 0;
  }

  // The refresh binds the rows anew while a row's click is still running, which is why the row
  // calls a copy of its action.
  void OnClaim() {
    Pass().ClaimAll(Pass().Season());
    Refresh();
  }

  void HandleOnClickButtonPremium() {
    ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenBuyBattlePass", {GetReward()}).Forget();
    ReportClick(ButtonClick::unlock);
  }

  Ref<UIPassShowcase> showcase;
  Ref<UITimeRemain> timeRemain;
  Ref<BaseButton> buttonPremium;
  Ref<BaseButton> buttonClaim;
  FIELDS(UIBattlePass, showcase, timeRemain, buttonPremium, buttonClaim)

  Ref<GameData> gameData;
};

/// The season's pass: its track, and its quests.
class ScreenBattlePass : public PassScreen {
 public:
  // Connects the tabs, the button and the messages once. The messages may come while the screen is
  // closed, so the redraw asks first whether it is open.
  void OnStart() override {
    PassScreen::OnStart();
    tabs->onPressed.Subscribe(this, [this](int tab) {
      ReportClick(tab == 0 ? ButtonClick::reward : ButtonClick::quest);
      _indexTab = tab;
      Refresh();
    });
    buttonExp->AddListener(this, &ScreenBattlePass::HandleOnClickBuyExp);
    const auto refreshIfOpen = [this] {
      if (IsActiveAndEnabled()) Refresh();
    };
    Bus::Subscribe<ChangeCurrency>(this, refreshIfOpen);
    Bus::Subscribe<AfterBuyIAPComplete>(this, refreshIfOpen);  // The screen that sells it closes before it is paid.
    Bus::Subscribe<NewDay>(this, refreshIfOpen);
  }

  Task<> Initialize(Args args) override {
    // The pass is brought up to date before the base class goes on, so the screen does not start
    // from a season that has ended.
    root->BattlePass->CheckAndRefreshBattlePass();
    return PassScreen::Initialize(args);
  }

  void EnterByPopupAction() override {
    PassScreen::EnterByPopupAction();
    Refresh();
  }

 private:
  // What the current level still needs: 100 to gather with 70 in hand gives 30. Both the price on
  // the button and the purchase are taken from it.
  int Missing() const {
    return root->BattlePass->GetBattlePassConfig().at(Record().Level).exp - static_cast<int>(Experience());
  }

  int64_t SecondsLeft() const override { return root->BattlePass->TimeRemain(); }

  void Refresh() override {
    // Once the season is over nothing more is drawn.
    if (IsOver()) return;
    const int level = Record().Level;
    const bool isMax = BattlePassController::IsMaxLevelBattlePass();
    progression->SetProgress(Experience(), root->BattlePass->GetBattlePassConfig().at(level).exp);
    // The number is that of the level being worked towards, one above the level reached.
    textLevel->SetText(isMax ? LocalizeUtils::GetLocalizeCommon("max") : ToText(level + 1));
    // The bonus is not for sale.
    ShowPart(buttonExp, level + 1 < ConfigConstants::LevelMaxBattlePass);
    buttonExp->SetText(LocalizeUtils::GetLocalizeCommon("level", {level + 1}));
    textGem->SetText(ToText(kGemsPerExperience * Missing()));
    ShowPart(BattlePass, _indexTab == 0);
    ShowPart(QuestBattlePass, _indexTab == 1);
    // Only the visible tab is refreshed. The other catches up when its tab is pressed, since that
    // calls Refresh too.
    _indexTab == 0 ? BattlePass->Refresh() : QuestBattlePass->Refresh();
  }

  void HandleOnClickBuyExp() {
    // Amount and price are fixed together when the button is pressed, so the player pays what the
    // popup has shown even if experience comes in meanwhile.
    const ItemPtr experience = MakeItem(ItemType::BattlePassExp, Missing());
    const ItemPtr gems = MakeItem(ItemType::Gem, int64_t{kGemsPerExperience} * Missing());
    PopupUtility::ShowPopupNotEnoughCurrency(experience, gems, [self = Ref(this), experience, gems] {
      if (!self || !self->IsActiveAndEnabled()) return;  // The season is over.
      // The gems go first, and if they cannot be spent no experience is added.
      if (!Utils::SpentRewards(gems, ZQAnalyticsServiceSource::battle_pass_buy_exp)) return;
      Utils::AddRewards(experience, ZQAnalyticsServiceSource::battle_pass_buy_exp);
    });
  }

  Ref<Tabs> tabs;
  Ref<UIBattlePass> BattlePass;
  Ref<UIQuestBattlePass> QuestBattlePass;
  Ref<Label> textLevel;
  Ref<ProgressBar> progression;
  Ref<BaseButton> buttonExp;
  Ref<Label> textGem;
  FIELDS(ScreenBattlePass, tabs, BattlePass, QuestBattlePass, textLevel, progression, buttonExp, textGem)

  int _indexTab = 0;
};

/// Sells the two premium tracks of the season's pass. Its argument is the reward that it is advertised with.
class ScreenBuyBattlePass : public PassScreen {
 public:
  Task<> Initialize(Args args) override {
    // The screen has to be opened with an item as its first argument, as the track's premium
    // button does.
    showcase->SetData(args.Get<ItemPtr>(0));
    return PassScreen::Initialize(args);
  }

 private:
  int64_t SecondsLeft() const override { return root->BattlePass->TimeRemain(); }

  void Refresh() override {
    timeRemain->SetTimeEndIn(SecondsLeft(), true, UITimeRemain::FormatType::AutoFullLong);
    ItemList premium;
    ItemList super;
    for (const BattlePassLevelConfig& row : root->BattlePass->GetBattlePassConfig()) {
      // Sorts the premium reward of each level into the track that opens it. Rows with a single
      // reward, like the bonus, have none and are passed over.
      if (row.rewards.size() > 1) (row.isPremiumSuper ? super : premium).push_back(row.rewards[1].GetBaseItem());
    }
    std::erase_if(premium, [](const ItemPtr& item) { return item->Quantity == 0; });
    // Brings the last reward to the front, so A, B, C, D becomes D, B, C, A. The check comes after
    // the erasing, because an empty list has no front or back to swap.
    if (!premium.empty()) std::swap(premium.front(), premium.back());
    // The dearer track also lists the premium pass itself among what it gives.
    super.push_back(MakeItem(ItemType::BattlePassPremium, 1));
    // The last argument tells whether the track is still to be bought.
    normal->SetData(IAPProductIds::BattlePassPremium, Utils::CombineBaseItem(premium), !Record().IsPremium);
    supper->SetData(IAPProductIds::BattlePassPremiumPlus, Utils::CombineBaseItem(super), !Record().IsPremiumPlus);
  }

  Ref<UIPassShowcase> showcase;
  Ref<UITimeRemain> timeRemain;
  Ref<UIBuyBattlePassItem> normal;
  Ref<UIBuyBattlePassItem> supper;
  FIELDS(ScreenBuyBattlePass, showcase, timeRemain, normal, supper)
};

REGISTER_COMPONENT(UIBattlePassItem)
REGISTER_COMPONENT(UIBattlePass)
REGISTER_COMPONENT(ScreenBattlePass)
REGISTER_COMPONENT(ScreenBuyBattlePass)

GALLERY(SeasonPass) {
  const auto midway = [] {
    PlayerData& player = PlayerData::Manager();
    // A start of 0 makes the journey pass count as not begun.
    player.GamePassRoamingData->timeStartBattlePassNormal = 0;
    player.AccountRoamingData->level = 9;
    player.FeatureUnlockRoamingData->UnlockFeature(EFeature::Battle_Pass);
    // The pass is refreshed before the record is filled in, so the values below are the ones that
    // the screen shows.
    GameData::Instance()->BattlePass->CheckAndRefreshBattlePass();
    Record().Level = 12;
    Record().IsPremium = true;
    player.CurrencyRoammingData->SetCurrency(ItemType::BattlePassExp, 70);
    // Levels 11 and 12 stay unclaimed, so the track has something due and opens two rows before
    // level 11.
    for (int level = 1; level <= 10; ++level) {
      Record().GetFreeClaimed(level).Claim();
      Record().GetPremiumClaimed(level).Claim();
    }
    return Args();
  };
  AddOverMenu(gallery, "ScreenBattlePass", "ScreenBattlePass", midway);
  AddOverMenu(gallery, "SeasonPassQuests", "ScreenBattlePass", midway, "tap Rail/Quests \n wait 1");
  // The shop takes its reward from the track, so it is reached through the track's own button.
  AddOverMenu(gallery, "ScreenBuyBattlePass", "ScreenBattlePass", midway,
              "tap Unlock \n wait-for ScreenBuyBattlePass \n wait 1");
}
