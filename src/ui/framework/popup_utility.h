#pragma once

#include <functional>
#include <string>
#include <vector>

#include "config/attributes/attribute_type.h"
#include "config/core/base_item.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/math/vector.h"

class ArtifactState;
class IGameData;
class ToastWindow;
struct LocalizedString;
struct PopupYesNoData;

struct ToastPowerChangeItem {
  AttributeType type{};
  float lastValue = 0;
  float currentValue = 0;
};

/// The argument of "ToastPowerChange".
struct ToastPowerChangeData {
  std::vector<ToastPowerChangeItem> attributeChange;
};

/// The argument of "PopupArtifactInfo".
struct ArtifactItemInfoData {
  std::shared_ptr<ArtifactState> data;
  bool canShowActionWithItem = false;
};

/// What the common windows ask of the rest of the game. The app fills `Global<PopupServices>()`, and they do without
/// whatever is empty.
struct PopupServices {
  Ref<IGameData> gameData;
  /// Starts a sync of the clock with the back end, and tries at once where a player waits for it.
  std::function<void(bool isAwaited)> checkTime;
  /// Starts those of the online services that are not running yet.
  std::function<void()> startOnlineServices;
};

/// The windows that every part of the game opens, and the checks that come before an action. What returns no task is
/// only requested. Scene changes are in navigation/scene_loading.h.
namespace PopupUtility {

using Action = std::function<void()>;

/// One button; closing it in any other way is a no.
void ShowPopupYesNo(std::string title, std::string description, Action actionYes, Action actionNo = {},
                    std::string strYes = {});
void ShowPopupConfirmYesNo(std::string title, std::string description, Action actionYes, Action actionNo = {},
                           std::string strYes = {}, std::string strNo = {}, bool canShowCloseBt = false);
/// As a system popup, above everything else. It has a button for each action that is given.
void ShowActivityConfirmYesNo(std::string title, std::string description, Action actionYes, Action actionNo = {},
                              std::string strYes = {}, std::string strNo = {}, bool canShowCloseBt = false,
                              bool closeOnConfirm = true, int priority = 0);
void ShowActivityConfirmYesNo(PopupYesNoData question, bool closeOnConfirm = true, int priority = 0);
Task<> ShowPopupWatchAds(std::string title, std::string description, Action actionYes);
void ShowPopupGoNow(std::string description, Action onClickGoNow);

/// The list form takes the place of a reward popup that is on top.
void ShowPopupReward(ItemList items, Action onClose = {}, std::string title = {}, std::string desc = {});
void ShowPopupReward(ItemPtr item, Action onClose = {}, std::string title = {}, std::string desc = {});
/// `isPrice` says that the OK spends the items, so that the keys don't start there.
void ShowPopupUseItem(ItemList items, Action onOk = {}, std::string title = {}, std::string desc = {},
                      bool isPrice = false);
void ShowPopupGiftcodeInfo(ItemList items, Action onOk = {}, std::string title = {}, std::string desc = {});

/// Takes the place of the message that is showing.
Task<> ShowToastMessage(std::string message);
void ShowToast(const LocalizedString& message);
void ShowToastCommingSoon();
void ShowToastMaterialNotEnough();
void SomethingWentWrong();
/// Shows beside any other message.
Task<Ref<ToastWindow>> ShowToastLimitBuy();
void ShowToastChangeAttribute(const ToastPowerChangeData& data);

/// Positions are on the screen.
Task<Ref<ToastWindow>> ShowToolTip(std::string title, std::string description, Vec3 position);
Task<Ref<ToastWindow>> ShowToolTip(const ItemPtr& data, Vec3 position);
Task<Ref<ToastWindow>> ShowListItemToolTip(ItemList dataItems, Vec3 position);
/// The popup of equipment, a rune or an artifact (a fresh copy, unless it is the player's own), or else a tooltip.
Task<> ShowItemInfo(const ItemPtr& data, Vec3 position, bool isShowMine = true);

/// The overlay for a short wait. Showings are not counted: one `false` hides it.
Task<> SetActiveMiniLoading(bool isActive);
/// Every popup.
Task<> CloseAll();

// Each check shows the usual reaction itself, if asked to, so that its caller only has to stop.

/// When online, it also starts the services that are not running yet.
bool ConnectInternet(bool showNoti = true, bool checkTime = true);
/// When the clock is not synced, it starts a sync: ask again later.
bool IsInitTimeServer(bool showNoti = true);
bool IsUnlockHero(int heroId, bool showNoti = true);
bool CanSpentCurrency(const ItemPtr& currency, bool canShowPopup = true);
/// Shows nothing.
bool CanSpentCurrency(const ItemList& currency);
/// Pays the price, or says what is missing. See `Utils::SpentRewards`.
[[nodiscard]] bool Pay(const ItemPtr& price, const std::string& source);

void ShowNotEnoughCurrency(const ItemPtr& currency);
/// Offers summon keys or pass experience for `itemSpent`; anything else only gets a toast.
void ShowPopupNotEnoughCurrency(const ItemPtr& itemReward, const ItemPtr& itemSpent, Action onClick);
/// To its `Raw` tab. For any other place see features/go_to.h.
void GoToShop();

}  // namespace PopupUtility
