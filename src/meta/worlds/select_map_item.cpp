/*
 * Fills a world's card and the goal views inside it from the campaign tables and the player's
 * progress. A claim starts at a goal's button, passes through `onClaim` to the card's
 * OnClickReward, which records it, and then goes to the screen, which pays and fills the cards
 * again. Views may therefore be filled many times: listeners are attached once in OnCreate and
 * read the fields that the latest SetData left.
 */
#include "meta/worlds/select_map_item.h"

#include <algorithm>
#include <cmath>

#include "config/campaign/campaign_table.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "meta/worlds/world_rules.h"
#include "platform/animation/figure_graphic.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIMapReward)
REGISTER_COMPONENT(UISelectMapItem)

using LocalizeUtils::GetLocalizeCampaign;

namespace {

/// How many percent more coins a world pays than the one before it, by their last rooms. The first stands for the
/// second.
int CoinGrowth(int world) {
  const auto coins = [](int id) { return static_cast<float>(Worlds::Definition(id).rooms.back().coinMax); };
  const int later = std::max(world, 1);
  // From 100 to 115 coins the float quotient falls just below 1.15, so cutting off the fraction
  // would give 14; rounding gives 15.
  return static_cast<int>(std::lround(100 * (coins(later) / coins(later - 1) - 1)));
}

}  // namespace

void UIMapReward::OnCreate() {
  // The right to claim is tested at the click, because the button takes clicks even when there is
  // nothing to claim.
  buttonClaim->AddListener(this, [this] {
    // A copy, because a claim fills this view anew.
    if (const auto claim = onClaim; Worlds::Progress().CanClaimReward(world, goal)) claim(goal);
  });
}

void UIMapReward::SetData(int id, int worldId, std::function<void(int)> onClick) {
  // Both numbers are stored first, since ShowProgress reads `world` and the click listener reads
  // both.
  goal = id;
  world = worldId;
  onClaim = std::move(onClick);
  const WorldIndexRewardConfig& config = Worlds::Goal(world, goal);
  ShowProgress(config.indexRoom);
  const bool isClaimed = Worlds::Progress().GetWorldReward(world).IsClaimed(goal);
  claimedMark->SetActive(isClaimed);
  ShowPart(buttonClaim, !isClaimed);

  const ItemList items = config.GetBaseItemReward();
  // An empty reward goes to the list, as does one of several items, so front() is called only when
  // there is an item.
  ShowPart(singleReward, items.size() == 1);
  ShowPart(listReward, items.size() != 1);
  ShowPart(thirdRewardDecoration, items.size() > 2);
  if (items.size() == 1) {
    singleReward->SetData(items.front()).Forget();
  } else {
    listReward->SetData(items);
  }
  buttonClaim->SetActiveButton(Worlds::Progress().CanClaimReward(world, goal), /*canClick=*/true);
  // World 2, goal 1 becomes 21, which the badge rule splits again by 10. A goal's index must
  // therefore stay below 10.
  claimBadge->SetData(goal + world * 10);
}

void UIMapReward::ShowProgress(int target) {
  const CampaignRoammingData& campaign = Worlds::Progress();
  // One survival room is enough for the whole world to be measured in time instead of rooms.
  const bool isSurvival = std::ranges::any_of(
      Worlds::Definition(world).rooms, [](const CampaignData& room) { return room.roomType == RoomType::Survival; });
  // Capped so that the bar ends at its target: room 12 against a target of 10 counts as 10.
  int reached = std::min(isSurvival ? campaign.survivalWorldData.reachTimeInSurvivalRoom : campaign.roomId, target);
  // The stored room and time belong to the furthest unlocked world only. With WorldUnlock at 1,
  // world 0 shows every goal as reached and world 2 shows 0.
  if (world != campaign.WorldUnlock) reached = world < campaign.WorldUnlock ? target : 0;
  progress->SetProgress(reached, target);
  textName->SetText(isSurvival ? GetLocalizeCampaign("reach_time", {Format("{0}:00", target)})
                               : GetLocalizeCampaign("reach_room", {target}));
}

void UISelectMapItem::OnCreate() { buttonSelect->AddListener(this, &UISelectMapItem::OnClickSelect); }

void UISelectMapItem::SetData(WorldMapData world, int rooms, bool canSelect, std::function<void(int)> onClickWorld,
                              std::function<void(int, int)> onClaimed) {
  data = world;
  isSelectable = world.isEnable && canSelect;
  selected = std::move(onClickWorld);
  claimed = std::move(onClaimed);
  // Returns before anything that needs the world's definition, which would throw for a world that
  // the campaign table lacks.
  if (!data.isEnable) {
    background->sprite = spriteComingSoon;
    textName->SetText(Utils::GetWorldCommingSoonName(data.worldId));
    textRooms->SetText(LocalizeUtils::CommingSoon());
    return;
  }

  // Throws for a world without a sprite; the Worlds asset check compares the number of sprites
  // with the campaign's worlds.
  background->sprite = spritesBg.at(data.worldId);
  map->figure.SetSkin(Worlds::SkinOf(data.worldId));
  textName->SetText(Utils::GetWorldName(data.worldId));
  textRooms->SetText(GetLocalizeCampaign(rooms > 1 ? "rooms" : "room", {Utils::ChangeColor(ToText(rooms), "F2C62B")}));
  const std::string bonus = Format("+{0}% {1}", CoinGrowth(data.worldId), Utils::GetName(*MakeItem(ItemType::Coin, 0)));
  textBonus->SetText(GetLocalizeCampaign("select_map_desc", {Utils::ChangeColorGreen(bonus)}));
  // A locked card keeps taking clicks so that OnClickSelect can tell the player why nothing opens.
  buttonSelect->SetActiveButton(isSelectable, /*canClick=*/true);
  chosen->SetActive(data.worldId == Worlds::Progress().WorldSelected);

  const bool hasGoals = !Worlds::Progress().GetWorldReward(data.worldId).IsClaimedAll();
  ShowParts(goals, hasGoals);
  // Each goal view needs a reward at its own index in the world's config, because Worlds::Goal
  // throws past the end. Once all are claimed the views are hidden and not filled.
  for (int index = 0; hasGoals && index < std::ssize(goals); ++index) {
    goals[index]->SetData(index, data.worldId, [this](int goal) { OnClickReward(goal); });
  }
}

void UISelectMapItem::OnClickSelect() {
  if (isSelectable) return selected(data.worldId);
  PopupUtility::ShowToastMessage(GetLocalizeCampaign("map_lock")).Forget();
}

void UISelectMapItem::OnClickReward(int index) {
  // Recorded before the report, so that the refill it causes already finds the goal claimed and
  // hides its button. Nothing here tests whether the goal is due: the caller must have done so, as
  // the listener in UIMapReward does.
  PlayerData::Manager().CampaignRoammingData.Update(
      [&](CampaignRoammingData& campaign) { campaign.GetWorldReward(data.worldId).Reward.push_back(index); });
  const auto report = claimed;  // the screen fills this card anew
  report(data.worldId, index);
}
