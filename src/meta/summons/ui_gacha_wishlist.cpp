/*
 * Shows the progress towards a pick of the player's own and hands over the item picked.
 * SetWishlist must come first, as it supplies the counters and the configuration that the other
 * methods read. A tap opens the popup with the items, its callback leads to Claim, and Claim
 * spends the pick, saves, gives the item and redraws.
 */
#include "meta/summons/ui_gacha_wishlist.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/summons/popup_select_items.h"
#include "platform/animation/animator.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/text_utils.h"

void UIGachaWishlist::OnCreate() { GetComponent<Button>()->onClick.Subscribe(this, &UIGachaWishlist::OnClicked); }

void UIGachaWishlist::SetWishlist(GachaBoxType type, int gachaId, GachaPityWishlistUserData& userData) {
  // Only the address is kept, so the record must outlive its use here. In return, Refresh sees
  // openings made since without being given them.
  m_UserRoll = &userData;
  m_Config = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetWishlist(type, gachaId);
  Key = MakeItem(ItemType::GachaKey, 0, static_cast<int>(type));
  Refresh();
}

void UIGachaWishlist::Refresh() {
  // OnEnable can run before SetWishlist, when there is nothing to draw yet.
  if (!m_UserRoll) return;
  const int milestone = m_Config->milestone;
  // Openings beyond a milestone carry over. With a milestone of 50, 120 openings and one claim
  // leave 120 - 50 = 70, shown as 70/50, and after the next claim 20 remain.
  const int progress = m_UserRoll->TotalGacha - m_UserRoll->ClaimIndex * milestone;
  const bool canClaim = m_UserRoll->CanClaimWishlist(milestone);
  m_Noti->SetActive(canClaim);
  m_EffectActive->SetActive(canClaim);
  m_Animator->SetBool("active", canClaim);
  m_PityDescription->SetText(
      LocalizeUtils::GetLocalizeCommon("gacha_wishlist_description", {milestone, Utils::GetTitle(*Key)}));
  m_Filled->fillAmount = static_cast<float>(progress) / static_cast<float>(milestone);
  m_RollLeftTxt->SetText(Format("<color=yellow>{0}</color>/{1}", progress, milestone));
}

void UIGachaWishlist::OnClicked() {
  // The list is kept in the member because the popup answers with an index alone, which Claim
  // looks up here.
  m_items = Utils::ConvertBaseItem(m_Config->selectItem);
  const PopupSelectItemsData choice{.items = m_items,
                                    ._onClaimItem = [self = Ref(this)](int index) { self->Claim(index); },
                                    .isPreview = !m_UserRoll->CanClaimWishlist(m_Config->milestone),
                                    .isUseCategory = m_Config->useCategory};
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync(m_Config->useCategory ? "PopupSelectItems" : "PopupSelectItemSet", {choice})
      .Forget();
}

void UIGachaWishlist::Claim(int index) {
  // The popup also opens as a preview, and a pick may have been used up since it opened, so the
  // claim is checked again. A negative index claims nothing.
  if (index < 0 || !m_UserRoll->CanClaimWishlist(m_Config->milestone)) return;
  // The pick is marked as used and saved before the item is given, so a repeated callback cannot
  // draw on the same pick.
  m_UserRoll->Claim();
  PlayerData::Manager().GachaRoammingData.Save();
  Utils::AddRewards(m_items.at(index), "select_pity");
  Refresh();
}

REGISTER_COMPONENT(UIGachaWishlist)
