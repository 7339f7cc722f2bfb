/*
 * Trades one boon for a share of maximum health. Attach stops the game through the base class,
 * draws a single boon from the configured ids and opens a popup with two callbacks. Both report
 * the choice and send the figure away; accepting also records and applies the price.
 */
#include "map/events/devil_stage.h"

#include "combat/attributes/agent_attributes.h"
#include "combat/attributes/attribute_modifier.h"
#include "combat/boons/boon_manager.h"
#include "combat/boons/boon_roll.h"
#include "combat/vitals/agent.h"
#include "config/core/config_utils.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(DevilGameEventStage)

namespace {
constexpr char kSource[] = "devil_event";
}

void DevilGameEventStage::Initialize(const GameEventStageConfig& config) {
  BaseEventStage::Initialize(config);
  // The terms come from the first DevilEventConfig entry, not from the config passed in.
  _config = ConfigUtils::GetDatabase<GameEventStageScriptableObject>()->DevilEventConfig.at(0);
}

Task<> DevilGameEventStage::Attach(Ref<IAgent> agent) {
  co_await BaseEventStage::Attach(agent);
  BoonList candidates =
      BoonExtensions::GetBoonManager(agent)->GetBoonCanRandomNormalWithSpecificConfig(_config.boonIds);
  const BoonList drawn = host->BoonRoller()->RandomBoons(nullptr, std::move(candidates), 1);
  if (drawn.empty()) {
    // Leaving is needed even without an offer: Dettach restarts the time that the base Attach
    // stopped, and releases the room.
    co_await Dettach();
    co_return Debug::LogError("DevilGameEventStage not found boon available");
  }

  const Ref self(this);
  // The loss is cut to a whole number: a maximum of 250 with a share of 0.25 gives 62, not 62.5.
  const PopupDevilEventDataSource offer{
      .hpLose = static_cast<int>(agent->Attributes()->GetMaxHealth() * _config.hpLose),
      .boonId = drawn.front(),
      .onSkip = [self] { self->OnSkipConstract(); },
      .onClaim = [self](const BoonPtr& boon) { self->OnAcceptConstract(*boon); },
  };
  co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupDevilEventStage", {offer});
}

void DevilGameEventStage::OnAcceptConstract(const Boon& boon) {
  ReportChoice(kSource, boon.DbKey());
  // The share is a fraction and the modifier a percentage, so 0.25 becomes -25.
  const SerializeAttributeModifier price{AttributeType::HealthMax, MathOperation::AddPercent, _config.hpLose * -100};
  // The price is kept in the run's battle data as well as attached to the present hero below.
  _battleData->_attributeRuntimeInGame->push_back(price);
  _currentAgent->Attributes()->AttachModifier(MakeModifier(price.Attribute, price.Operation, price.Value, this));
  Dettach().Forget();
}

void DevilGameEventStage::OnSkipConstract() {
  ReportChoice(kSource, -1);
  Dettach().Forget();
}
