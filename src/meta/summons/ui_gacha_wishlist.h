#pragma once

#include "config/core/base_item.h"
#include "config/enums/gacha_types.h"
#include "ui/framework/buttons/base_button.h"

class Animator;
struct GachaPityWishlistUserData;
struct GachaWishlistConfig;

/// Shows how far a summon's openings have come towards a pick of the player's own.
class IUIGachaWishlist {
 public:
  virtual ~IUIGachaWishlist() = default;
  virtual void SetWishlist(GachaBoxType type, int gachaId, GachaPityWishlistUserData& userData) = 0;
};

/// A tap on it shows the choice, which can be made once a pick is waiting.
class UIGachaWishlist : public Component, public IUIGachaWishlist {
 public:
  void SetWishlist(GachaBoxType type, int gachaId, GachaPityWishlistUserData& userData) override;
  void OnCreate() override;
  void OnEnable() override { Refresh(); }

 private:
  void Refresh();
  void OnClicked();
  void Claim(int index);

  Ref<Animator> m_Animator;
  Ref<SceneObject> m_EffectActive;
  Ref<Label> m_PityDescription;
  Ref<SceneObject> m_Noti;
  Ref<Image> m_Filled;
  Ref<Label> m_RollLeftTxt;
  FIELDS(UIGachaWishlist, m_Animator, m_EffectActive, m_PityDescription, m_Noti, m_Filled, m_RollLeftTxt)

  GachaPityWishlistUserData* m_UserRoll = nullptr;
  const GachaWishlistConfig* m_Config = nullptr;
  ItemPtr Key;
  ItemList m_items;
};
