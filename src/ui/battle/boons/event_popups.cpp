/*
 * Runs the offers made in event stages: the devil's boon for health and the valkyrie's blessings.
 * Each popup reads its data from the arguments, fills its widgets and then calls the shared
 * Initialize, which opens it to input. Picking and skipping both end in EventStagePopup::Answer,
 * which lets one answer through, reports it and closes the window.
 */
#include "ui/battle/boons/event_popups.h"

#include "domain/messages/boon_messages.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/battle/boons/boon_cards.h"
#include "ui/battle/boons/held_boons.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupDevilEventStage)
REGISTER_COMPONENT(UIValkyrieBoon)
REGISTER_COMPONENT(PopupValkyrieBoon)

Task<> EventStagePopup::Initialize(Args args) {
  // Doubles as the mark of an unanswered offer: Answer clears it and goes on only if it was still
  // set.
  dontHandleBackKey = true;
  SetInteractable(true);
  return BasePopup::Initialize(args);
}

void EventStagePopup::Answer(const std::function<void()>& report) {
  if (!std::exchange(dontHandleBackKey, false)) return;
  // Input goes off before the report and the closing, so the cards take no clicks meanwhile. An
  // empty report still closes the window.
  SetInteractable(false);
  if (report) report();
  Close();
}

void EventStagePopup::SetInteractable(bool interactable) { GetComponent<CanvasGroup>()->interactable = interactable; }

void PopupDevilEventStage::OnStart() { m_SkipBtn->AddListener(this, &PopupDevilEventStage::SkipHandler); }

Task<> PopupDevilEventStage::Initialize(Args args) {
  args.Read(data);
  RefreshUI();
  // The pick arrives over the bus, since RefreshUI gives the card row no close callback. The
  // subscription ends when the popup is disabled, so opening it again doesn't leave two handlers.
  Bus::Subscribe<BoonSelected>(this, &PopupDevilEventStage::SelectBoon).Until(DisableToken());
  return EventStagePopup::Initialize(args);
}

void PopupDevilEventStage::RefreshUI() {
  m_Boon->SetData({data.boonId});
  m_LoseHealthTxt->SetKey(m_LoseHpLocalize, {std::to_string(data.hpLose)});
}

void PopupDevilEventStage::OnClaimBoon(const BoonPtr& boon) {
  // The lambda may capture by reference because Answer runs it before returning.
  Answer([&] {
    if (data.onClaim) data.onClaim(boon);
  });
}

void UIValkyrieBoon::SetData(ValkyrieBoonConfig boon, PassiveRarityConfig config) {
  _boon = std::move(boon);
  _config = std::move(config);
  // The texts are filled now but stay hidden until End, or they would name the blessing while the
  // reel still spins.
  ShowParts<Label>({_titleTxt, _descriptionTxt}, false);
  _titleTxt->SetText(_config.GetTitle());
  _descriptionTxt->SetText(_config.GetDescription());
  isClickable = false;
  // Keeps SecondsUntilReady infinite while the reel spins. End then sets the real time: a stop at
  // 10 with a delay of 1 gives 11, so at 10.4 there is 0.6 left.
  clickableAt = Math::kInfinity;

  const Ref<IBlessingReel> reel = GetComponentInChildren<IBlessingReel>();
  ShowPart(_iconImg, !reel);
  // A rarity with the value 4 spins for 3 phases. The return matters: with a reel, End runs from
  // the callback and not at once.
  if (reel) return reel->Spin(_boon.id, static_cast<int>(_config.rarity) - 1, [this] { End().Forget(); });
  Utils::ShowSprite(_iconImg, Utils::GetSpriteAtlasBoon("Event_" + _boon.name)).Forget();
  End().Forget();
}

Task<> UIValkyrieBoon::End() {
  ShowParts<Label>({_titleTxt, _descriptionTxt}, true);
  clickableAt = Clock::UnscaledTime() + clickDelay;
  co_await DelayUnscaled(clickDelay, DestroyToken());
  isClickable = true;
}

double UIValkyrieBoon::SecondsUntilReady() const { return std::max(clickableAt - Clock::UnscaledTime(), 0.0); }

void UIValkyrieBoon::OnClicked() {
  // A click that comes too early is dropped, not kept for later.
  if (isClickable && pickDelegate) pickDelegate(_boon, _config.rarity);
}

Task<> PopupValkyrieBoon::Initialize(Args args) {
  args.Read(data);
  _boonCollected->SetData(CurrentBattle::HeldBoons());
  RefreshUI();
  return EventStagePopup::Initialize(args);
}

void PopupValkyrieBoon::RefreshUI() {
  ShowFirstParts(_boonUI, data.boons.size());
  // Bounded by both sizes: three cards and two boons fill slots 0 and 1, and surplus boons get no
  // card.
  for (size_t slot = 0; slot < std::min(_boonUI.size(), data.boons.size()); ++slot) {
    const ValkyrieBoonConfig& boon = data.boons[slot];
    _boonUI[slot]->SetData(boon, boon.GetRarity(data.rarity));
    // Binds this popup as the receiver; the card supplies the boon and rarity when it is clicked.
    _boonUI[slot]->pickDelegate = std::bind_front(&PopupValkyrieBoon::OnClickPick, this);
  }
}

void PopupValkyrieBoon::OnClickPick(const ValkyrieBoonConfig& boon, ItemRarity rarity) {
  Answer([&] {
    if (data.onPick) data.onPick(boon, rarity);
  });
}
