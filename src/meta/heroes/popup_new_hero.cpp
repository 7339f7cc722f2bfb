/*
 * Plays a hero's presentation and then closes by itself or on a tap, which is offered only once
 * the presentation has been set up. The caller's callback runs after the exit.
 */
#include "config/heroes/hero_collection.h"
#include "meta/heroes/ui_unlock_hero_gacha.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

/// Presents a hero whom the player has unlocked. Arguments: the hero, and what to do once it has closed.
class PopupNewHero : public BasePopup {
 public:
  Task<> Initialize(Args args) override {
    tapToClose->SetActive(false);
    callback = args.Get<std::function<void()>>(1);
    Reveal(*args.Get<const HeroCollectionItem*>(0)).Forget();
    return BasePopup::Initialize(args);
  }

  void DidPopExit(Args args) override {
    BasePopup::DidPopExit(std::move(args));
    // Emptied before the call, so that it runs once even if the callback leads back here.
    if (const auto onClosed = std::exchange(callback, nullptr)) onClosed();
  }

 private:
  // Takes the hero by value, because the coroutine goes on after its caller has returned.
  Task<> Reveal(HeroCollectionItem hero) {
    co_await unlockHero->SetData(std::move(hero), [this] { ForceClose().Forget(); });
    tapToClose->SetActive(true);
  }

  Ref<UIUnlockHeroGacha> unlockHero;
  Ref<SceneObject> tapToClose;
  FIELDS(PopupNewHero, unlockHero, tapToClose)
  std::function<void()> callback;
};

REGISTER_COMPONENT(PopupNewHero)
