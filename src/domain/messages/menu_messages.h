#pragma once

enum class EFeature;

/// Redraws the inventory screen.
struct RefreshScreenInventory {};

/// Switches the inventory screen to a tab.
struct RefreshTabScreenInventory {
  int tabIndex = 0;
};

/// Redraws the shop, and the popups with its offers.
struct RefreshScreenShop {};

/// Redraws the tags on items.
struct RefreshEquipmentTag {};

/// The notification badges must be worked out again.
struct RefreshNoti {};

/// How many completed features the main menu has to show.
struct ShowCompleteFeatured {
  int count = 0;
};

/// The feature unlocks must be worked out again.
struct OnNotifyFeature {};

/// One feature was unlocked.
struct OnNofityFeatureOnly {
  EFeature feature{};
};

/// The account level changed.
struct OnAccountChangeLevel {
  int fromlevel = 0;
  int tolevel = 0;
};

/// Redraws the main menu.
struct OnRefreshMainMenu {};

/// Another campaign world was selected.
struct ChangeWorldSelect {};

/// Holds the dice board still while a popup covers it, or lets it go on.
struct PauseAniamtionEventDice {
  bool IsPlauseAnimation = false;
};

/// Holds the lottery screen still while a popup covers it, or lets it go on.
struct PauseAniamtionEventLottery {
  bool IsPlauseAnimation = false;
};

/// The summer exchange shop opened or closed.
struct ShowPopupEventSummerExchangeShop {
  bool isActive = false;
};
