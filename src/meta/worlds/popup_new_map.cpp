/*
 * Presents a new world and then its boons, and lets the player close the popup only afterwards.
 * Initialize stores the data, hides the close button and starts SetUI without waiting for it.
 * SetUI draws the world, has ShowBoons pick one of two lists, and waits while the icons grow in.
 * Closing then runs the caller's callback.
 */
#include "meta/worlds/popup_new_map.h"

#include "combat/boons/boon_ids.h"
#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "meta/worlds/world_rules.h"
#include "platform/animation/figure_graphic.h"
#include "platform/core/wait.h"
#include "platform/tween/tween.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIBoonUnlocked)
REGISTER_COMPONENT(UIListBoonUnlocked)
REGISTER_COMPONENT(PopupNewMap)

namespace {

constexpr size_t kBoonsForSecondList = 8;

}  // namespace

void UIBoonUnlocked::OnCreate() {
  button->onClick.Subscribe(this, [this] {
    if (!boon) return;
    PopupUtility::ShowToolTip(boon->LocalizedTitle(), boon->LocalizedDescription(), GetTransform().Position()).Forget();
  });
}

// The boon must not be null, as its icon is read at once; the title label may be absent.
void UIBoonUnlocked::SetData(BoonPtr shown) {
  boon = std::move(shown);
  icon->sprite = boon->icon;
  if (title) title->SetText(boon->LocalizedTitle());
}

Task<> UIListBoonUnlocked::SetData(BoonList boons) {
  const CancelToken gone = DestroyToken();
  // Slots start at scale 0, so none is visible before its turn.
  for (const Ref<UIBoonUnlocked>& slot : boonUnlocked) slot->GetTransform().SetLocalScale(Vec3(0));
  ShowFirstParts(boonUnlocked, static_cast<int>(boons.size()));

  Tween last;
  // With the default times, 4 boons start at 0, 0.05, 0.1 and 0.15, and the last is full size at
  // 0.35. Boons beyond the number of slots are dropped.
  for (size_t index = 0; index < std::min(boons.size(), boonUnlocked.size()); ++index) {
    boonUnlocked[index]->SetData(boons[index]);
    last = Tweens::Scale(boonUnlocked[index]->GetTransform(), 1, timeScale).SetEase([curve = curveScale](float share) {
      return curve.Evaluate(share);
    });
    co_await Delay(timeDelayScale, gone);
  }
  // The tweens are equally long, so the last one started ends last. It is inactive if there were
  // no boons or it has already finished.
  if (last.IsActive()) co_await last.AsTask(gone);
}

Task<> PopupNewMap::Initialize(Args args) {
  data = args.Get<MapUnlockData>(0);
  ShowPart(buttonTapToClose, false);
  ShowPart(m_BoonUnlocked, false);
  ShowPart(m_BoonUnlocked_2, false);
  dontHandleBackKey = true;
  SetUI().Forget();
  return BasePopup::Initialize(std::move(args));
}

Task<> PopupNewMap::SetUI() {
  // The token is taken before any wait, so the handler can test it without touching a popup that
  // may be gone.
  const CancelToken gone = DestroyToken();
  try {
    ShowWorld();
    if (!data.boonUnlocked.empty()) co_await ShowBoons();
  } catch (...) {
    // Whatever is missing, the player must be able to leave.
    gone.ThrowIfCancelled();
    Log::Exception("presenting a new world");
  }
  // A logged error also arrives here, but a cancellation is thrown on and skips these lines.
  dontHandleBackKey = false;
  ShowPart(buttonTapToClose, true);
}

void PopupNewMap::ShowWorld() {
  m_MapSkeleton->figure.SetSkin(Worlds::SkinOf(data.mapId));
  for (const Ref<Image>& icon : m_MapIcons) icon->sprite = data.mapIcon;
  if (const MapColorConfig* color = ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetMapColor(data.mapId)) {
    Worlds::Tint(*m_Glow, color->GetColor());
  }
  m_MapName->SetText(data.mapName);
}

Task<> PopupNewMap::ShowBoons() {
  // These two are removed before the count below, so 9 boons including both leave 7 and use the
  // first list, while 8 remaining would use the second.
  std::erase_if(data.boonUnlocked, [](const BoonPtr& boon) {
    return boon->DbKey() == BoonIds::_67DoubleDash || boon->DbKey() == BoonIds::_69Crafter;
  });
  co_await Delay(delaySpawnBoon, DestroyToken());
  if (data.boonUnlocked.empty()) co_return;
  const Ref<UIListBoonUnlocked> list =
      data.boonUnlocked.size() < kBoonsForSecondList ? m_BoonUnlocked : m_BoonUnlocked_2;
  ShowPart(list, true);
  co_await list->SetData({data.boonUnlocked.begin(), data.boonUnlocked.end()});
}

void PopupNewMap::DidPopExit(Args args) {
  BasePopup::DidPopExit(std::move(args));
  // The exchange empties the stored callback before calling it, so it cannot run twice.
  if (const auto onClose = std::exchange(data.onClose, {})) onClose();
}
