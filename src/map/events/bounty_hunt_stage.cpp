/*
 * Runs a wheel whose winner is fixed before it is shown. Attach fills Datas from the table's wheel
 * for the run's world, picks the target and opens the popup; closing the popup leads to
 * OnAcceptConstract, which sends the figure away and passes the prize to the subclass's Grant. The
 * isWheelUp flag joins the two halves, since Dettach does nothing while it is set.
 */
#include "map/events/bounty_hunt_stage.h"

#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon.h"
#include "combat/boons/boon_roll.h"
#include "combat/vitals/agent.h"
#include "combat/vitals/agent_vitals.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/boon_messages.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/math/random.h"
#include "platform/text/number_text.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(ResourceBountyHuntGameEventStage)
REGISTER_COMPONENT(BuffBountyHuntGameEventStage)

namespace {
const GameEventStageScriptableObject& Table() { return *ConfigUtils::GetDatabase<GameEventStageScriptableObject>(); }
}  // namespace

Task<> BountyHuntGameEventStage::Attach(Ref<IAgent> agent) {
  const std::string name = TypeName(typeid(*this));
  Datas.clear();
  // This runs before the base Attach, so a failure leaves the time scale alone, and Dettach, with
  // isWheelUp still false, ends the event instead of holding the room.
  try {
    AddDatas();
    _target = Random::Pick(Datas);
  } catch (const std::exception&) {
    Log::Exception(name);
    return Dettach();
  }
  // The base call stores the hero that Grant needs, but also sets the time scale to 0, so the
  // scale must be set back after it, not before.
  BaseEventStage::Attach(agent).Forget();
  // The wheel keeps the hero still by itself.
  Clock::SetTimeScale(1);

  std::erase(Datas, _target);  // An equal kind of prize with another amount stays on the wheel.
  Debug::Log(name + " get reward: " + _target->ToString());
  // The winner is now the last entry: from A, B, C with B drawn, the popup receives A, C, B.
  Datas.push_back(_target);
  isWheelUp = true;
  const auto onClosed = [self = Ref(this)] {
    if (self) self->OnAcceptConstract();
  };
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync("PopupLuckyWheel", {PopupLuckyWheelData{.Datas = Datas, .OnClosed = onClosed}})
      .Forget();
  return {};
}

int BountyHuntGameEventStage::WheelIndex() const {
  int worldId = _battleData->WorldId;
  // Rewrites the local copy in place, so the battle data keep their own value.
  ConfigUtils::GetDatabase<CampaignScriptableObject>()->ConvertWorldIdFromWorldOrder(worldId);
  return worldId;
}

void BountyHuntGameEventStage::OnAcceptConstract() {
  // Must be cleared first, or Dettach would return without leaving and the room would go on
  // waiting.
  isWheelUp = false;
  Dettach().Forget();
  _target->Claim();
  Grant(*_target);
}

void ResourceBountyHuntGameEventStage::AddDatas() {
  // A world without a wheel makes at() throw, which Attach catches.
  for (const ResourceBountyHuntLuckyWheelItem& row : Table().ResourceHuntConfig.at(WheelIndex()).Config) {
    Add(std::make_shared<RuntimeResourceLuckyWheelItem>(row.Reward.GetBaseItem(), row.rate));
  }
}

void ResourceBountyHuntGameEventStage::Grant(const ILuckyWheelItem& prize) {
  // The host gets a clone, so the run's reward is a separate object from the wheel's entry.
  host->AddReward(dynamic_cast<const RuntimeResourceLuckyWheelItem&>(prize).Data->Clone<BaseItem>());
}

void BuffBountyHuntGameEventStage::AddDatas() {
  for (const BuffBountyHuntLuckyWheelItem& row : Table().BuffHuntConfig.at(WheelIndex()).Config) {
    // Read now, so that the wheel never lands on something that cannot be given.
    if (row.name == BuffBountyHuntType::Heal) Parse<float>(row.data);
    if (row.name == BuffBountyHuntType::Exp) Parse<int>(row.data);
    Add(std::make_shared<RuntimeBuffBountyHuntLuckyWheelItem>(row));
  }
}

void BuffBountyHuntGameEventStage::Grant(const ILuckyWheelItem& prize) {
  const auto& buff = dynamic_cast<const RuntimeBuffBountyHuntLuckyWheelItem&>(prize);
  AgentVitals& vitals = *_currentAgent->Vitals();
  switch (buff.type) {
    case BuffBountyHuntType::Heal:
      // The parameter is a percentage of maximum health: 30 with a maximum of 200 heals 60.
      return vitals.AddHealth(vitals.GetHealthMax() * Parse<float>(buff.param) / 100);
    case BuffBountyHuntType::Exp:
      return host->LearnExp(Parse<int>(buff.param));
    case BuffBountyHuntType::RandomBoon:
      return GrantRandomBoon();
  }
}

void BuffBountyHuntGameEventStage::GrantRandomBoon() {
  const BoonPtr boon =
      host->BoonRoller()->GetRandomBoonsExceptTypes(_battleData, 1, {BoonTypeTag::Duo, BoonTypeTag::Super}).at(0);
  Bus::PublishAsync(BoonSelected{.BoonId = boon->DbKey(), .boonIncomeSource = BoonIncomeSource::UserSelected}).Forget();
  SoundFXWrapper::PlaySFXBoonTaken();
  _currentAgent->Vitals()->OnHealthChanged();
  ScreenNavigator::ContainerManager()->LoadToastGetBoon("ToastRewardBoon", boon).Forget();
}
