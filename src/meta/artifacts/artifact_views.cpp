/*
 * Fills the cards that show single artifacts and the panels that show sets of them, and supplies
 * the artifact lookup and star drawing used by the artifact popup too. Data comes down through
 * SetData: a list cell hands one entry to each child, while a set looks up its members and passes
 * the weakest star level on to its bonuses. After that the views redraw themselves from bus
 * messages, a card on currency changes and ArtifactRefresh, a set when one of its members is
 * unlocked or upgraded.
 */
#include "meta/artifacts/artifact_views.h"

#include "combat/heroes/game_artifact_handler.h"
#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/mastery_record.h"
#include "domain/rewards/currency_operations.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIArtifactItem)
REGISTER_COMPONENT(UIListArtifactItem)
REGISTER_COMPONENT(UIArtifactSynergyInfo)
REGISTER_COMPONENT(UIArtifactSynergyItem)
REGISTER_COMPONENT(UIListArtifactSynergyItem)

namespace {

constexpr int kStars = 5;

const ArtifactScriptableObject& Table() { return *ConfigUtils::GetDatabase<ArtifactScriptableObject>(); }

bool IsOwned(const ArtifactState& artifact) { return artifact.uniqueKey >= 1; }

// Covers both purchases a card can offer: the unlock while the artifact is missing, and otherwise
// the star after the present one, so Promote 3 asks for the price of star 4. Without a price the
// answer is false.
bool CanPayNextStar(const ArtifactState& artifact) {
  const auto type = static_cast<ArtifactType>(artifact.DbKey);
  const ItemPtr price =
      IsOwned(artifact)
          ? GameArtifactHandler::GetShardUpgradeArtifact(artifact.Definition().Rarity, type, artifact.Promote + 1)
          : GameArtifactHandler::GetShardUnlockArtifact(artifact.Definition().Rarity, type);
  return price && PlayerDataCurrencyExtension::CanSpentCurrency(*price);
}

void SetGrey(const Ref<Image>& image, bool isGrey) { image->material.grey = isGrey; }

// The vector is taken by value since the caller does not wait for the task, which needs its own
// copy across the sprite loads.
Task<> ShowStars(std::vector<Ref<Image>> stars, int lit, int tier) {
  const Sprite full = co_await Utils::GetSpriteMasteryAtlas(Format("artifact_star_{0}", tier));
  const Sprite below = co_await Utils::GetSpriteMasteryAtlas(Format("artifact_star_{0}", std::max(tier - 1, 0)));
  for (int i = 0; i < std::ssize(stars); ++i) {
    if (!stars[i]) continue;
    stars[i]->sprite = i < lit ? full : below;
    // In tier 0 both sprites are the same, so grey alone tells the unearned stars apart.
    SetGrey(stars[i], i >= lit && tier == 0);
  }
}

}  // namespace

std::shared_ptr<ArtifactState> FindArtifact(int type) {
  if (auto owned = PlayerData::Manager().MasteryRoamingData->GetArtifact(static_cast<ArtifactType>(type))) return owned;
  return ArtifactState::CreateItem(type, 0);
}

void ShowArtifactStars(const std::vector<Ref<Image>>& stars, const ArtifactState& artifact) {
  ShowParts(stars, IsOwned(artifact));
  const int promote = artifact.Promote;
  // Counts from 1 to 5 within a tier, so that a finished tier shows five stars instead of none:
  // Promote 5 lights 5 in tier 0, 6 lights 1 in tier 1, and 15 lights 5 in tier 2.
  const int lit = promote < 1 ? 0 : (promote - 1) % kStars + 1;
  ShowStars(stars, lit, promote < 1 ? 0 : (promote - 1) / kStars).Forget();
}

void UIArtifactItem::OnStart() {
  buttonClick->onClick.Subscribe(this, [this] {
    ScreenNavigator::ContainerManager()
        ->LoadModalAsync("PopupArtifactInfo", {ArtifactItemInfoData{artifact, true}})
        .Forget();
  });
  Bus::Subscribe<ChangeCurrency>(this, &UIArtifactItem::RefreshUI);
  Bus::Subscribe<ArtifactRefresh>(this, [this](const ArtifactRefresh& message) {
    // The lookup is repeated because an unlock leaves this card holding the object made for
    // display, which would keep it grey.
    if (artifact && artifact->DbKey == static_cast<int>(message.type)) SetData(FindArtifact(artifact->DbKey));
  });
}

void UIArtifactItem::SetData(std::shared_ptr<ArtifactState> state) {
  artifact = std::move(state);
  RefreshUI();
}

void UIArtifactItem::RefreshUI() {
  // A currency message may arrive before SetData has supplied an artifact.
  if (!artifact) return;
  const std::string name = EnumName(static_cast<ArtifactType>(artifact->DbKey));
  Utils::ShowSprite(Icon, Utils::GetSpriteMasteryAtlas(name)).Forget();
  Utils::ShowSprite(ShardIcon, Utils::GetSpriteMasteryAtlas(name)).Forget();
  Utils::ShowSprite(Rarity,
                    Utils::GetSpriteMasteryAtlas(Format("artifact_{0}", EnumLowerName(artifact->Definition().Rarity))))
      .Forget();
  Title->SetKey(artifact->Definition().title);
  ShowArtifactStars(Stars, *artifact);
  for (const Ref<Image>& visual : Visuals) SetGrey(visual, !IsOwned(*artifact));
  Badge->SetActive(!artifact->IsMaxStar() && CanPayNextStar(*artifact));
}

void UIListArtifactItem::SetData(const std::vector<std::shared_ptr<ArtifactState>>& artifacts) {
  ShowFirstParts(items, static_cast<int>(artifacts.size()));
  // at() throws if the row gets more artifacts than it has cards.
  for (size_t i = 0; i < artifacts.size(); ++i) items.at(i)->SetData(artifacts[i]);
}

void UIArtifactSynergyInfo::SetData(int synergyId, int maxStar) {
  const auto& bonuses = Table().GetSynergyBuff(synergyId)->promoteBuffs;
  ShowFirstParts(lines, static_cast<int>(bonuses.size()));
  int reached = 0;
  for (size_t i = 0; i < bonuses.size(); ++i) {
    lines.at(i)->SetText(bonuses[i].GetLocalize());
    lines.at(i)->SetTextColor(inactiveColor);
    // The last match wins, so the bonuses are expected in rising order of promote. With steps at
    // 1, 5 and 10, a maxStar of 7 leaves reached at 2.
    if (maxStar >= bonuses[i].promote) reached = static_cast<int>(i) + 1;
  }
  if (reached == 0) return scroll->SetOffset({});
  lines.at(reached - 1)->SetTextColor(activeColor);
  // Scrolls to the lit line, for example to 1/3 for the second of three. The return above also
  // rules out a division by zero when there are no bonuses.
  scroll->SetNormalizedOffset({0, static_cast<float>(reached - 1) / static_cast<float>(bonuses.size())});
}

void UIArtifactSynergyItem::OnStart() {
  Bus::Subscribe<ArtifactUnlock>(
      this, [this](const ArtifactUnlock& message) { RefreshIfMember(static_cast<int>(message.type)).Forget(); });
  Bus::Subscribe<ArtifactUpgrade>(
      this, [this](const ArtifactUpgrade& message) { RefreshIfMember(static_cast<int>(message.type)).Forget(); });
}

Task<> UIArtifactSynergyItem::RefreshIfMember(int type) {
  // Waits a frame so that the set is redrawn after the handlers of the message have run. synergyId
  // is read only afterwards, so a row that was given another set meanwhile checks the new one.
  co_await NextFrame(DestroyToken());
  const ArtifactSynergyDefinitionConfig* set = Table().GetSynergyDefinition(synergyId);
  if (set && std::ranges::count(set->artifactType, static_cast<ArtifactType>(type)) > 0) Refresh();
}

void UIArtifactSynergyItem::SetData(int id) {
  synergyId = id;
  const ItemRarity rarity = Table().GetSynergyDefinition(id)->rarity;
  Utils::ShowSprite(Background, Utils::GetSpriteMasteryAtlas(Format("synergy_{0}", EnumLowerName(rarity)))).Forget();
  Refresh();
}

void UIArtifactSynergyItem::Refresh() {
  const ArtifactSynergyDefinitionConfig& set = *Table().GetSynergyDefinition(synergyId);
  Title->SetKey(set.title);
  ShowFirstParts(Artifacts, static_cast<int>(set.artifactType.size()));
  // Starts above the real star levels so that the first member replaces it. Members at 7 and 3
  // give 3; a missing one gives -1, which stays below an owned artifact without stars.
  int maxStar = 999;
  for (size_t i = 0; i < set.artifactType.size(); ++i) {
    const auto artifact = FindArtifact(static_cast<int>(set.artifactType[i]));
    maxStar = std::min(maxStar, IsOwned(*artifact) ? artifact->Promote : -1);
    Artifacts.at(i)->SetData(artifact);
  }
  Bonuses->SetData(synergyId, maxStar);
}

void UIListArtifactSynergyItem::SetData(const std::vector<int>& synergyIds) {
  ShowFirstParts(items, static_cast<int>(synergyIds.size()));
  for (size_t i = 0; i < synergyIds.size(); ++i) items.at(i)->SetData(synergyIds[i]);
}
