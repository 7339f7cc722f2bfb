#pragma once

#include "meta/summons/ui_summon_box.h"
#include "platform/draw/sprite.h"

class EquipmentBannerSetEntity;
class IUIGachaWishlist;
class UITimeRemain;

/// A summon with a second, rarer guarantee, and perhaps a wishlist.
class UIShopBoxBanner : public UISummonBox {
 public:
  explicit UIShopBoxBanner(GachaBoxType summon = GachaBoxType::EquipmentBanner) : UISummonBox(summon) {}
  Task<> Refresh() override;
  void OnBind() override;

 protected:
  void SetDescription() override;
  /// "1 Epic piece, tries left: 3"
  virtual std::string Describe(int level) const;

 private:
  Ref<Label> text50NormalDesc;
  FIELDS(UIShopBoxBanner, text50NormalDesc)
  Ref<IUIGachaWishlist> _uiWishlist;
};

/// The royal chest, which is always there.
class UIShopBoxEquipmentBanner : public UIShopBoxBanner {
  FIELDS(UIShopBoxEquipmentBanner)
};

/// The chest of an event's set. It takes the keys of the royal chest.
class UIShopBoxEquipmentEventBanner : public UIShopBoxBanner {
 public:
  UIShopBoxEquipmentEventBanner();
  void SetEntity(std::shared_ptr<EquipmentBannerSetEntity> entity);
  /// Always counts towards the guarantees.
  ItemList GetGacha(bool) override { return UISummonBox::GetGacha(true); }
  /// Of the choice that leads here.
  const Sprite& Icon() const { return icon; }
  Task<> Refresh() override;

 private:
  int GachaId() const override;
  int PityCount(int level) const override;
  void OnEndTime() const;

  Ref<Label> m_TitleTxt;
  Ref<UITimeRemain> m_TimeRemainSeason;
  Sprite icon;
  FIELDS(UIShopBoxEquipmentEventBanner, m_TitleTxt, m_TimeRemainSeason, icon)
  std::shared_ptr<EquipmentBannerSetEntity> setEntity;
};

/// The chest of the artifacts.
class UIGachaShopBoxArtifact : public UIShopBoxBanner, public ICheatableGacha2 {
 public:
  UIGachaShopBoxArtifact() : UIShopBoxBanner(GachaBoxType::Artifact) {}
  using UISummonBox::GetGacha;
  ItemList GetGacha(bool usePity, int& poolId) override;

 private:
  void OnAfterGacha(const std::string& source) override;
  ItemList GachaItem1(const std::string& source) override;
  std::string Describe(int level) const override;
  FIELDS(UIGachaShopBoxArtifact)
};
