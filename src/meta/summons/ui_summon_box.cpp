/*
 * Sells and carries out the openings of one summon. Refresh sets the prices and lets ApplyRules
 * choose the visible buttons. A click handler then takes gems, keys or an ad and leads to Open,
 * which draws through GachaItem1, unlocks heroes, shows the result, reports it and saves. Rule,
 * GachaItem1, ApplyRules and OpenQuantity10 are the points where derived chests differ.
 * LastRewards holds the items of the latest purchase and must be filled before ShowResult reads
 * it.
 */
#include "meta/summons/ui_summon_box.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/summons/summon_table.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/rewards.h"
#include "foundation/logging/debug.h"
#include "meta/ads/ads_runtime.h"
#include "meta/gacha/gacha_draws.h"
#include "meta/gacha/gacha_handler.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "meta/gacha/pity.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/iap_controller.h"
#include "meta/summons/hero_unlocks.h"
#include "meta/summons/summon_rule.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr const char* kHeldColor = "F9C560";
constexpr int kNumberSize = 60;

std::string ShowHeld(int64_t held, int needed) {
  return Utils::GetProgresion(Utils::ChangeColor(ToText(held), kHeldColor), ToText(needed));
}

}  // namespace

void UISummonBox::Inject(Scope& scope) {
  gameData = scope.Resolve<GameData>();
  iapController = scope.Resolve<IAPController>();
}

void UISummonBox::OnStart() {
  Utils::PreLoadAtlas(Atlas::Gacha).Forget();
  // A box may come without some of its buttons, so missing ones are passed over here, and
  // ShowButton does the same.
  const auto listen = [this](const auto& button, auto action) {
    if (button) button->AddListener(this, action);
  };
  listen(buttonNormalGem1, [this] { HandleOnClickButtonGem1(); });
  listen(buttonNormalKey1, [this] { HandleOnClickButtonKey1(); });
  listen(buttonNormalGem10, [this] { OpenMany(false); });
  listen(buttonNormalKey10, [this] { OpenMany(true); });
  listen(buttonAdsNormal, [this] { HandleOnClickButtonAds(); });
  listen(buttonNormalRate, [this] { HandleOnClickButtonRate(); });
}

const SummonRule& UISummonBox::Rule() const { return SummonRule::Of(BannerType); }

std::shared_ptr<IGachaHandler> UISummonBox::Handler() const {
  return gameData->gachaFactory->GetGacha(BannerType, GachaId());
}

int UISummonBox::OpenQuantity10() const { return Rule().many; }

ItemPtr UISummonBox::Keys(int64_t count) const {
  return MakeItem(ItemType::GachaKey, count, static_cast<int>(KeySpentType));
}

ItemPtr UISummonBox::Gems(int64_t openings) const {
  // The cost in the table is for one opening: at a cost of 300, seven openings come to 2100 gems.
  return MakeItem(ItemType::Gem, openings * ConfigUtils::GetDatabase<GachaScriptableObject>()->GetCost(BannerType));
}

int64_t UISummonBox::HeldKeys() const {
  // Keys(0) serves only to name the currency by its type and id.
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(*Keys(0));
}

// Patterns with {0} get the id of the event's set. The others come out as they are.
std::string UISummonBox::Source(const char* pattern) const { return Format(pattern, GachaId()); }

Task<> UISummonBox::Refresh() {
  const int64_t held = HeldKeys();
  const int many = OpenQuantity10();
  ShowButton(buttonNormalGem1, 1, PriceText(*Gems(1)));
  ShowButton(buttonNormalKey1, 1, ShowHeld(held, 1));
  // The price covers just the keys that are missing: with 3 held of 10 it is that of 7 openings.
  // With 10 or more held it is that of all 10, which matches what OpenMany(false) then charges.
  ShowButton(buttonNormalGem10, many, PriceText(*Gems(held < many ? many - held : many)));
  ShowButton(buttonNormalKey10, many, ShowHeld(held, many));
  if (buttonAdsNormal) {
    // A box that has the ad button needs a rule with an ad, as the optional is read without a
    // check.
    if (const auto ads = gameData->GetAdsRuntime(*Rule().ad)) buttonAdsNormal->SetData(*ads, Ref<IRefresh>(this));
  }
  SetDescription();
  ApplyRules(held);
  return {};
}

void UISummonBox::ShowButton(const Ref<BaseButton>& button, int openings, const std::string& price) const {
  if (!button) return;
  button->SetText(LocalizeUtils::GetLocalizeCommon("open_format", {openings}));
  button->GetTransform().FindDescendant("Price")->Find("Label")->GetComponent<Label>()->SetText(price);
}

// Gem and key buttons replace one another in pairs. With a larger button of 10, no keys show both
// gem buttons, 4 keys show the single key button beside the larger gem button, and 12 keys show
// both key buttons.
void UISummonBox::ApplyRules(int64_t held) {
  const bool hasMany = held >= OpenQuantity10();
  ShowPart(buttonNormalGem1, held < 1);
  ShowPart(buttonNormalKey1, held >= 1);
  ShowPart(buttonNormalGem10, !hasMany);
  ShowPart(buttonNormalKey10, hasMany);
}

void UISummonBox::PreferKeys(int64_t held) {
  // The gem button appears only if there is no key and the gems suffice. A player with neither
  // sees the key button, whose handler then offers the purchase. The larger buttons are not
  // touched here.
  const bool paysWithGems = held < 1 && PlayerDataCurrencyExtension::CanSpentCurrency(*Gems(1));
  ShowPart(buttonNormalGem1, paysWithGems);
  ShowPart(buttonNormalKey1, !paysWithGems);
}

int UISummonBox::PityCount(int level) const {
  return PlayerData::Manager().GachaRoammingData->GetPityGacha(BannerType, level).QuantityPity;
}

// Besides returning the openings that remain, this moves the bar of that level, so AfterBox does
// so as well. At level 1 with the default interval of 50, a count of 12 sets the bar to 0.24 and
// returns 38. Each level asked for needs its own entry in pityBars, or at() throws.
int UISummonBox::Left(int level) const {
  const int interval = level == 0 ? Pity::kShortInterval : Rule().Pity2;
  const int count = PityCount(level);
  pityBars.at(level)->SetValue(static_cast<float>(count) / static_cast<float>(interval));
  return interval - count;
}

std::string UISummonBox::AfterBox(int level) const {
  const std::string left = Utils::ChangeColorYellow(Utils::ChangeSize(ToText(Left(level)), kNumberSize));
  return LocalizeUtils::GetLocalizeShop("after_box", {left});
}

// A popup can stay open while the sale behind it changes. The offer is therefore noted when the
// popup is made and compared when the player agrees, and a different one brings a toast in place
// of a payment. The check of self comes first because the wrapped callbacks hold a plain this,
// which must not be used once the box is gone.
std::function<void()> UISummonBox::WhileSold(std::function<void()> buy) const {
  return [buy = std::move(buy), self = Ref(this), offer = Offer()] {
    if (self && self->Offer() == offer) return buy();
    PopupUtility::ShowToast({"shop", "summon_has_changed"});
  };
}

void UISummonBox::PayAndOpen(const ItemPtr& price, const std::string& source, bool isOpenKey) {
  if (PopupUtility::Pay(price, source)) Open(1, source, isOpenKey);
}

void UISummonBox::HandleOnClickButtonGem1() {
  const ItemPtr price = Gems(1);
  // The gems are checked before the question is put, but they are taken only after consent, when
  // Pay has the last word.
  if (!PopupUtility::ConnectInternet() || !PopupUtility::CanSpentCurrency(price)) return;
  const auto confirm = WhileSold([this, price] { PayAndOpen(price, Source(Rule().sources.gem), false); });
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupUseGemToGacha", {price->Quantity, confirm}).Forget();
}

void UISummonBox::HandleOnClickButtonKey1() {
  if (!PopupUtility::ConnectInternet()) return;
  const std::string source = Source(Rule().sources.key);
  // With a key in hand there is no question to ask, and the opening counts as one paid by key.
  if (HeldKeys() > 0) return PayAndOpen(Keys(1), source, true);
  // The gems pay for the opening directly, and no key passes through the balance. Whether it still
  // counts as a spent key is up to the rule, and only EquipmentNormal says so. The price is fixed
  // now, so the player pays what the popup showed.
  const auto buy = [=, this, price = Gems(1)] { PayAndOpen(price, source, Rule().countsBoughtKeys); };
  PopupUtility::ShowPopupNotEnoughCurrency(Keys(1), Gems(1), WhileSold(buy));
}

void UISummonBox::OpenMany(bool byKeys) {
  if (!PopupUtility::ConnectInternet()) return;
  const int many = OpenQuantity10();
  // With 4 keys held of 10, missing is 6, and the player is asked to pay gems for 6 and give the 4
  // keys. Zero or less means that the keys suffice.
  const int64_t missing = many - HeldKeys();
  const SummonRule::Sources& sources = Rule().sources;
  // A larger button that opens just one, as in UIPanelChestSilver, is reported like the single key
  // button.
  const std::string source = Source(many == 1 ? sources.key : byKeys ? sources.keys : sources.topUp);
  const std::string buySource =
      Utils::BuyGachaKeyByGem(BannerType, BannerType == GachaBoxType::EquipmentEventBanner ? GachaId() : -1);
  if (missing <= 0) {
    // With enough keys the button decides: the key button takes keys, and the gem button takes
    // gems for the full number.
    if (PopupUtility::Pay(byKeys ? Keys(many) : Gems(many), byKeys ? source : buySource)) Open(many, source, byKeys);
    return;
  }
  const auto buy = [=, this, price = Gems(missing)] {
    // Since the player was asked, more keys may have come, and those stay. With fewer he is asked again.
    if (HeldKeys() < many - missing) return OpenMany(byKeys);
    // When no key was held, missing equals many and the second payment is skipped, since there
    // would be zero keys to take.
    if (!PopupUtility::Pay(price, buySource) || (missing < many && !PopupUtility::Pay(Keys(many - missing), source)))
      return;
    Open(many, source, byKeys && Rule().countsBoughtKeys);
  };
  PopupUtility::ShowPopupNotEnoughCurrency(Keys(missing), Gems(missing), WhileSold(buy));
}

void UISummonBox::HandleOnClickButtonAds() {
  // The reward comes after the ad, by which time the box may be gone, so the callback holds a Ref
  // and checks it. An ad opening never counts as a spent key.
  gameData->ShowAds(*Rule().ad, [self = Ref(this)] {
    if (self) self->Open(1, self->Rule().sources.ad, false);
  });
}

void UISummonBox::HandleOnClickButtonRate() const {
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync("PopupGachaRate", {static_cast<int>(BannerType), GachaId()})
      .Forget();
}

// Draws items without adding them to the player, unlike GachaItem1.
ItemList UISummonBox::GetGacha(bool usePity) {
  return Handler()->GetItems(
      GachaContext().Set(GachaContextKey::UsePity, usePity).Set(GachaContextKey::Season, GachaId()));
}

ItemList UISummonBox::GachaItem1(const std::string& source) {
  const auto context = GachaContext()
                           .Set(GachaContextKey::UsePity, true)
                           .Set(GachaContextKey::Source, source)
                           .Set(GachaContextKey::Season, GachaId());
  // Saving is put off because Open calls this once per opening and saves after the last.
  return Utils::AddRewards(Handler()->GetItems(context), source, {.showPopup = false, .saveNow = false});
}

void UISummonBox::TestGacha(int count) {
  for (int i = 0; i < count; ++i) {
    // The rewards are really added, though nothing is paid and no quest is triggered. Only the
    // equipment is logged.
    for (const ItemPtr& item : GachaItem1(ZQAnalyticsServiceSource::gacha_equipment_normal_gem_1)) {
      if (item->ItemType == ItemType::Equipment) Debug::Log(Utils::GetName(*item));
    }
  }
}

// Payment is the caller's duty and must be done by now. The result is kept twice: grouped by
// opening for ShowResult, and flat in LastRewards for the hero unlocks and the simpler popups.
void UISummonBox::Open(int count, const std::string& source, bool isOpenKey) {
  std::vector<ItemList> openings;
  LastRewards.clear();
  for (int i = 0; i < count; ++i) {
    // The reference is good only until the next emplace_back, which may move the lists, so it is
    // used up within the same round.
    const ItemList& won = openings.emplace_back(GachaItem1(source));
    LastRewards.insert(LastRewards.end(), won.begin(), won.end());
  }
  PlayerData& player = PlayerData::Manager();
  player.InventoryRoammingData->CheckAndInitCache();
  const std::vector<int> heroes = Utils::GetHeroUnlock(LastRewards);
  // Heroes are unlocked before the refresh and the popup, so that both find them already unlocked.
  for (const int hero : heroes) UnlockHeroWithShards(hero);

  Refresh().Forget();
  ShowResult(openings, heroes);
  Report(count, isOpenKey);
  OnAfterGacha(source);

  // The price, what it brought and the guarantees reach the file together.
  player.GachaRoammingData.Save();
  PlayerData::RequestSave();
  Utils::SaveAllPlayerData(false);
  Rule().offers ? iapController->CheckConditionBundle(*Rule().offers) : iapController->CheckConditionBundle();
}

// The shape of the result picks the popup. One item in all, or one opening of three parts, goes to
// PopupGachaItem. Several openings of three parts each go to PopupListGachaItem, and the rest to
// PopupGachaEquipmentListItem.
void UISummonBox::ShowResult(const std::vector<ItemList>& openings, const std::vector<int>& heroes) const {
  constexpr size_t kParts = 3;  // of a hero summon: currency, shards and essences
  const auto windows = ScreenNavigator::ContainerManager();
  // The number of items is the only sign of a hero summon here. A summon that gave three items of
  // another kind per opening would be shown in the same way.
  const bool hasParts = std::ranges::all_of(openings, [](const ItemList& won) { return won.size() == kParts; });
  if (LastRewards.size() == 1 || (openings.size() == 1 && hasParts)) {
    return windows->LoadScreenAsync("PopupGachaItem", {LastRewards, heroes, chest}).Forget();
  }
  if (!hasParts) return windows->LoadScreenAsync("PopupGachaEquipmentListItem", {LastRewards}).Forget();

  // Turns openings of three parts into three lists with one entry per opening: ten openings become
  // three pages of ten. The parts must come in the same order in each opening for a page to hold
  // one kind.
  ItemList pages[kParts];
  for (const ItemList& won : openings) {
    for (size_t part = 0; part < kParts; ++part) pages[part].push_back(won[part]);
  }
  LogShards(pages[1]);
  windows->LoadScreenAsync("PopupListGachaItem", {pages[0], pages[1], pages[2], heroes}).Forget();
}

void UISummonBox::Report(int count, bool isOpenKey) const {
  QuestManager& quests = *gameData->questManager;
  // The last argument is true for the final quest of the list alone, so the order in the rule
  // matters here too.
  for (const QuestType quest : Rule().quests) quests.Trigger(quest, count, {}, quest == Rule().quests.back());
  if (isOpenKey && Rule().countsKeys) quests.Trigger(QuestType::GachaKey, 1);
  // The rule names the counter by a pointer to member, which is added to in the player's record.
  // HeroEventBanner and Artifact have none and are skipped.
  if (Rule().opened) (*PlayerData::Manager().AnalyticsRoamingData).*Rule().opened += count;
}

REGISTER_COMPONENT(UISummonBox)
