/*
 * Recomputes the attack and health shown for the arena's bots. FixPower walks four bot lists with
 * one factory, and FixBot builds each bot's stats from its record and writes the two results into
 * bot.Power.
 */
#include "arena/fighters/bot_powers.h"

#include "arena/fighters/arena_hero_factory.h"
#include "arena/fighters/hero_battle_data.h"
#include "combat/attributes/agent_attributes.h"
#include "platform/assets/assets.h"

namespace {

/// The preset of every hero's stats.
constexpr char kHeroPreset[] = "Stats_Hero";

}  // namespace

void BotPowers::FixPower(ArenaPvpBotProfileConfig& profiles) {
  // No scope is passed, since only stats are computed here.
  ArenaHeroFactory factory;
  for (auto* bots : {&profiles.m_SilverBot, &profiles.m_GoldBot, &profiles.m_DiamonBot, &profiles.m_ChallengeBot}) {
    FixBot(*bots, factory);
  }
}

void BotPowers::FixBot(std::vector<SerializeUserBotModels>& bots, IAgentFactory& factory) {
  for (SerializeUserBotModels& bot : bots) {
    // HeroBattleData trims its own copy, so the bot's stored build stays as it was.
    const auto attributes = factory.InitAgent(std::make_shared<HeroBattleData>(bot.ToUserModels()),
                                              Assets::Load<AttributePreset>(kHeroPreset));
    bot.Power = {.Attack = static_cast<int64_t>(attributes->GetModifiedValue(AttributeType::Attack)),
                 .Health = static_cast<int64_t>(attributes->GetModifiedValue(AttributeType::HealthMax))};
  }
}
