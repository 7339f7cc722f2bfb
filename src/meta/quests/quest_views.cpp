/*
 * Shows quests as rows with their progress and rewards, and chests along a bar of points.
 * UIBaseListQuest sorts its quests and hands each row a callback. A row that is claimed marks the
 * quest, adds the rewards and calls back, upon which the list sorts again, scrolls up and tells
 * its own target. Rows also follow their quest's OnRefresh. The chest bar keeps functions for the
 * points and claims, and asks them whenever it is redrawn.
 */
#include "meta/quests/quest_views.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_lists.h"

REGISTER_COMPONENT(UIBaseQuestItem)
REGISTER_COMPONENT(UIEventDiceQuestItem)
REGISTER_COMPONENT(UIEventLotteryQuestItem)
REGISTER_COMPONENT(UIBaseListQuest)
REGISTER_COMPONENT(UIBaseChestMilestoneItem)
REGISTER_COMPONENT(UIBaseListChestMilestone)
REGISTER_COMPONENT(UIDailyQuestChest)

namespace {

constexpr float kSecondsBeforeScroll = 0.05f;

std::vector<QuestPtr> InOrder(std::vector<QuestPtr> quests) {
  // Rows read Config without a check, so quests that have no row in the table must go before
  // anything is shown.
  std::erase_if(quests, [](const QuestPtr& quest) { return !quest->Config; });
  std::ranges::stable_sort(quests, {}, [](const QuestPtr& quest) {
    // False sorts before true, and the progress is negated to put the furthest first. A claimable
    // quest gives (false, true, -1), one at half (true, false, -0.5), one at a fifth (true, false,
    // -0.2) and a received one (true, true, -1), which is the order shown. Equal quests keep the
    // order they came in.
    return std::tuple(!quest->CanReceive(), quest->IsComplete(), -quest->ProgressQuest());
  });
  return quests;
}

}  // namespace

void UIBaseQuestItem::OnStart() {
  buttonClaim->AddListener(this, &UIBaseQuestItem::OnClickClaim);
  if (buttonGoNow) buttonGoNow->AddListener(this, &UIBaseQuestItem::OnClickGoNow);
}

void UIBaseQuestItem::SetData(QuestPtr data, std::function<void()> onClaimed, std::string source) {
  // The refresh handler below calls SetData with the same quest. Subscribing again only for
  // another quest keeps it from disposing of the subscription that is just running.
  if (data != _data) {
    following.Dispose();
    following = data->OnRefresh.Subscribe(this, [this] {
      // SetData is virtual, so a derived row redraws its own parts as well. A row that is not
      // active skips this, and is up to date again at its next SetData.
      if (IsActiveAndEnabled()) SetData(_data, _onClaimed, _sourceClaimData);
    });
  }
  _data = std::move(data);
  _onClaimed = std::move(onClaimed);
  _sourceClaimData = std::move(source);
  textDescription->SetText(_data->Config->GetDescription());
  if (icon) Utils::ShowSprite(icon, Utils::GetSpriteAtlas(Atlas::Quest, EnumName(_data->Config->questType))).Forget();
  progression->SetValue(_data->ProgressQuest());
  textProgression->SetText(LocalizeUtils::GetProcess(_data->GetCountUI(), ToText(_data->Config->GetCountUI())));
  ListBaseItem->SetData(Utils::ConvertBaseItem(_data->Config->rewards));
  ShowPart(goClaimed, _data->Received());
  ShowPart(goReady, _data->CanReceive());
  ShowPart(buttonClaim, _data->CanReceive());
  ShowPart(buttonGoNow, !_data->IsComplete());
}

void UIBaseQuestItem::OnClickClaim() {
  if (!_data->CanReceive()) return;
  // Adding the rewards can give this row another quest, so a copy keeps hold of the one that was
  // claimed.
  const QuestPtr quest = _data;
  quest->Claim();
  Utils::AddRewards(Utils::ConvertBaseItem(quest->Config->rewards), _sourceClaimData);
  // A list that follows the player's currencies has shown another quest here by now.
  if (_data == quest) SetData(quest, _onClaimed, _sourceClaimData);
  // The callback may refresh the list, which calls SetData here and replaces _onClaimed. A copy
  // keeps the function alive while it runs.
  if (const auto callback = _onClaimed) callback();
}

void UIBaseQuestItem::OnClickGoNow() {
  // A row of the table that is no GotoableQuestConfig has no destination, and the tap does
  // nothing.
  if (const auto* quest = dynamic_cast<const GotoableQuestConfig*>(_data->Config)) {
    PopupUtility::GoTo(quest->goNow).Forget();
  }
}

void UIEventDiceQuestItem::SetData(QuestPtr data, std::function<void()> onClaimed, std::string source) {
  UIBaseQuestItem::SetData(data, std::move(onClaimed), std::move(source));
  // Must follow the base call, which writes the plain description. A count of 3 with a target of
  // 10 adds "(3/10)" to it. The data is copied into that call and not moved, since it is read
  // again here.
  textDescription->SetText(
      Format(FormatDecription, data->Config->GetDescription(), data->Count(), data->Config->count));
  ShowPart(cantClaim, !data->IsComplete());
}

void UIEventLotteryQuestItem::SetData(QuestPtr data, std::function<void()> onClaimed, std::string source) {
  UIEventDiceQuestItem::SetData(data, std::move(onClaimed), std::move(source));
  ShowPart(goBackgroundCanClaim, data->CanReceive());
}

void UIBaseListQuest::SetData(std::vector<QuestPtr> quests, Ref<IRefresh> target, std::string source) {
  refresh = std::move(target);
  m_Source = std::move(source);
  m_Datas = std::move(quests);
  // The target is told before SetData returns. Its OnRefresh must not call SetData on this list,
  // or the two would call each other without end.
  OnRefresh();
}

void UIBaseListQuest::OnRefresh() {
  UpdateQuest(m_Datas);
  ScrollToTopSoon().Forget();
  if (refresh) refresh->OnRefresh().Forget();
}

Task<> UIBaseListQuest::ScrollToTopSoon() {
  co_await Delay(kSecondsBeforeScroll, DisableToken());
  scrollRect->SetScrollPosition(0);
}

void UIBaseListQuest::UpdateQuest(std::vector<QuestPtr> quests) {
  // Stores the sorted list without the dropped quests, so a later OnRefresh starts from it.
  // Neither scrolls nor tells the target; OnRefresh adds both.
  m_Datas = InOrder(std::move(quests));
  Show<UIBaseQuestItem>(m_Datas, [this](UIBaseQuestItem& row, const QuestPtr& quest) {
    row.SetData(quest, [this] { OnRefresh(); }, m_Source);
  });
}

void UIBaseChestMilestoneItem::OnStart() {
  buttonClick->onClick.Subscribe(this, &UIBaseChestMilestoneItem::HandleClick);
}

void UIBaseChestMilestoneItem::SetData(const ChestMilestoneConfig& config, bool canClaim, bool claimed,
                                       ClickAction onClick, const std::string& source) {
  // Only the address is kept for the tap, so the table row must outlive this chest or its next
  // SetData.
  _config = &config;
  _canClaim = canClaim;
  _claimed = claimed;
  _onClick = std::move(onClick);
  item->SetData(config.reward.GetBaseItem(), {}, source, config.chestId).Forget();
  item->SetBlack(claimed);
  textPoint->SetText(ToText(config.point));
  goCanClaim->SetActive(canClaim && !claimed);
  goClaimed->SetActive(claimed);
  ShowPart(buttonClick, canClaim && !claimed);  // Until then a tap tells about the reward.
}

// To be called after SetData, which sets the item up and may show the button again. With the
// button hidden, a tap reaches the item beneath.
void UIBaseChestMilestoneItem::LetChoose(PopupItemSelectData choice) {
  item->ItemSelectData = std::move(choice);
  buttonClick->Owner().SetActive(false);
}

void UIBaseChestMilestoneItem::HandleClick() {
  if (_canClaim && !_claimed && _onClick) _onClick(*_config);
}

void UIBaseListChestMilestone::SetData(const std::vector<ChestMilestoneConfig>& configs, std::function<int()> own,
                                       std::function<bool(int)> isClaimed,
                                       UIBaseChestMilestoneItem::ClickAction onClaimed) {
  m_Configs = &configs;
  ownPoint = std::move(own);
  isClaimedChest = std::move(isClaimed);
  onClaimedChest = std::move(onClaimed);
  RefreshUI();
}

void UIBaseListChestMilestone::RefreshUI() {
  const int own = ownPoint();
  // The last chest sets the full length of the bar, so the list must not be empty, must have its
  // highest chest last, and that chest must ask for more than 0 points.
  const int full = m_Configs->back().point;
  const auto share = [full](int points) {
    // With a full bar of 200, a chest at 50 stands at 0.25, and 260 points of the player are held
    // at 1.
    return std::clamp(static_cast<float>(points) / static_cast<float>(full), 0.0f, 1.0f);
  };
  m_TotalPointTxt->SetText(Format("{0}/{1}", own, full));
  ShowFirstParts(m_Milestone, static_cast<int>(m_Configs->size()));
  // The scene has a fixed row of chests that may differ in number from the table, so the loop
  // stops at the shorter of the two.
  for (int i = 0; i < std::min(std::ssize(m_Milestone), std::ssize(*m_Configs)); ++i) {
    const ChestMilestoneConfig& chest = (*m_Configs)[i];
    const Vec2 place{share(chest.point), 0.5f};
    // Both anchors get the same point, which ties the chest to its share of the bar's width at any
    // size of screen.
    m_Milestone[i]->GetComponent<RectTransform>()->SetAnchors({place, place});
    m_Milestone[i]->SetData(chest, own >= chest.point, isClaimedChest(i), onClaimedChest, Source);
  }
  m_ProgressRect->SetValue(share(own));
}
