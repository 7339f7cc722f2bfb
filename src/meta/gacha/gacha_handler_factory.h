#pragma once

#include <functional>
#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "meta/gacha/gacha_handler.h"
#include "platform/core/object.h"

/// Every summon that the player can open.
class GachaHandlerFactory : public Object {
 public:
  using HandlerPtr = std::shared_ptr<IGachaHandler>;

  static constexpr int kEventBannerSets = 4;

  /// Makes the handlers anew, for the gacha record that is loaded now. `addBonus` may put another in front of each.
  void Init(std::function<HandlerPtr(HandlerPtr)> addBonus = {});
  void AddGacha(HandlerPtr gacha);
  /// Null when there is no such summon.
  HandlerPtr GetGacha(GachaBoxType type, int id = 0) const;
  /// Whether any summon has a wishlist reward waiting.
  bool CanShowNotiWishlist() const;

  std::vector<HandlerPtr> handlers;

 private:
  std::map<std::pair<GachaBoxType, int>, HandlerPtr> m_Lookup;
  std::function<HandlerPtr(HandlerPtr)> addBonus;
};
