/*
 * Runs the main screen of the star event: its countdown, its milestones with their claims, and the
 * buttons to three popups. The controller arrives in ScreenEventStar::Initialize, and Refresh
 * passes it to UIEventStarMainQuest::Init, which draws the rows. Claims travel the other way: a
 * row claims its own milestone and then calls back, so that the whole list, the claim-all button
 * and the round are drawn again. A change of EventStarShard leads to the same redraw while the
 * list is enabled.
 */
#include "config/core/config_constants.h"
#include "config/core/localize_utils.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/event_star_record.h"
#include "meta/star_event/event_star_window.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/currency/currency_bar.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

/// A milestone in the list.
class UIEventStarMainQuestItem : public ListCell {
 public:
  /// `onClaimed` hears of a claim in this row.
  void SetData(std::shared_ptr<EventStarMainQuestRuntime> data, std::function<void()> onClaimed) {
    // A row can be given another milestone later, so each part is set for both outcomes, claimed
    // or not, and nothing of the former milestone stays visible.
    _data = std::move(data);
    _onClaimed = std::move(onClaimed);
    progression->SetValue(_data->GetPercentage());
    textProgression->SetText(_data->GetProgressText());
    ListBaseItem->SetData(_data->GetRewards());
    ListBaseItem->SetActiveClaimAndBlack(_data->IsClaimed());
    goCanClaim->SetActive(_data->CanClaim());
    ShowPart(waiting, !_data->IsClaimed());
    ShowPart(done, _data->IsClaimed());
  }

  void OnStart() override { buttonClaim->AddListener(this, &UIEventStarMainQuestItem::OnClickClaim); }

 private:
  // A press on a milestone that cannot be claimed does nothing, so the button itself may stay
  // pressable.
  void OnClickClaim() {
    if (!_data->CanClaim()) return;
    const auto refresh = _onClaimed;  // The claim may give this row to another milestone.
    _data->Claim(true);
    refresh();
  }

  Ref<ProgressBar> progression;
  Ref<Label> textProgression;
  Ref<UIListBaseItem> ListBaseItem;
  Ref<SceneObject> goCanClaim;
  Ref<BaseButton> buttonClaim;
  Ref<SceneObject> waiting;
  Ref<SceneObject> done;
  FIELDS(UIEventStarMainQuestItem, progression, textProgression, ListBaseItem, goCanClaim, buttonClaim, waiting, done)

  std::shared_ptr<EventStarMainQuestRuntime> _data;
  std::function<void()> _onClaimed;
};

/// The milestones, and the round that they are in.
class UIEventStarMainQuest : public Component {
 public:
  // May be called repeatedly: the new controller replaces the old one, and the list is redrawn at
  // once.
  void Init(std::shared_ptr<EventStarController> event) {
    controller = std::move(event);
    Refresh();
  }

  void OnStart() override {
    // The controller is looked up at the moment of the press, so a later Init is respected. Init
    // must have run before the first press.
    buttonClaimAll->AddListener(this, [this] { controller->MainQuest.ClaimAll([this] { Refresh(); }); });
  }
  void OnEnable() override {
    // The component can be enabled before the first Init, when there is no controller yet; Init
    // then does the first drawing.
    if (controller) Refresh();  // Summons in the shop earn stars too.
    // The subscription ends with the disable token, so enabling the list again does not leave two
    // handlers, each redrawing for the same change.
    Bus::Subscribe<ChangeCurrency>(this, [this](const ChangeCurrency& change) {
      if (controller && change.itemType == ItemType::EventStarShard) Refresh();
    }).Until(DisableToken());
  }

 private:
  void Refresh() {
    scroller->Show<UIEventStarMainQuestItem>(
        controller->MainQuest.MainQuests,
        [this](UIEventStarMainQuestItem& row, const auto& quest) { row.SetData(quest, [this] { Refresh(); }); });
    // One answer drives both the button and its notification mark, so the two cannot disagree.
    const bool claimable = controller->MainQuest.CanClaimMainQuest();
    buttonClaimAll->SetActiveButton(claimable);
    notiClaimAll->SetActive(claimable);
    // The stored loop counts from zero, so one is added for the player: with a stored 2 and a
    // maximum of 5, the text ends in "3/5".
    textRound->SetText(Format(
        "{0} {1}/{2}", LocalizeUtils::GetLocalizeCommon("with_colon", {LocalizeUtils::GetLocalizeEvent("round")}),
        controller->UserData().CurrentLoopMainQuests + 1, ConfigConstants::EventStarMaxMainQuestLoop));
  }

  Ref<PageList> scroller;
  Ref<Label> textRound;
  Ref<BaseButton> buttonClaimAll;
  Ref<SceneObject> notiClaimAll;
  FIELDS(UIEventStarMainQuest, scroller, textRound, buttonClaimAll, notiClaimAll)

  std::shared_ptr<EventStarController> controller;
};

/// The star event. Argument: `EventStarDataSource`.
class ScreenEventStar : public EventStarWindow<SeasonalScreen> {
 public:
  void OnStart() override {
    EventStarWindow::OnStart();
    const auto opens = [this](const Ref<BaseButton>& button, const char* report, const char* popup) {
      // The press handler copies the two strings, because the helper's parameters are gone by
      // then. It reads _controller through the screen instead, since OnStart only wires the
      // buttons and Initialize is what sets the controller.
      button->AddListener(this, [=, this] {
        ZQAnalyticsService::button_click(ButtonClickCategory::event_star, report, 0);
        ScreenNavigator::ContainerManager()->LoadModalAsync(popup, {_controller}).Forget();
      });
    };
    opens(_buttonTasks, ButtonClick::task, "PopupEventStarTask");
    opens(_buttonExchanges, ButtonClick::shop_exchange, "PopupEventStarExchangeShop");
    opens(_buttonPacks, ButtonClick::pack, "PopupEventStarPack");
    // These names must match the three passed to the buttons above; a popup that is opened but not
    // listed here is not preloaded by this call.
    ScreenNavigator::ContainerManager()
        ->PreLoadModals({"PopupEventStarTask", "PopupEventStarExchangeShop", "PopupEventStarPack"})
        .Forget();
  }

  // The controller is read before the base class takes over, so that it is already set for a
  // Refresh that follows from there.
  Task<> Initialize(Args args) override {
    args.Read(_controller);
    _eventToken->SetId(_controller.Controller->ID());
    return EventStarWindow::Initialize(args);
  }

 private:
  // Once the event is over, the countdown and the milestones are left as they last were. Until
  // then each refresh goes through Init, which also redraws the milestones.
  void Refresh() override {
    if (IsOver()) return;
    _timeRemain->SetTimeRemain(SecondsLeft(), UITimeRemain::FormatType::AutoFullLong);
    _mainQuest->Init(_controller.Controller);
  }

  Ref<UIEventStarMainQuest> _mainQuest;
  Ref<UITimeRemain> _timeRemain;
  Ref<UICurrencyItem> _eventToken;
  Ref<BaseButton> _buttonTasks;
  Ref<BaseButton> _buttonExchanges;
  Ref<BaseButton> _buttonPacks;
  FIELDS(ScreenEventStar, _mainQuest, _timeRemain, _eventToken, _buttonTasks, _buttonExchanges, _buttonPacks)
};

REGISTER_COMPONENT(UIEventStarMainQuestItem)
REGISTER_COMPONENT(UIEventStarMainQuest)
REGISTER_COMPONENT(ScreenEventStar)
