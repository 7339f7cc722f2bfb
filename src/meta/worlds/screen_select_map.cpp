/*
 * Shows the worlds as a row of cards, with this screen as the list's delegate. Initialize fills
 * `worlds`, then Refresh hands control to the scroller, which asks back for the width and content
 * of each cell. The cards answer through two callbacks: choosing a world stores it and closes the
 * screen, while claiming a goal pays its reward and rebuilds the row where it stood.
 */
#include "meta/worlds/screen_select_map.h"

#include "config/campaign/campaign_table.h"
#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/rewards/rewards.h"
#include "meta/worlds/world_rules.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/ui/key_focus.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(ScreenSelectMap)

namespace {

constexpr float kJumpDelay = 0.1f;

}  // namespace

Task<> ScreenSelectMap::Initialize(Args args) {
  // Filled only while empty, so a second Initialize adds no duplicates. Ids are pushed in order
  // from 0, so an index in the list is also the world's id.
  if (worlds.empty()) {
    for (int id = 0; id < GameSetup::Instance()->WorldTotal; ++id) worlds.push_back({id, id < Worlds::Playable()});
  }
  Refresh();
  if (!args.Empty()) {
    co_await Delay(kJumpDelay, DestroyToken());
    const int world = args.Get<int>(0);
    if (world < Worlds::Playable()) scroller->JumpToDataIndex(world, {.viewShare = 0.5f, .cellShare = 0.5f});
  }
  co_await BaseMenu::Initialize(args);
}

void ScreenSelectMap::Refresh() {
  // The first call attaches the delegate; later ones reload at the same share of the row's length.
  if (scroller->Delegate()) {
    scroller->ReloadData(scroller->NormalizedScrollPosition());
  } else {
    scroller->SetDelegate(this);
  }
}

float ScreenSelectMap::GetCellViewSize(RecyclingList&, int dataIndex) {
  const WorldMapData& world = worlds.at(dataIndex);
  // Must match the test in UISelectMapItem::SetData that shows the goals, or a card and its cell
  // would differ in width.
  const bool hasGoals = world.isEnable && !Worlds::Progress().GetWorldReward(world.worldId).IsClaimedAll();
  return hasGoals ? widthWithGoals : widthWithoutGoals;
}

Task<Ref<ListCell>> ScreenSelectMap::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const WorldMapData world = worlds.at(dataIndex);
  const auto card = list->GetCellView<UISelectMapItem>((world.isEnable ? playableCard : comingSoonCard).key);
  // The last room is left out of the count, but at least 1 is shown: 11 rooms give 10, and a
  // single room gives 1. Definition throws for an unknown world, so it is asked only about enabled
  // ones.
  const int rooms = world.isEnable ? std::max<int>(std::ssize(Worlds::Definition(world.worldId).rooms) - 1, 1) : 0;
  // With WorldUnlock at 1, worlds 0 and 1 can be chosen and world 2 is locked.
  card->SetData(
      world, rooms, world.isEnable && Worlds::Progress().WorldUnlock >= dataIndex,
      [this](int worldId) { HandleOnClickWorld(worldId); },
      [this](int worldId, int index) { HandleOnClaimed(worldId, index); });
  co_return card;
}

void ScreenSelectMap::HandleOnClickWorld(int worldId) {
  PlayerData::Manager().CampaignRoammingData.Update([&](CampaignRoammingData& campaign) {
    campaign.WorldSelected = worldId;
    Bus::Publish(ChangeWorldSelect{});
    Global<KeyFocus>().GoOn();
    ScreenNavigator::ContainerManager()->CloseWindow(this).Forget();
  });
}

void ScreenSelectMap::HandleOnClaimed(int worldId, int index) {
  const std::string source = ZQAnalyticsServiceSource::select_map + Format("_{0}_{1}", worldId, index);
  // The card has already recorded the claim, so only the payment is left. AddRewards shows no
  // popup, because the next call shows one with its own title.
  ItemList received = Utils::AddRewards(Worlds::Goal(worldId, index).GetBaseItemReward(), source, {.showPopup = false});
  PopupUtility::ShowPopupReward(std::move(received), {},
                                LocalizeUtils::GetLocalizeCampaign("reward_campaign_achievement"));
  RefreshInPlace().Forget();
}

Task<> ScreenSelectMap::RefreshInPlace() {
  // Kept as an absolute position, since claiming the last goal narrows a card and the same share
  // of a shorter row would be another place.
  const float position = scroller->ScrollPosition();
  Refresh();
  co_await NextFrame(DestroyToken());
  scroller->SetScrollPosition(position);
}
