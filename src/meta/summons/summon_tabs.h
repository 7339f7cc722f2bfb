#pragma once

#include <map>

#include "meta/summons/ui_summon_box.h"

class Tabs;
class UIShopBoxEquipmentEventBanner;

/// A page of summons, of which the player chooses one to look at. It follows the player's balances.
class UISummonTab : public UIBaseTabContent {
 public:
  Task<> OnRefresh() override { return Refresh(); }
  void OnStart() override;

 protected:
  /// If the open choice goes, the first that is left takes its place.
  void ShowChoice(int index, bool shown);

  Ref<Tabs> choices;
  FIELDS(UISummonTab, choices)
};

/// The chests: silver, gold and royal, and those of the events that are on.
class UIGachaEquipmentShopTab : public UISummonTab {
 public:
  Task<> Refresh() override;
  void Inject(Scope& scope) override;

 private:
  static constexpr const char* Path = "UIShopEquipmenEventBanner_{0}.prefab";

  Task<> RefreshBanner();
  /// Made when it is first needed, with a choice that leads to it.
  Task<Ref<UIShopBoxEquipmentEventBanner>> GetEventBanner(int setId);

  Ref<UISummonBox> m_SilverChest;
  Ref<UISummonBox> m_NormalChest;
  Ref<UISummonBox> m_BannerS;
  Ref<Transform> m_ContentEventBanner;
  FIELDS(UIGachaEquipmentShopTab, m_SilverChest, m_NormalChest, m_BannerS, m_ContentEventBanner)

  std::map<int, Ref<UIShopBoxEquipmentEventBanner>> m_cacheEventBanner;  // by set
  Ref<GameData> gameData;
  Ref<Scope> resolver;
  double llastTimeRefresh = 0;
};

/// The heroes.
class UIShopHeroSummonTab : public UISummonTab {
 public:
  Task<> Refresh() override;

 private:
  Ref<UISummonBox> heroNormalBox;
  Ref<UISummonBox> heroBannerBox;
  FIELDS(UIShopHeroSummonTab, heroNormalBox, heroBannerBox)
};

/// The runes and, once they are open, the artifacts.
class UIArtifactShopTab : public UISummonTab {
 public:
  Task<> Refresh() override;
  /// 0 shows the runes, and 1 the artifacts.
  void ScrollTo(int index);

 private:
  Ref<UISummonBox> gachaRune;
  Ref<UISummonBox> gachaArtifact;
  FIELDS(UIArtifactShopTab, gachaRune, gachaArtifact)
};
