/*
 * Drives the hero summons: the normal box with its tutorial, and the banner with featured heroes.
 * The tutorial's progress lives partly in the saved Lesson record and partly in the box, and
 * RunTutorial weighs both whenever the box is enabled. A summon or a tutorial callback moves it on
 * through FinishTutorial. The banner's Refresh sets the glow and the title of the featured hero
 * before the shared banner refresh runs.
 */
#include "meta/summons/hero_boxes.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/game_data/game_data.h"
#include "meta/summons/summon_rule.h"
#include "platform/core/scope.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "server/title/server_manager.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/base_menu.h"

namespace {

using enum ETutorialCategory;

// The order of these steps matters, since the code compares them: a saved step above kOpenStep
// means that the way back is finished too.
constexpr int kOpenStep = 2;
constexpr int kBackStep = 3;
constexpr int kTutorialEnd = 4;
constexpr int kFeatured = 2;

FeatureTutorialUserData& Lesson() { return PlayerData::Manager().FeatureTutorialRoamingData->Get(Hero_Gacha); }

// isDone is set even after the opening step, so it does not mean that the whole tutorial is over;
// the saved step tells how far it went.
void Finish(int step) {
  Lesson().isDone = true;
  Lesson().step = step;
  Lesson().SaveData();
}

std::string DescribeHeroGuarantee(const std::string& when) {
  return LocalizeUtils::GetLocalizeShop("guarantee_10", {Utils::ChangeColor(when, Utils::ColorWhite)});
}

}  // namespace

void UIShopHeroBox::Inject(Scope& scope) {
  UISummonBox::Inject(scope);
  sFeatureTut = scope.Resolve<IFeatureTutorialService>();
}

void UIShopHeroBox::OnDisable() {
  // The request is reset only if this box ran the tutorial and it is still the current one, so
  // closing the box does not cancel a different tutorial.
  if (isRunFirstTutorial && sFeatureTut->IsCurrentTut(Hero_Gacha)) sFeatureTut->ResetRequest();
  isRunFirstTutorial = false;
}

void UIShopHeroBox::SetDescription() { textNormalDesc->SetText(DescribeHeroGuarantee(AfterBox(0))); }

void UIShopHeroBox::OnAfterGacha(const std::string& source) {
  // A summon paid for with an ad does not move the tutorial on.
  if (source == Rule().sources.ad) return;
  FinishTutorial(kOpenStep);
  sFeatureTut->ResetRequest();
}

// For a new player currentTutId is 2, so the opening step is requested. Finishing it saves step 2,
// clears isTriggerTutBack and raises the ID to 3, so the next enable requests the way back. That
// one saves step 4 and sets the flag, after which this returns early. A new box starts with the
// flag set, so a lesson already saved as done is not resumed.
void UIShopHeroBox::RunTutorial() {
  if (!Utils::IsUnlockFeature(EFeature::Upgrade) || (Lesson().isDone && isTriggerTutBack)) return;
  isRunFirstTutorial = true;
  // Further summons keep raising currentTutId, so the step is capped at the last one that can be
  // requested.
  TutorialRequest request{.feature = Hero_Gacha, .step = std::min(currentTutId, kBackStep), .view = GetTransform()};
  if (!isTriggerTutBack && currentTutId > kOpenStep && Lesson().step <= kOpenStep) {
    request.step = kBackStep;
    request.view = GetComponentInParent<BaseMenu>()->GetTransform();
    request.isSkipTrigger = true;
    // The box may be gone when the tutorial answers, so the reference is checked first. The saved
    // record does not belong to the box and is completed either way.
    request.callback = [self = Ref(this)](const TutorialRequest&) {
      if (self) self->isTriggerTutBack = true;
      Finish(kTutorialEnd);
    };
  } else {
    request.handSignHorizontal = false;
    request.callback = [self = Ref(this)](const TutorialRequest&) {
      if (self) self->FinishTutorial(kOpenStep);
    };
  }
  sFeatureTut->RequestTutorial({request}).Forget();
}

// Once the saved step is past kOpenStep nothing is written, so a later summon cannot set a
// finished tutorial from 4 back to 2.
void UIShopHeroBox::FinishTutorial(int stepFinish) {
  isTriggerTutBack = Lesson().isDone && Lesson().step > kOpenStep;
  if (!isTriggerTutBack) Finish(stepFinish);
  ++currentTutId;
}

// Without a server config the title is hidden and its countdown and picture are left alone.
void UIHeroRateUpTitle::Setup(int heroRateUp, HeroBannerController& controller, Ref<IRefresh> refres) {
  const bool isUp = controller.GetServerConfig().has_value();
  Owner().SetActive(isUp);
  if (!isUp) return;
  m_TimeRemain->SetEndTimeCallback(std::move(refres));
  m_TimeRemain->SetTimeRemain(controller.GetTimeRemain(), "", TimeRemainFormatType::AutoFullLong);
  Utils::ShowSprite(m_HeroRateUpImg, Utils::GetIcon(ItemType::HeroShard, heroRateUp)).Forget();
}

Task<> UIShopBoxHeroBanner::Refresh() {
  const auto featured = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetHeroesSummonData(kFeatured);
  const bool isUp = ServerManager::Instance()->HeroBanner.IsActive();
  // Effects are switched off as well as on, so a hero who is no longer featured stops shining at
  // the next refresh.
  for (const HeroRateUpUI& hero : listUIEffect) {
    hero.effects->SetActive(isUp && std::ranges::count(featured, hero.heroId, &HeroSummonBanner::heroId) > 0);
  }
  // The title shows the first featured hero, so the table must hold at least one, even while no
  // banner is up.
  rateUpTitle->Setup(featured.front()->heroId, *gameData->HeroBanner, this);
  return UIShopBoxBanner::Refresh();
}

// Gives the end of the festival in Unix seconds, or 0 when there is none.
int64_t UIShopBoxHeroBanner::Offer() const {
  const std::optional<BaseEvent>& festival = gameData->HeroBanner->GetServerConfig();
  return festival ? festival->EndDate.ToUnixSeconds() : 0;
}

std::string UIShopBoxHeroBanner::Describe(int level) const {
  if (level == 0) return DescribeHeroGuarantee(AfterBox(0));
  return LocalizeUtils::GetLocalizeShop("gacha_hero_banner_desc",
                                        {Utils::ChangeColorYellow(EnumName(ItemTier::SS)), AfterBox(level)});
}

// The box is constructed with the HeroBanner type, so the rule of the event has to be chosen here
// separately.
const SummonRule& UIShopBoxHeroEventBanner::Rule() const { return SummonRule::Of(GachaBoxType::HeroEventBanner); }

REGISTER_COMPONENT(UIShopHeroBox)
REGISTER_COMPONENT(UIHeroRateUpTitle)
REGISTER_COMPONENT(UIShopBoxHeroBanner)
REGISTER_COMPONENT(UIShopBoxHeroEventBanner)
