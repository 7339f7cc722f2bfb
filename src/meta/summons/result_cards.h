#pragma once

#include <functional>

#include "config/core/base_item.h"
#include "platform/animation/animator_graph.h"
#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/scene/component.h"

class Animator;
class Image;
class Label;
class UIBaseRunePromoteTag;

/// The shards of a hero, with their progress towards him while he is locked.
class UIHeroShard : public Component {
 public:
  Task<> SetData(ItemPtr item);

 private:
  Ref<Image> icon;
  Ref<Image> iconProgression;
  Ref<Image> ShardProgression;  // the fill of the bar, which is its parent
  FIELDS(UIHeroShard, icon, iconProgression, ShardProgression)
};

/// A rune on the stone of its shape and rarity.
class UIRuneItem : public Component {
 public:
  /// Corrects the item's `BranchType` to the rune's own rarity.
  void SetData(const ItemPtr& item);

 private:
  Ref<Image> m_RuneBG;
  Ref<Image> m_RuneIcon;
  Ref<UIBaseRunePromoteTag> m_RunePromoteTag;
  FIELDS(UIRuneItem, m_RuneBG, m_RuneIcon, m_RunePromoteTag)
};

/// A thing that was won: its name, amount and picture.
class UIGachaItem : public Component {
 public:
  /// The delay and the effects are those of a card.
  virtual Task<> SetData(ItemPtr item, float timeDelay, bool canShowFX, std::function<void()> callbackShow = {});

 private:
  Ref<Label> textName;
  Ref<Image> iconElement;
  Ref<Label> textQuantity;
  Ref<Image> icon;
  Ref<UIHeroShard> HeroShard;
  Ref<UIRuneItem> RuneItem;
  FIELDS(UIGachaItem, textName, iconElement, textQuantity, icon, HeroShard, RuneItem)
};

/// A thing that was won, on a card that turns over after a while in the colours of its rarity.
class UIGachaCard : public UIGachaItem {
 public:
  /// A card that is filled anew forgets the reveal that it was in.
  Task<> SetData(ItemPtr item, float timeDelay, bool canShowFX, std::function<void()> callbackShow = {}) override;
  void TriggerOpen() { OnOpen(Ref<UIGachaCard>(this)); }

  /// The card has turned over.
  Event<Ref<UIGachaCard>> OnOpen;

 private:
  Task<> ShowLater(Ref<SceneObject> effect, float seconds, CancelToken token);

  Ref<Image> bg;
  Ref<SceneObject> ultraLucky;
  Ref<SceneObject> sTagEquipment;
  Ref<SceneObject> fxPurpleSuper;
  Ref<SceneObject> fxPurpleNormal;
  Ref<SceneObject> GachaCardEpic;
  Ref<SceneObject> PurpleAnticipation;
  Ref<SceneObject> FXHeroRare;
  Ref<SceneObject> FXHeroUnCommon;
  float delayDisableFXPurple = 0;
  float delayDisableFXPurpleNormal = 0.1f;
  Ref<Animator> animator;
  AnimatorController controller1;
  AnimatorController controller2;  // of a lucky card
  FIELDS(UIGachaCard, bg, ultraLucky, sTagEquipment, fxPurpleSuper, fxPurpleNormal, GachaCardEpic, PurpleAnticipation,
         FXHeroRare, FXHeroUnCommon, delayDisableFXPurple, delayDisableFXPurpleNormal, animator, controller1,
         controller2)

  CancelSource _cancellationTokenSource;
};

/// Whether a result is among the rare ones: a large pack of shards, or equipment above Rare.
bool IsLuckyResult(const BaseItem& item);

/// The colour of its rarity.
Color GlowOf(const BaseItem& item);

/// A grid of cards that turn over one after the other.
class UITotalGachaItem : public Component {
 public:
  void SetData(ItemList items, bool canDelay, bool canShowFX);
  /// Whether every card has turned over.
  bool IsShowAll() const;
  /// Turns all the cards over at once.
  void ShowAll(bool canShowFX);
  void OnBind() override;
  void OnCreate() override;

 protected:
  virtual void SetActive(UIGachaCard& go, bool active) { go.Owner().SetActive(active); }
  /// The cards that this many results take, in their order.
  virtual std::vector<Ref<UIGachaCard>> SelectCards(int count) { return items; }

  std::vector<Ref<UIGachaCard>> items;  // those below it, unless its template lists them
  float timeDelay = 0.5f;               // between two cards
  float timeBonusSpecicalSFX = 1;       // until the sound of a lucky one
  FIELDS(UITotalGachaItem, items, timeDelay, timeBonusSpecicalSFX)

 private:
  void HandleOnOpen(Ref<UIGachaCard> card);
  Task<> PlayOpenSound(bool isLucky) const;

  ItemList datas;
  std::vector<Ref<UIGachaCard>> itemCardSelects;
};

/// Two rows of five, which share the results evenly. Each card has a place of its own, its parent.
class UITotalGachaItemRows : public UITotalGachaItem {
 private:
  void SetActive(UIGachaCard& go, bool active) override;
  std::vector<Ref<UIGachaCard>> SelectCards(int count) override;
  FIELDS(UITotalGachaItemRows)
};
