/*
 * Shows the account, tower and campaign passes in one popup. The chosen pass and group are its
 * whole state: a click on a tab changes them and calls SetupUI, which redraws the texts, tabs,
 * badges and total, and hands the rows to the content view. Badge rules for a pass and for a
 * single group ask the same controllers that the popup reads.
 */
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/milestone_pass_records.h"
#include "domain/records/tower_record.h"
#include "meta/game_data/game_data.h"
#include "meta/passes/milestone_pass_views.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

namespace {

// At level 18 the tower shows two groups, from 19 on three.
constexpr int kLastTowerLevelOfTwoGroups = 18;
// Indexed by group. The leading line break puts the range under the word for world.
constexpr const char* kCampaignGroups[] = {"\n1-5", "\n6-10", "\n11-15"};

/// How the popup shows each pass.
struct PassPage {
  const char* title;    // keys of texts
  const char* heading;  // of the milestones
  NotiType groupBadge;
  const char* report;
};
// Indexed by the value of BasePassType, so a new pass needs its entry at the same place. The tabs
// and the icons follow that order as well.
constexpr PassPage kPages[] = {
    {"common/account_pass_title", "common/level_account_title", NotiType::AccountPassRewards_Group,
     ButtonClick::account_pass},
    {"common/tower_pass", "common/tower_pass_title", NotiType::TowerPassRewards_Group, ButtonClick::tower_pass},
    {"common/campaign_pass_title", "event_game/world", NotiType::CampaignPassRewards_Group,
     ButtonClick::campaign_pass}};

}  // namespace

/// The passes that pay as the account, the tower and the campaign advance. Each has up to three groups of milestones.
class PopupAccountPass : public BasePopup {
 public:
  void Inject(Scope& scope) override {
    BasePopup::Inject(scope);
    root = scope.Resolve<GameData>();
  }

  void OnStart() override {
    passes->onPressed.Subscribe(this, &PopupAccountPass::ShowPass);
    groups->onPressed.Subscribe(this, &PopupAccountPass::OnClickTabHandler);
  }

  Task<> Initialize(Args args) override {
    // The content is set up for the stored pass and group before the base class goes on.
    SetupUI();
    return BasePopup::Initialize(args);
  }

 private:
  void ShowPass(int index) {
    const auto chosen = static_cast<BasePassType>(index);
    // A pass that is still locked puts the tabs back on the one shown before, and leaves both the
    // state and the analytics untouched. The campaign is let through without asking.
    if (chosen != BasePassType::Campaign && !root->GetBasePassController(chosen).IsUnlockFeatured(true)) {
      return passes->Select(static_cast<int>(_pass));
    }
    ZQAnalyticsService::button_click(ButtonClickCategory::growth_fund, kPages[index].report, 0);
    _pass = chosen;
    // The group goes back to 0 because the passes differ in how many they show: the third group of
    // the account would have no tab in the campaign.
    _group = 0;
    groups->Select(0);
    SetupUI();
  }

  void OnClickTabHandler(int tabIndex) {
    _group = tabIndex;
    SetupUI();
  }

  // Reads everything anew from the chosen pass and group, so it can be called after any change of
  // the two.
  void SetupUI() {
    const PassPage& page = kPages[static_cast<int>(_pass)];
    const BasePassController pass = root->GetBasePassController(_pass);
    title->SetText(LocalizeUtils::GetLocalize(page.title));
    heading->SetText(LocalizeUtils::GetLocalize(page.heading));
    for (int i = 0; i < std::ssize(goIcons); ++i) goIcons[i]->SetActive(i == static_cast<int>(_pass));
    for (int i = 0; i < std::ssize(groupNames); ++i) {
      // Names are set for hidden tabs too, so there may be no more labels than kCampaignGroups has
      // entries.
      groupNames[i]->SetText(NameOf(pass, i));
      // The badges sit on the tabs, so hiding one takes its tab away with it.
      ShowPart(groupBadges[i], i < CountGroups(pass));
      if (i >= CountGroups(pass)) continue;
      // The badge needs its group's number as well as its type, because CanClaimInGroup looks the
      // group up by badge.id.
      groupBadges[i]->SetData(i);
      groupBadges[i]->SetData(std::vector{page.groupBadge});
    }
    content->SetData(_pass, _group);

    // Shows the first entry of the group's total, which therefore must not be empty.
    const ItemPtr total = pass.GetGroupController(_group).Config.GetTotalReward().front();
    textTotalReward->SetText(ToText(total->Quantity));
    Utils::ShowSprite(iconReward, Utils::GetIcon(*total)).Forget();
  }

  /// How many are shown.
  static int CountGroups(const BasePassController& pass) {
    if (pass.basePassType == BasePassType::Campaign) return 1;
    return pass.basePassType == BasePassType::Tower && pass.Level() <= kLastTowerLevelOfTwoGroups ? 2 : 3;
  }

  // Builds the two lines of a tab: what is counted, then the range. Group 1 of the campaign reads
  // as the word for world above 6-10. The account puts raw levels into its text, while the tower
  // turns them into labels through the pass.
  static std::string NameOf(const BasePassController& pass, int group) {
    if (pass.basePassType == BasePassType::Campaign) {
      return LocalizeUtils::GetLocalizeEvent("world") + kCampaignGroups[group];
    }
    const AccountPassGroupConfigData& row = pass.GetGroupController(group).Config;
    if (pass.basePassType == BasePassType::Account) {
      return LocalizeUtils::GetLocalizeCommon("account_pass_level_tab_title", {row.FromLevel, row.ToLevel});
    }
    return Format("{0}\n<color=#FFFFFF>{1}-{2}</color>", LocalizeUtils::GetLocalizeCommon("tower_pass_title"),
                  pass.Label(row.FromLevel), pass.Label(row.ToLevel));
  }

  Ref<Tabs> passes;
  Ref<Tabs> groups;
  std::vector<Ref<Label>> groupNames;
  std::vector<Ref<UINoti>> groupBadges;  // on the tabs themselves
  std::vector<Ref<SceneObject>> goIcons;
  Ref<Label> title;
  Ref<Label> heading;
  Ref<UIBasePassContent> content;
  Ref<Label> textTotalReward;
  Ref<Image> iconReward;
  FIELDS(PopupAccountPass, passes, groups, groupNames, groupBadges, goIcons, title, heading, content, textTotalReward,
         iconReward)

  Ref<GameData> root;
  // Also the tab to go back to when a locked pass is pressed.
  BasePassType _pass = BasePassType::Account;
  int _group = 0;
};

REGISTER_COMPONENT(PopupAccountPass)

namespace {

auto CanClaim(BasePassType pass) {
  // The pass is captured by value because the rule outlives this call.
  return [pass](const UINoti& badge) { return badge.Service<GameData>()->GetBasePassController(pass).CanShowNoti(); };
}

auto CanClaimInGroup(BasePassType pass) {
  // One rule serves the badges of all groups; which group is meant comes from the badge that asks.
  return [pass](const UINoti& badge) {
    return badge.Service<GameData>()->GetBasePassController(pass).CanShowNotiGroup(badge.id);
  };
}

// The campaign's pass is reached through the account's.
const BadgeRules kBadges{
    {NotiType::AccountPassRewards, EFeature::Account_Pass, CanClaim(BasePassType::Account)},
    {NotiType::AccountPassRewards_Group, EFeature::Account_Pass, CanClaimInGroup(BasePassType::Account)},
    {NotiType::TowerPassRewards, EFeature::Tower, CanClaim(BasePassType::Tower)},
    {NotiType::TowerPassRewards_Group, EFeature::Tower, CanClaimInGroup(BasePassType::Tower)},
    {NotiType::CampaignPassRewards, EFeature::Account_Pass, CanClaim(BasePassType::Campaign)},
    {NotiType::CampaignPassRewards_Group, EFeature::Account_Pass, CanClaimInGroup(BasePassType::Campaign)},
};

}  // namespace

// Adds the popup to the gallery with a player who is some way into all three passes.
GALLERY(GrowthPass) {
  const auto climbing = [] {
    PlayerData& player = PlayerData::Manager();
    for (const EFeature feature : {EFeature::Account_Pass, EFeature::Event, EFeature::Tower}) {
      player.FeatureUnlockRoamingData->UnlockFeature(feature);
    }
    player.AccountRoamingData->level = 9;
    player.CampaignRoammingData->WorldUnlock = 1;
    player.CampaignRoammingData->roomId = 12;
    for (int world = 0; world < 4; ++world) player.TowerRoammingData->TowerData.PassWorld(world);
    auto& group = player.AccountPassRoamingData->GetOrCreateGroup(0);
    group.ActivePremium(0);
    // Claims the free and the first premium reward of every other level, so that taken and untaken
    // rewards stand side by side.
    for (const int level : {1, 3, 5}) {
      auto& claims = group.GetOrCreateLevel(level);
      claims.IsClaimedFree = claims.IsClaimedPremium_1 = true;
    }
    return Args();
  };
  AddOverMenu(gallery, "PopupAccountPass", "PopupAccountPass", climbing);
  // The popup opens on the account's pass, so the other two are reached by a tap on their tab.
  AddOverMenu(gallery, "TowerPass", "PopupAccountPass", climbing, "tap Passes/Tower \n wait 1");
  AddOverMenu(gallery, "CampaignPass", "PopupAccountPass", climbing, "tap Passes/Campaign \n wait 1");
}
