#pragma once

#include <vector>

#include "arena/fighters/agent_factory.h"
#include "platform/core/scope.h"

struct UserItemModels;
struct UserModels;
struct UserValueData;

/// Builds the arena's heroes from stored records alone, without a look at the player's own progress. Its data is a
/// `HeroBattleData`.
class ArenaHeroFactory : public IAgentFactory {
 public:
  /// The passives need the battle's scope; stats do not.
  explicit ArenaHeroFactory(Ref<Scope> resolver = {}) : _resolver(std::move(resolver)) {}

  std::shared_ptr<IAgentAttributes> InitAgent(Data data, std::shared_ptr<const AttributePreset> preset) override;
  Task<> InitEquipmentPassive(Data data, Ref<IPassiveSourceHandler> passiveSource) override;
  Task<> InitRunePassive(Data data, Ref<IPassiveSourceHandler> passiveSource) override;

  /// Fills the set, and gives it back.
  static IAgentAttributes& GetHeroAttribute(const UserModels& userModels, IAgentAttributes& heroAttributes);
  static void ApplyRunes(IAgentAttributes& heroAttributes, const std::vector<UserItemModels>& runes);
  static void ApplyArtifacts(IAgentAttributes& heroAttributes, const std::vector<UserValueData>& artifacts);

 private:
  Ref<Scope> _resolver;
};
