#pragma once

#include "ui/framework/buttons/base_button.h"

struct HeroCollectionItem;

/// Unlocks a hero with his own shards, and as many of those that fit any hero as are missing.
class UIButtonUnlockHero : public BaseButton {
 public:
  /// Told of every press: whether the hero could be unlocked.
  using UnlockAction = std::function<void(bool)>;

  /// Ends when the shard's icon shows.
  Task<> SetData(int heroId, const HeroCollectionItem& config, UnlockAction onUnlockHero);
  void HandleOnClick() override;
  using BaseButton::SetActiveButton;
  void SetActiveButton(bool isActive, bool canClick = false, bool isColorDefault = true) override;

 private:
  void OnUnlockHero();
  static void OnFinishShowPopupNewHero(int heroId);

  bool CanUnlockHero = false;  // otherwise it only tells its owner
  Ref<Image> ImageLock;
  Color colorUnlock = Color::kWhite;
  Color colorLock = Color::kWhite;
  Ref<Label> textUnlockHero;
  Ref<Image> iconHeroShard;
  FIELDS(UIButtonUnlockHero, CanUnlockHero, ImageLock, colorUnlock, colorLock, textUnlockHero, iconHeroShard)

  UnlockAction _onUnlockHero;
  bool _canUnlockHero = false;
  int _heroId = 0;
  ItemPtr _itemSpent;
  ItemPtr _itemSpentAll;
};
