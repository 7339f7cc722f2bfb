/*
 * Shows one artifact with its stats and, if the caller allows actions, sells its unlock and its
 * next stars for shards. Initialize stores the artifact and draws it through Refresh, which ends
 * in RefreshButtons. Unlock and Upgrade share one order: check the state, take the payment, change
 * the artifact, publish messages, redraw, then report to analytics. The gallery entries at the end
 * open the popup in its owned, missing and full states.
 */
#include "combat/heroes/game_artifact_handler.h"
#include "combat/heroes/hero_controller.h"
#include "config/artifacts/artifact_table.h"
#include "config/core/config_constants.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/mastery_record.h"
#include "domain/rewards/rewards.h"
#include "meta/artifacts/artifact_views.h"
#include "meta/items/item_info_popup.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_names.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/currency/resource_item.h"
#include "ui/framework/items/attribute_line.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"

/// A list of stats, which hides while it is empty.
class UIArtifactListStats : public Component {
 public:
  // The modifiers must not be null, as each is dereferenced, and at() throws if there are more of
  // them than lines.
  void SetData(const ModifierPresets& modifiers) {
    Owner().SetActive(!modifiers.empty());
    ShowFirstParts(lines, static_cast<int>(modifiers.size()));
    for (size_t i = 0; i < modifiers.size(); ++i) lines.at(i)->SetData(*modifiers[i]);
  }

 private:
  std::vector<Ref<UIBaseAttributeLine>> lines;
  FIELDS(UIArtifactListStats, lines)
};

/// Tells about an artifact. Opened from the codex, it also restores it from shards and raises its stars.
class PopupArtifactItemInfo : public ItemInfoPopup {
 public:
  void Inject(Scope& scope) override {
    ItemInfoPopup::Inject(scope);
    heroController = scope.Resolve<HeroController>();
  }

  void OnCreate() override {
    ItemInfoPopup::OnCreate();
    ButtonUnlock->onClick.Subscribe(this, &PopupArtifactItemInfo::Unlock);
    ButtonUpgrade->onClick.Subscribe(this, &PopupArtifactItemInfo::Upgrade);
  }

  // The artifact and the flag have to be set before Refresh, which reads both. This is no
  // coroutine, so the popup is already drawn when the base task is handed back.
  Task<> Initialize(Args args) override {
    const auto argument = args.Get<ArtifactItemInfoData>(0);
    artifact = argument.data;
    canShowActionWithItem = argument.canShowActionWithItem;
    Refresh();
    return ItemInfoPopup::Initialize(args);
  }

 private:
  ArtifactType Type() const { return static_cast<ArtifactType>(artifact->DbKey); }
  bool IsOwned() const { return artifact->uniqueKey >= 1; }
  ItemPtr UnlockPrice() const {
    return GameArtifactHandler::GetShardUnlockArtifact(artifact->Definition().Rarity, Type());
  }
  // Prices the star after the present one: at Promote 3 it asks for star 4. The result can be
  // null, which Upgrade checks.
  ItemPtr UpgradePrice() const {
    return GameArtifactHandler::GetShardUpgradeArtifact(artifact->Definition().Rarity, Type(), artifact->Promote + 1);
  }

  void Refresh() {
    // Comes before the attributes and affixes are read, since Refresh also redraws the popup after
    // Promote has risen.
    artifact->InitCache(true);
    const ArtifactData& definition = artifact->Definition();
    ShowHeader(artifact, definition.Rarity, definition.title.Text(), definition.description.Text());
    BaseStats->SetData(artifact->MainAttribute());
    ModifierPresets extra;
    for (const RarityAffixPreset& affix : artifact->RarityAffixes()) {
      // Affixes that yield no modifier are left out, which keeps nulls from the list that
      // ExtraStats dereferences.
      if (const auto modifier = affix.ModifierPresetClone()) extra.push_back(modifier);
    }
    ExtraStats->SetData(extra);
    RefreshButtons();
  }

  // Picks one of four states. Without permission for actions the foot, stars and prices are all
  // hidden. A missing artifact shows the unlock price and the shard hint, an owned one its stars
  // and the upgrade price, and one at its last star the MaxStar mark in place of a price.
  void RefreshButtons() {
    const bool canUpgrade = canShowActionWithItem && IsOwned() && !artifact->IsMaxStar();
    const bool canUnlock = canShowActionWithItem && !IsOwned();
    const bool hasStars = canShowActionWithItem && IsOwned();
    StarRow->SetActive(hasStars);
    ShowPart(StarCount, hasStars);
    Foot->SetActive(canShowActionWithItem);
    Cost->SetActive(canUpgrade);
    ShowPart(ButtonUpgrade, canUpgrade);
    MaxStar->SetActive(canShowActionWithItem && IsOwned() && artifact->IsMaxStar());
    UnlockCost->SetActive(canUnlock);
    ShowPart(ShardHint, canUnlock);
    // What follows fills parts that are hidden in this case, so no price is looked up.
    if (!canShowActionWithItem) return;

    ShowArtifactStars(Stars, *artifact);
    // Five stars shine in one color after another, while the sets ask for a number of them.
    StarCount->SetText(Format("{0}/{1}", artifact->Promote, ConfigConstants::MaxStarArtifact));
    if (canUnlock) {
      const ItemPtr price = UnlockPrice();
      UnlockShard->SetData(price, true);
      ShardHint->SetKey({"common", "get_artifact_shard_to_unlock_no_color"}, {ToText(price->Quantity)});
    } else if (canUpgrade) {
      CostShard->SetData(UpgradePrice(), true);
      UpgradeBadge->SetActive(PopupUtility::CanSpentCurrency(UpgradePrice(), false));
    }
  }

  void Report(const char* action) const {
    // Joins the two numbers without a separator, so rarity 3 with Promote 12 becomes "312". Both
    // callers report after the change, so the new level is sent.
    const std::string star = Format("{0}{1}", static_cast<int>(artifact->Definition().Rarity), artifact->Promote);
    ZQAnalyticsService::equipment_all("artifact", artifact->uniqueKey, artifact->DbKey, artifact->Promote, action, star,
                                      "NULL");
  }

  void Unlock() {
    // Once an unlock has succeeded the popup holds the owned artifact, so a further tap ends here
    // before it can pay again.
    if (IsOwned()) return;
    const ItemPtr price = UnlockPrice();
    if (!PopupUtility::Pay(price, ZQAnalyticsService::ArtifactUnlock)) return;
    // The grant tells everybody that it is unlocked.
    Utils::AddRewards({MakeItem(ItemType::Artifact, 1, artifact->DbKey)}, ZQAnalyticsService::ArtifactUnlock);
    // The popup was showing an object made for display. Without this swap IsOwned would stay
    // false, and the unlock price would be drawn again.
    artifact = FindArtifact(artifact->DbKey);
    // Published after the grant, because the cards answer it by looking the artifact up anew.
    Bus::Publish(ArtifactRefresh{Type()});
    Refresh();
    Report("acquire");
  }

  void Upgrade() {
    if (!IsOwned()) return;
    const ItemPtr price = UpgradePrice();
    // No price means that there is no further star to buy.
    if (!price) return;
    if (PopupUtility::Pay(price, ZQAnalyticsService::StarLevelUp)) {
      // Raised before the messages go out, so that the upgrade message carries the new level and
      // listeners do not draw the old one.
      ++artifact->Promote;
      Bus::Publish(ArtifactUpgrade{Type(), artifact->Promote});
      Bus::Publish(ArtifactRefresh{Type()});
      Refresh();
      Report("promote");
    }
    // Tested after the increment, so the purchase that reaches the last star counts at once.
    if (artifact->IsMaxStar()) heroController->ArtifactRuntimes.DecompositionArtifact(*artifact);
  }

  Ref<UIArtifactListStats> BaseStats;
  Ref<UIArtifactListStats> ExtraStats;
  Ref<SceneObject> StarRow;
  std::vector<Ref<Image>> Stars;
  Ref<Label> StarCount;
  Ref<SceneObject> MaxStar;
  Ref<Label> ShardHint;
  Ref<SceneObject> Foot;
  Ref<SceneObject> Cost;
  Ref<UIResourceItem> CostShard;
  Ref<SceneObject> UnlockCost;
  Ref<UIResourceItem> UnlockShard;
  Ref<Button> ButtonUnlock;
  Ref<Button> ButtonUpgrade;
  Ref<SceneObject> UpgradeBadge;
  FIELDS(PopupArtifactItemInfo, BaseStats, ExtraStats, StarRow, Stars, StarCount, MaxStar, ShardHint, Foot, Cost,
         CostShard, UnlockCost, UnlockShard, ButtonUnlock, ButtonUpgrade, UpgradeBadge)

  std::shared_ptr<ArtifactState> artifact;
  // False shows the artifact for reading only. The codex cards pass true.
  bool canShowActionWithItem = false;
  // Needed only by Upgrade, once the last star is reached.
  Ref<HeroController> heroController;
};

REGISTER_COMPONENT(UIArtifactListStats)
REGISTER_COMPONENT(PopupArtifactItemInfo)

GALLERY(Artifacts) {
  // Sets the shard count to 12 and, for an owned sample, adds the artifact at the given star
  // level. Otherwise nothing is added and promote is ignored, so FindArtifact falls back to an
  // object for display unless the player has one already.
  const auto show = [](int promote, bool isOwned) {
    const int type = static_cast<int>(ArtifactType::MagicHarp);
    PlayerData::Manager().CurrencyRoammingData->SetCurrency(ItemType::ArtifactShard, 12, type);
    if (isOwned) PlayerData::Manager().MasteryRoamingData->Artifact.AddItem(type)->Promote = promote;
    return Args{ArtifactItemInfoData{FindArtifact(type), true}};
  };
  AddOverMenu(gallery, "PopupArtifactInfo", "PopupArtifactInfo", [=] { return show(3, true); });
  AddOverMenu(gallery, "PopupArtifactInfo_missing", "PopupArtifactInfo", [=] { return show(0, false); });
  // 15 is the fifth star of the third tier, so all five are drawn in the highest color.
  AddOverMenu(gallery, "PopupArtifactInfo_full", "PopupArtifactInfo", [=] { return show(15, true); });
}
