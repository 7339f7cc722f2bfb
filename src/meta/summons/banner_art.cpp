#include "app/game_data/game_data.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "foundation/logging/debug.h"
#include "meta/gacha/hero_summons.h"
#include "platform/animation/figure_graphic.h"
#include "platform/text/format.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/widgets/show.h"

/// The hero of a banner makes an entrance when he first shows, and then only stands there.
class CovernantOfEliteTimelineGacha : public Component {
 public:
  void OnEnable() override {
    _skeleton->figure.ClearTracks();
    ShowPart(_fx, !isPlayFinish);
    if (isPlayFinish) return Stand();
    _skeleton->figure.SetAnimation(0, _appear, false).completed.Subscribe(this, [this] {
      isPlayFinish = true;
      ShowPart(_fx, false);
      Stand();
    });
  }
  void OnDisable() override { isPlayFinish = true; }

 private:
  void Stand() { _skeleton->figure.SetAnimation(0, _idle, true); }

  Ref<SceneObject> _fx;
  Ref<FigureGraphic> _skeleton;
  std::string _appear;
  std::string _idle;
  FIELDS(CovernantOfEliteTimelineGacha, _fx, _skeleton, _appear, _idle)
  bool isPlayFinish = false;
};

/// For developers: logs how many openings of the hero banner a thousand players need for hero 9. It hides itself.
class CheatLogBannerHero : public BaseButtonExtendAction {
 public:
  void OnCreate() override { Owner().SetActive(false); }

  void OnClicked() override {
    PlayerData& player = PlayerData::Manager();
    GachaRoammingData scratch;
    std::swap(*player.GachaRoammingData, scratch);
    std::string report;
    if (CanDrop()) {
      for (int user = 0; user < kUsers; ++user) report += Format("User {0} {1}\n", user, CountOpenings());
    }
    std::swap(*player.GachaRoammingData, scratch);
    Debug::Log(report);
  }

 private:
  static constexpr int kHero = 9;
  static constexpr int kUsers = 1000;

  static bool CanDrop() {
    const HeroSummonBanner* row = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetHeroSummonData(kHero);
    return row && row->rate > 0 && std::ranges::count(GameSetup::Instance()->ListHeroActive, kHero) > 0;
  }
  /// Of a player who has never summoned.
  static int CountOpenings() {
    *PlayerData::Manager().GachaRoammingData = {};
    HeroBannerBoxGacha summon;
    const int needed = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(kHero).shardUnlock;
    int count = 0;
    for (int64_t shards = 0; shards <= needed; ++count) {
      for (const ItemPtr& item : summon.GetItems(GachaContext().Set(GachaContextKey::UsePity, true))) {
        if (item->ItemType == ItemType::HeroShard && item->DbKey == kHero) shards += item->Quantity;
      }
    }
    return count;
  }

  FIELDS(CheatLogBannerHero)
};

REGISTER_COMPONENT(CovernantOfEliteTimelineGacha)
REGISTER_COMPONENT(CheatLogBannerHero)
