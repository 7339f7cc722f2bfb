#pragma once

#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"
#include "support/battle_test.h"

/// A battle with a hero who holds no boons yet.
class BoonTest : public BattleTest {
 protected:
  BoonTest() {
    scope->Register<BattleData>();
    battle = scope->Resolve<BattleData>();
    hero = SpawnHero();
    boons = hero->boonManager;
  }

  /// The first three runs are the guided ones.
  void StartRun(int runCount, ElementalTag without = ElementalTag::Normal) {
    Player().CampaignRoammingData->runCount = runCount;
    boons->Init(without);
  }

  /// As the level-up popup does.
  void Pick(const std::vector<int>& ids) const {
    for (const int id : ids) Bus::Publish(BoonSelected{id, true, BoonIncomeSource::UserSelected, hero});
  }

  static std::vector<int> Ids(const BoonList& list) {
    std::vector<int> ids;
    for (const BoonPtr& boon : list) ids.push_back(boon->DbKey());
    return ids;
  }
  bool Offers(int id) const { return std::ranges::count(Ids(boons->GetBoonCanRandomNormal()), id) > 0; }

  Ref<BattleData> battle;
  Ref<Hero> hero;
  Ref<BoonManager> boons;
};
