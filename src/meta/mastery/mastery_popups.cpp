/*
 * Shows one mastery in a popup, either its present bonus or the step it has just made. `ShowCard`
 * must come first in `Initialize`, because it finds the table entry and the player's record that
 * the bonus line reads. The info popup counts a running boost, while the upgrade popup compares
 * bare levels and reports back when it is disabled.
 */
#include "combat/heroes/mastery_bonus.h"
#include "config/core/config_utils.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/player/player_data.h"
#include "domain/records/mastery_record.h"
#include "meta/mastery/mastery_item.h"
#include "platform/ui/label.h"
#include "ui/framework/windows/base_popup.h"

namespace {

const MasteryScriptableObject& Table() { return *ConfigUtils::GetDatabase<MasteryScriptableObject>(); }

}  // namespace

/// What the two popups of a mastery share: its card and a line about its bonus. Argument: its type.
class MasteryPopup : public BasePopup {
 protected:
  void ShowCard(MasteryType type) {
    mastery = Table().GetMasteryItemData(type);
    userData = &PlayerData::Manager().MasteryRoamingData->GetMasteryItemUserData(type);
    textTitle->SetKey(mastery->name);
    // No click action is passed, and `isConfig` is true so that the card shows its face even at
    // level 0.
    item->SetData(*mastery, *userData, {}, true);
  }
  // Levels count from one and the stats from zero, so level 3 reads entry 2.
  float BonusAt(int level) const { return Table().GetStat(mastery->masteryType, level - 1); }

  Ref<Label> textTitle;
  Ref<Label> text;
  Ref<UIMasteryItem> item;
  FIELDS(MasteryPopup, textTitle, text, item)

  const MasteryItemData* mastery = nullptr;
  const MasteryItemUserData* userData = nullptr;
};

/// Tells what a mastery gives now.
class PopupMasteryInfo : public MasteryPopup {
 public:
  Task<> Initialize(Args args) override {
    ShowCard(args.Get<MasteryType>(0));
    // A boost is worth one level: a mastery at level 3 shows the bonus of level 4. One that is not
    // learned gets none.
    const int boost = MasteryBonus::IsBoostRunning() && userData->Level > 0 ? 1 : 0;
    text->SetText(DescribeMasteryBonus(*mastery, BonusAt(userData->Level + boost)));
    return BasePopup::Initialize(args);
  }
};

/// Celebrates a mastery that was learned or raised. Its second argument hears of the type when this has gone.
class PopupMasteryUpgraded : public MasteryPopup {
 public:
  Task<> Initialize(Args args) override {
    ShowCard(args.Get<MasteryType>(0));
    onClose = args.GetOr<std::function<void(MasteryType)>>(1, {});
    // The page raises the level before it opens this popup, so level 1 means that the mastery was
    // learned just now.
    const bool isFirst = userData->Level == 1;
    fxUnlock->SetActive(isFirst);
    fxUpgrade->SetActive(!isFirst);
    text->SetText(Describe(isFirst));
    SoundFXWrapper::PlaySFXBoonAppear();
    return BasePopup::Initialize(args);
  }

  void OnDisable() override {
    // The callback is taken out before it is called, so it runs at most once however often the
    // popup is disabled.
    if (const auto callback = std::exchange(onClose, {})) callback(mastery->masteryType);
  }

 private:
  std::string Describe(bool isFirst) const {
    const int level = userData->Level;
    // A first level has no earlier value to compare with. At level 3 the line goes from the bonus
    // of level 2 to that of level 3.
    return DescribeMasteryBonus(*mastery, BonusAt(level), isFirst ? std::nullopt : std::optional(BonusAt(level - 1)));
  }

  Ref<SceneObject> fxUnlock;
  Ref<SceneObject> fxUpgrade;
  FIELDS(PopupMasteryUpgraded, fxUnlock, fxUpgrade)
  std::function<void(MasteryType)> onClose;
};

REGISTER_COMPONENT(PopupMasteryInfo)
REGISTER_COMPONENT(PopupMasteryUpgraded)
