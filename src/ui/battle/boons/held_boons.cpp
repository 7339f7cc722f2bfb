/*
 * Shows the boons that the hero holds as a foldable panel, a list and its tiles. Data passes down
 * from the panel to the list, which reuses tiles from earlier calls, and to each tile together
 * with its tap handler. The list's arrows are updated every frame from the scroll position, while
 * folding happens only through the panel's buttons, its back key or new data.
 */
#include "ui/battle/boons/held_boons.h"

#include "config/core/localize_utils.h"
#include "platform/assets/instantiate.h"
#include "platform/scene/transform.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_view.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIBoonSelected)
REGISTER_COMPONENT(UIListBoon)
REGISTER_COMPONENT(UIBoonCollected)

namespace {

constexpr size_t kMostWithoutScrolling = 6;
constexpr float kNearEnd = 0.1f;

void ShowBoonSprite(const Ref<Image>& image, const std::string& name) {
  Utils::ShowSprite(image, Utils::GetSpriteAtlasBoon(name)).Forget();
}

void TellAbout(UIBoonSelected& row) {
  PopupUtility::ShowToolTip(row.data.title, row.data.description, row.GetTransform().Position()).Forget();
}

}  // namespace

void UIBoonSelected::OnCreate() {
  buttonClick->onClick.Subscribe(this, [this] {
    // Reads the handler at the tap, so SetData can replace it on a reused tile without subscribing
    // again.
    if (onClick) onClick(*this);
  });
}

void UIBoonSelected::SetData(BoonViewItemData entry, std::function<void(UIBoonSelected&)> click) {
  data = std::move(entry);
  onClick = std::move(click);
  ShowBoonSprite(icon, data.icon);
  // The badge is for real stacks: one copy hides it, three show "x3".
  goX2->SetActive(data.stack > 1);
  textX2->SetText(Format("x{0}", data.stack));
  duo->SetActive(data.isDuo);
  super->SetActive(data.isSuper);
  for (const Ref<Image>& image : bg) ShowBoonSprite(image, data.background);
  ShowPart(rarityBg, data.isRarity);
  if (!data.isRarity) return;
  ShowBoonSprite(rarityBg, Format("boon_rarity_selected_{0}", std::string(EnumName(data.rarity))));
  rarityText->SetText(Utils::ChangeColor2(LocalizeUtils::GetItemRarity(data.rarity), data.rarity));
}

void UIListBoon::RefreshBoons() { ShowParts(Boons, false); }

void UIListBoon::SetData(std::vector<BoonViewItemData> entries) {
  RefreshBoons();
  boonDatas = std::move(entries);
  // Six tiles still fit, and the seventh makes the row scroll.
  isShowScrollView = boonDatas.size() > kMostWithoutScrolling;
  ShowPart(goNext, isShowScrollView);
  if (SizeFitter) {
    SizeFitter->SetEnabled(isShowScrollView);
    // A fitter that is switched off no longer sets the width, so it is put back by hand.
    if (!isShowScrollView) RectTransform::Of(SizeFitter->Owner()).SetSize(kAxisX, sizeDefault);
  }
  while (Boons.size() < boonDatas.size()) Boons.push_back(Instantiate<UIBoonSelected>(rowTemplate, content));
  // Tiles are never removed. After eight boons and then three, eight tiles exist and five stay
  // hidden.
  ShowFirstParts(Boons, boonDatas.size());
  for (size_t index = 0; index < boonDatas.size(); ++index) Boons[index]->SetData(boonDatas[index], TellAbout);
}

void UIListBoon::OnFrame() {
  if (!goNext || !goPrev || !scrollRect) return;
  const float position = scrollRect->NormalizedOffset().x;
  // At offset 0.05 only the next arrow shows, at 0.5 both, and at 0.95 only the previous one.
  goPrev->SetActive(isShowScrollView && position > kNearEnd);
  goNext->SetActive(isShowScrollView && position < 1 - kNearEnd);
}

void UIBoonCollected::OnCreate() {
  buttonCollectedBoon->onClick.Subscribe(this, [this] { SetOpen(true); });
  buttonHideBoon->onClick.Subscribe(this, [this] { SetOpen(false); });
}

void UIBoonCollected::SetData(std::vector<BoonViewItemData> entries) {
  SetOpen(false);
  // Must be read before the entries are moved into the list.
  noBoons->SetActive(entries.empty());
  ListBoons->SetData(std::move(entries));
}

bool UIBoonCollected::HandleBackKey() {
  // The key counts as handled only if there was something to fold, so otherwise the caller learns
  // that it was not used here.
  const bool isOpen = IsActiveAndEnabled() && goBg->IsActive();
  if (isOpen) SetOpen(false);
  return isOpen;
}

void UIBoonCollected::SetOpen(bool open) {
  ShowPart(ListBoons, open);
  ShowPart(buttonCollectedBoon, !open);
  ShowPart(buttonHideBoon, open);
  goBg->SetActive(open);
}
