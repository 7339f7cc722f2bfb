/*
 * Runs the screens that present what a summon brought. The base class keeps a page index: each tap
 * moves it on, the position after the last page shows everything in one grid, and a tap there
 * closes the window. Subclasses supply the pages, may hold a tap back while something is still
 * playing, and use OnTotal to present new heroes. They must fill their pages before the first
 * GoTo, which reads the page count at once.
 */
#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/cloud/cloud_save.h"
#include "meta/heroes/ui_unlock_hero_gacha.h"
#include "meta/summons/result_cards.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/windows/base_menu.h"

/// What was won, page by page, and then all of it. A tap goes on, and the last one closes it.
class SummonResultScreen : public BaseMenu {
 public:
  void OnCreate() override {
    buttonNext->onClick.Subscribe(this, &SummonResultScreen::HandleOnClickNext);
    // The page count itself is the index of the total, so skipping jumps straight there.
    buttonSkip->onClick.Subscribe(this, [this] { GoTo(PageCount()); });
  }

 protected:
  virtual int PageCount() const = 0;
  virtual void ShowPage(int page) = 0;
  virtual void HidePages() = 0;
  virtual bool CanGoOn() const { return true; }
  /// A tap while it cannot.
  virtual void OnHurried() {}
  std::string MusicName() const override { return "Summons"; }
  virtual ItemList AllItems() const = 0;
  virtual void OnTotal() {}

  // With 3 pages, page 0 leaves 2 remaining, page 2 leaves 0 and is still a page, and 3 gives -1,
  // which is the total. With no pages at all, GoTo(0) shows the total.
  void GoTo(int page) {
    index = page;
    const int remaining = PageCount() - index - 1;
    const bool isTotal = remaining < 0;
    textTap->SetKey({"common", isTotal ? "tab_to_close" : "tab_to_continues"});
    textItemRemaining->SetText(
        LocalizeUtils::GetLocalizeCommon("item_remaining", {Utils::ChangeColorOrange(ToText(std::max(0, remaining)))}));
    textItemRemaining->Owner().SetActive(!isTotal);
    buttonSkip->Owner().SetActive(!isTotal);
    TotalGachaItem->Owner().SetActive(isTotal);
    // ShowPage comes after the labels and buttons are set, so that a subclass can overrule them.
    if (!isTotal) return ShowPage(index);
    HidePages();
    // Without delay or effects, as the results have been shown or skipped by now.
    TotalGachaItem->SetData(AllItems(), false, false);
    OnTotal();
  }

  Ref<Label> textTap;
  Ref<Label> textItemRemaining;
  Ref<Button> buttonSkip;
  Ref<Button> buttonNext;
  Ref<UITotalGachaItem> TotalGachaItem;
  FIELDS(SummonResultScreen, textTap, textItemRemaining, buttonSkip, buttonNext, TotalGachaItem)

 private:
  void HandleOnClickNext() {
    if (index >= PageCount()) return ScreenNavigator::ContainerManager()->CloseWindow(this).Forget();
    CanGoOn() ? GoTo(index + 1) : OnHurried();
  }

  int index = 0;  // the page; their count while the total shows
};

/// The heroes whom a draw brought, one after the other.
class HeroReveals {
 public:
  // Has to run before the first GoTo, since a draw without pages reaches OnTotal at once.
  void Begin(std::vector<int> heroes, Ref<UIUnlockHeroGacha> reveal) {
    herosUnlock = std::move(heroes);
    UnlockHeroGacha = std::move(reveal);
    UnlockHeroGacha->Owner().SetActive(false);
  }
  /// False when nobody is left to be shown.
  bool ShowNext(std::function<void()> onClosed) {
    if (herosUnlock.empty()) return false;
    UnlockHeroGacha->Owner().SetActive(true);
    // Removes the hero before calling onClosed, so that the callback can call ShowNext again and
    // get the next one. With heroes 3 and 8, closing 3 brings up 8, and closing 8 makes ShowNext
    // return false. It refers to this object, which must outlive the reveal.
    const auto close = [this, onClosed] {
      UnlockHeroGacha->Owner().SetActive(false);
      herosUnlock.erase(herosUnlock.begin());
      onClosed();
    };
    UnlockHeroGacha->SetData(ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(herosUnlock.front()), close)
        .Forget();
    return true;
  }

 private:
  std::vector<int> herosUnlock;
  Ref<UIUnlockHeroGacha> UnlockHeroGacha;
};

/// One thing after the other. A single one comes out of its chest. Arguments: what was won, the heroes who joined, and
/// the name of the chest.
class PopupGachaItem : public SummonResultScreen {
 public:
  Task<> Initialize(Args args) override {
    datas = args.Get<ItemList>(0);
    reveals.Begin(args.GetOr<std::vector<int>>(1, {}), UnlockHeroGacha);
    // Set before GoTo, because ShowPage keeps the item back while it is true.
    isOpening = datas.size() == 1;
    title->SetActive(!isOpening);
    const std::string name = args.GetOr<std::string>(2, "gold");
    chestWhole->sprite = Sprite::Get("Gacha/chest_" + name);
    chestEmblem->sprite = Sprite::Get("Gacha/emblem_" + name);
    chestLid->sprite = Sprite::Get("Gacha/lid_" + name);
    chestBox->sprite = Sprite::Get("Gacha/box_" + name);
    GoTo(0);
    // Starts after GoTo, whose skip button and counter it hides again. The token also ends it when
    // the window's rental does.
    if (isOpening) OpenChest(opening.Renew() | RentalToken()).Forget();
    return SummonResultScreen::Initialize(args);
  }

 private:
  /// It shakes, and glows in the colour of what is in it.
  Task<> OpenChest(CancelToken token) {
    constexpr float kShakeSeconds = 0.7f, kGlowSeconds = 0.8f;
    goGachaItem->SetActive(false);
    buttonSkip->Owner().SetActive(false);
    textItemRemaining->Owner().SetActive(false);
    chest->SetActive(true);
    chestClosed->SetActive(true);
    chestOpen->SetActive(false);
    co_await DelayUnscaled(kShakeSeconds, token);
    chestClosed->SetActive(false);
    chestLight->color = GlowOf(*datas.front());
    chestOpen->SetActive(true);
    co_await DelayUnscaled(kGlowSeconds, token);
    TakeOut();
  }
  void TakeOut() {
    // Cleared first, or the ShowPage inside GoTo would return without showing the item. This
    // second GoTo(0) also brings back the skip button that OpenChest hid.
    isOpening = false;
    chest->SetActive(false);
    title->SetActive(true);
    GoTo(0);
  }
  bool CanGoOn() const override { return !isOpening; }
  void OnHurried() override {
    // A tap during the opening cuts it short. The cancel stops the waiting OpenChest, which would
    // otherwise call TakeOut a second time later.
    opening.Cancel();
    TakeOut();
  }

  int PageCount() const override { return static_cast<int>(datas.size()); }
  ItemList AllItems() const override { return datas; }
  void HidePages() override { goGachaItem->SetActive(false); }
  void ShowPage(int page) override {
    if (isOpening) return;
    goGachaItem->SetActive(true);
    // Overrules GoTo, which has just shown the counter: a single thing needs none.
    textItemRemaining->Owner().SetActive(datas.size() > 1);
    item->SetData(datas[page], 0, true, [] { SoundFXWrapper::PlaySFXGachaItemNormal(); }).Forget();
  }
  void OnTotal() override {
    // Calls itself after each closed reveal until no hero is left; the grid of all results stays
    // on behind them.
    reveals.ShowNext([this] { OnTotal(); });
  }

  Ref<UIGachaItem> item;
  Ref<SceneObject> goGachaItem;
  Ref<UIUnlockHeroGacha> UnlockHeroGacha;
  Ref<SceneObject> chest;
  Ref<SceneObject> chestClosed;
  Ref<SceneObject> chestOpen;
  Ref<Image> chestLight;
  Ref<Image> chestWhole;
  Ref<Image> chestEmblem;
  Ref<Image> chestLid;
  Ref<Image> chestBox;
  Ref<SceneObject> title;
  FIELDS(PopupGachaItem, item, goGachaItem, UnlockHeroGacha, chest, chestClosed, chestOpen, chestLight, chestWhole,
         chestEmblem, chestLid, chestBox, title)

  CancelSource opening;
  bool isOpening = false;
  ItemList datas;
  HeroReveals reveals;
};

/// Pages of cards. One can be left once all of its cards have turned over.
class CardPagesScreen : public SummonResultScreen {
 protected:
  int PageCount() const override { return static_cast<int>(pages.size()); }
  // OnHurried does nothing here, so a tap during the reveals is ignored. The skip button does not
  // ask and works at any time.
  bool CanGoOn() const override { return GachaItem->IsShowAll(); }
  // Switching the grid off also silences cards that have yet to turn over, since its HandleOnOpen
  // checks for this.
  void HidePages() override { GachaItem->Owner().SetActive(false); }
  void ShowPage(int page) override {
    GachaItem->Owner().SetActive(true);
    GachaItem->SetData(pages[page], true, true);
  }
  ItemList AllItems() const override {
    ItemList all;
    // Keeps the order of the pages, so the total lists the results as they were revealed.
    for (const ItemList& page : pages) all.insert(all.end(), page.begin(), page.end());
    return all;
  }

  std::vector<ItemList> pages;

 private:
  Ref<UITotalGachaItem> GachaItem;
  FIELDS(CardPagesScreen, GachaItem)
};

/// One page of cards. Argument: what was won.
class PopupGachaEquipmentListItem : public CardPagesScreen {
 public:
  Task<> Initialize(Args args) override {
    pages = {args.Get<ItemList>(0)};
    GoTo(0);
    return CardPagesScreen::Initialize(args);
  }

 private:
  FIELDS(PopupGachaEquipmentListItem)
};

/// Three pages of cards. Arguments: the pages, and the heroes who joined.
class PopupListGachaItem : public CardPagesScreen {
 public:
  Task<> Initialize(Args args) override {
    // All three lists are read without a fallback, so the caller passes each of them; the heroes
    // follow at position 3.
    pages = {args.Get<ItemList>(0), args.Get<ItemList>(1), args.Get<ItemList>(2)};
    reveals.Begin(args.GetOr<std::vector<int>>(3, {}), UnlockHeroGacha);
    _canSaveServer = false;
    GoTo(0);
    return CardPagesScreen::Initialize(args);
  }

  void OnDisable() override {
    // Saves when the window goes, and only if a hero was revealed. The exchange clears the flag,
    // so that disabling it again does not save twice.
    if (std::exchange(_canSaveServer, false)) Utils::SaveAllPlayerData(false);
  }

 private:
  void OnTotal() override {
    const bool isRevealing = reveals.ShowNext([this] { OnTotal(); });
    // Unlike PopupGachaItem, this hides the grid behind each reveal. The last call finds no hero
    // and turns it back on.
    TotalGachaItem->Owner().SetActive(!isRevealing);
    // Accumulated, because that last call returns false and would otherwise wipe out the earlier
    // true.
    _canSaveServer |= isRevealing;
  }

  Ref<UIUnlockHeroGacha> UnlockHeroGacha;
  FIELDS(PopupListGachaItem, UnlockHeroGacha)

  HeroReveals reveals;
  bool _canSaveServer = false;
};

REGISTER_COMPONENT(PopupGachaItem)
REGISTER_COMPONENT(PopupGachaEquipmentListItem)
REGISTER_COMPONENT(PopupListGachaItem)
