/*
 * Declares the card that sells a pass and the reward lines inside it; SetData on the card fills
 * both.
 */
#pragma once

#include "config/core/base_item.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class BaseButton;
class Label;
class UIBaseItem;

/// A line of what a pass adds.
class UIBuyBattlePassReward : public Component {
 public:
  void SetData(const ItemPtr& reward);

 private:
  Ref<UIBaseItem> Item;
  Ref<Label> textDescription;
  FIELDS(UIBuyBattlePassReward, Item, textDescription)
};

/// A pass for sale, with what it adds.
class UIBuyBattlePassItem : public Component {
 public:
  void SetData(std::string productId, const ItemList& rewards, bool canBuyIAP);
  void HandleOnClickButtonIAP();

  void OnStart() override;

 private:
  Task<> DelayClose();

  // Lines placed in the scene, which caps how many rewards can be shown.
  std::vector<Ref<UIBuyBattlePassReward>> uiRewards;
  Ref<BaseButton> buttonIAP;
  Ref<SceneObject> bonus;
  // Set per card in the scene; the bonus shows only while the pass can still be bought.
  bool hasBonus = false;
  FIELDS(UIBuyBattlePassItem, uiRewards, buttonIAP, bonus, hasBonus)

  std::string _productId;
  // False until SetData runs, so an earlier click does nothing.
  bool _canBuyIAP = false;
};
