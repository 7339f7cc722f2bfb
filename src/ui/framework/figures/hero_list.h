#pragma once

#include "ui/framework/widgets/base_enhanced_scroller.h"

class Button;
class Image;
class Label;
class PlayerData;

/// A hero's card: portrait, level, stars and marks.
class UIHero : public ListCell {
 public:
  using HeroAction = std::function<void(int)>;

  /// `playerData` is another player's, to show how that one has the hero.
  void SetData(int id, bool selected, HeroAction action = {}, bool showNoti = false, PlayerData* playerData = nullptr);
  int HeroId() const { return heroId; }

  void OnStart() override;

 private:
  void HandleClick();

  Ref<Image> icon;
  Ref<Image> rarity;
  Ref<Image> rarityTier;
  Ref<Image> element;
  Ref<SceneObject> isSelect;
  Ref<Label> textLevel;
  std::vector<Ref<SceneObject>> stars;
  Ref<SceneObject> goLock;
  Ref<SceneObject> noti;  // may carry a UIListNoti
  Ref<SceneObject> tagNotiNew;
  Ref<Button> buttonClick;
  FIELDS(UIHero, icon, rarity, rarityTier, element, isSelect, textLevel, stars, goLock, noti, tagNotiNew, buttonClick)
  HeroAction onClick;
  int heroId = 0;
  bool isMine = true;
};

/// The cards of all heroes, by rarity. It opens where the selected one is in view. It does not change its selection by
/// itself: its owner sets the data anew.
class UIListHero : public BaseEnhancedScroller {
 public:
  UIListHero() { cellViewSize = 200; }

  void SetData(int heroIdSelect, UIHero::HeroAction action, bool showNoti);
  /// Loads the list the first time, and from then on redraws the cards in view.
  void Init() override;
  /// Empty unless the card is in view.
  Ref<SceneObject> GetHero(int id) const;
  void SetZeroNormalizePos();
  Task<> JumpToIndex(int v);

  void OnEnable() override { _isOpening = true; }
  void OnFrame() override;

  int CountData() const override { return static_cast<int>(_lstHeroID.size()); }
  void SetDataItem(Ref<ListCell> card, int dataIndex) override { Fill(card, dataIndex, _showNoti); }

 private:
  void Fill(const Ref<ListCell>& card, int dataIndex, bool showNoti);
  /// With their badges, whatever `SetData` said.
  void RedrawCards();
  void RevealSelected();

  Ref<SceneObject> goNext;  // optional: there is more to the right
  FIELDS(UIListHero, goNext)

  int heroIdSelected = 0;
  UIHero::HeroAction onClick;
  std::vector<int> _lstHeroID;
  bool _isInit = false;
  bool _isOpening = true;  // it has come in, and waits for its data
  bool _isRevealDue = false;
  bool _showNoti = false;
};
