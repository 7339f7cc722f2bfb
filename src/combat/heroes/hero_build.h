#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "domain/records/user_models.h"

class IAgentAttributes;
class ItemState;
enum class MasteryType;
struct SkillTreeItem;

/// What a hero has grown by: the player's own from the saved data, an arena fighter's from a stored record. A gap in a
/// table is logged, and costs the hero only the bonus that it concerns.
struct HeroBuild {
  /// The promotion bonuses of one hero: those for every hero, those for himself alone, or both.
  struct Promotion {
    int heroId = 0;
    int level = 0;
    std::optional<bool> forAllHeroes{};
  };
  struct Piece {
    std::shared_ptr<ItemState> item;
    int level = 0;
  };
  using MasteryLevels = std::function<int(MasteryType)>;

  /// What a mastery adds to the item's main stat.
  static float GetBonusMastery(ItemState& item, int level, const MasteryLevels& levelOf);
  /// Throws for a node that the hero's tree lacks.
  static const SkillTreeItem& SkillNode(int heroId, int node);
  static void AddSkillNode(IAgentAttributes& stats, const SkillTreeItem& node, std::string source);

  /// Runes and artifacts come after it, through their handlers.
  void AddTo(IAgentAttributes& stats) const;

  UserHeroModels Hero;
  std::vector<Promotion> Promotions;
  std::vector<Piece> Equipment;
  MasteryLevels MasteryLevel;

 private:
  void SetBaseStats(IAgentAttributes& stats) const;
  static void PromoteStat(IAgentAttributes& stats, const Promotion& promotion);
  void AddEquipment(IAgentAttributes& stats, const Piece& piece) const;
  void CheckAndAddMasteryAttribute(IAgentAttributes& stats, MasteryType type) const;
  void CheckAndAddSkillTree(IAgentAttributes& stats) const;
};
