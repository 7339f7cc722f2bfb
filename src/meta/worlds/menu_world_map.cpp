/*
 * Shows the selected world on the main menu with its progress and chest, and moves the selection
 * with two arrows. OnRefresh reads the selection from the campaign record and draws either a
 * playable world or the coming-soon view, then decides which arrows appear. An arrow changes the
 * record through Step, which calls OnRefresh again. The chest looks at claims in all playable
 * worlds, so it can lead to a world other than the one shown.
 */
#include "meta/worlds/menu_world_map.h"

#include "config/campaign/campaign_table.h"
#include "config/core/game_config_value.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "meta/worlds/world_rules.h"
#include "platform/animation/figure_graphic.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIWorldMapChests)
REGISTER_COMPONENT(UIMenuWorldMap)

namespace {

void OpenSelection(Args args) {
  ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, ButtonClick::mode, 0);
  ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenSelectMap", std::move(args)).Forget();
}

// With 5 playable worlds, 7 becomes 4 and -1 becomes 0. Taking the maximum last also gives 0 when
// no world is playable, where std::clamp would get an upper bound below the lower one.
int ClampToPlayable(int world) { return std::max(0, std::min(world, Worlds::Playable() - 1)); }

}  // namespace

void UIWorldMapChests::OnCreate() { m_Chests->AddListener(this, &UIWorldMapChests::OnClickChest); }

void UIWorldMapChests::SetData(int world, float progress) {
  m_Progress->SetValue(progress);
  // Refresh reads `shownWorld`, so it must be set before the call.
  shownWorld = world;
  Refresh();
}

void UIWorldMapChests::Refresh() {
  CampaignRoammingData& campaign = Worlds::Progress();
  bool everyWorldClaimed = false;
  const bool canClaim = campaign.CanClaimAnyRewawrd(Worlds::Playable(), worldCanClaim, everyWorldClaimed);
  // A goal to claim in another world wins over the empty look, and a world beyond WorldUnlock is
  // not shown as emptied.
  const bool isEmptied = !canClaim && shownWorld <= campaign.WorldUnlock && campaign.IsClaimedAll(shownWorld);

  const Ref<Transform> chest = m_Chests->Content;
  // The shake loops forever, so each refresh must stop the old one and set the chest upright
  // before it may start another.
  Tweens::Kill(chest);
  chest->SetLocalEulerAngles(Vec3(0));
  m_Chests->SetTick(canClaim);
  m_Chests->SetBlack(isEmptied);
  m_Chests->SetBackground(isEmptied ? m_SprChestOpen : m_SprChestClose);
  if (canClaim) {
    Tweens::PunchRotation(chest, punch, duration, vibrato, elasticity).SetLoops(Tween::kForever, LoopType::Yoyo);
  }
}

// -1 stands for no world with a claim, and the selection then opens at the world shown.
void UIWorldMapChests::OnClickChest() { OpenSelection({worldCanClaim == -1 ? shownWorld : worldCanClaim}); }

void UIMenuWorldMap::OnCreate() {
  m_WorldMapSelectButton->onClick.Subscribe(this, &UIMenuWorldMap::OnClickButtonSelectWorld);
  m_NextWorldButton->onClick.Subscribe(this, &UIMenuWorldMap::OnClickButtonNextWorld);
  m_PreviousWorldButton->onClick.Subscribe(this, &UIMenuWorldMap::OnClickButtonPreviousWorld);
}

Task<> UIMenuWorldMap::OnRefresh() {
  // The upper bound is included on purpose: an index equal to the playable count selects the
  // coming-soon view.
  const int world = std::clamp(Worlds::Progress().WorldSelected, 0, Worlds::Playable());
  if (world < Worlds::Playable()) {
    ShowWorld(world);
  } else {
    ShowComingSoon(world);
  }
  // With 5 playable worlds and WorldUnlock at 5, the limit is 4, so the arrow shows on world 3 and
  // is hidden on world 4.
  ShowPart(m_NextWorldButton, world < ClampToPlayable(Worlds::Progress().WorldUnlock));
  ShowPart(m_PreviousWorldButton, world > 0);
  return {};
}

void UIMenuWorldMap::ShowWorld(int world) {
  const CampaignRoammingData& campaign = Worlds::Progress();
  // One entry is not counted: a list of 21 gives 20 rooms, and a cleared world then shows 20 of
  // 20.
  const int rooms = static_cast<int>(Worlds::Definition(world).rooms.size()) - 1;
  const int top = campaign.IsClearedWorld(world) ? rooms : campaign.roomId;
  m_WorldNameTxt->SetText(Utils::GetWorldName(world));
  m_RoomNameTxt->SetText(
      LocalizeUtils::GetLocalizeCampaign("top_room_cleared", {Utils::ChangeColorYellow(ToText(top)), rooms}));
  m_WorldMapSkeleton->figure.SetSkin(Worlds::SkinOf(world));
  m_Chests->SetData(world, Worlds::ChestProgress(top, rooms));
  TintFor(world);
}

void UIMenuWorldMap::ShowComingSoon(int world) {
  m_WorldNameTxt->SetText(Utils::GetWorldCommingSoonName(world));
  m_RoomNameTxt->SetText("");
  m_WorldMapSkeleton->figure.SetSkin(Worlds::kComingSoonSkin);
  m_Chests->SetData(world, 0);
  TintFor(0);
}

void UIMenuWorldMap::TintFor(int world) {
  // World 2 reads the key "World_Color_FX_2". Text that does not parse as a colour gives a clear
  // tint.
  const auto color = Color::FromHtml(GameConfigValue(Format("World_Color_FX_{0}", world)).StringValue());
  for (const Ref<Image>& image : imagesReplaceColor) Worlds::Tint(*image, color.value_or(Color::kClear));
}

void UIMenuWorldMap::OnClickButtonSelectWorld() { OpenSelection({}); }

void UIMenuWorldMap::Step(int worlds) {
  PlayerData::Manager().CampaignRoammingData.Update([&](CampaignRoammingData& campaign) {
    // This keeps the selection within the playable worlds only. The unlock limit is kept by
    // OnRefresh, which hides the next arrow.
    campaign.WorldSelected = ClampToPlayable(campaign.WorldSelected + worlds);
  });
  OnRefresh().Forget();
}
