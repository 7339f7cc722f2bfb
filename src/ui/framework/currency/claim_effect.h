#pragma once

#include "config/core/base_item.h"
#include "foundation/helpers/singleton.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/draw/sprite.h"

class Image;

/// One flying icon of a claim effect.
class EffectClaimItem : public Component {
 public:
  void SetData(Sprite sprite);

 private:
  Ref<Image> image;
  FIELDS(EffectClaimItem, image)
};

/// Copies of a reward's icon burst out where it was won, and fly one after another to the bar that counts it.
class UIEffectClaim : public Singleton<UIEffectClaim> {
 public:
  /// The places are on the screen. Plays may overlap.
  void PlayEffect(Vec3 positionTarget, const ItemPtr& item, Vec3 start, int amount) {
    Play(positionTarget, item, start, amount).Forget();
  }
  /// A hidden icon, or a new one.
  Ref<EffectClaimItem> GetItem();
  Task<> MoveCoinTask(Ref<EffectClaimItem> coinInstance, Vec3 pos);

 private:
  Task<> Play(Vec3 positionTarget, ItemPtr item, Vec3 start, int amount);

  Vec2 offset{1, 1};  // how far the icons scatter each way
  AssetRef iconTemplate = "EffectClaimItem";
  FIELDS(UIEffectClaim, offset, iconTemplate)
  std::vector<Ref<EffectClaimItem>> _itemsCache;
};
