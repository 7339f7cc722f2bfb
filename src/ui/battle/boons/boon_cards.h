#pragma once

#include <functional>

#include "combat/boons/boon.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Button;
class Image;
class ImpulseSource;
class Label;

/// The card of a boon on offer.
class UIBoon : public Component {
 public:
  void SetData(BoonPtr boon, std::function<void(BoonPtr)> click);
  /// It stays while the card is hidden.
  const BoonPtr& Config() const { return config; }

  void OnCreate() override;

 private:
  Task<> PlayAppearance(bool special);

  Ref<Image> icon;
  Ref<Label> textName;
  Ref<Label> textNameLong;
  Ref<Label> textDetail;
  Ref<Button> buttonClick;
  Ref<Image> bgCover;
  std::vector<Ref<Image>> iconElement;
  Ref<SceneObject> goDuo;
  Ref<SceneObject> goFxDuo;
  Ref<SceneObject> goSuper;
  Ref<SceneObject> goFxSuper;
  Ref<SceneObject> goFxAppearNormal;
  Ref<SceneObject> goFxAppearSpecial;
  float TimeDelayAppear = 0;
  float TimeDelayDisable = 0;  // how long the appearance effect stays
  FIELDS(UIBoon, icon, textName, textNameLong, textDetail, buttonClick, bgCover, iconElement, goDuo, goFxDuo, goSuper,
         goFxSuper, goFxAppearNormal, goFxAppearSpecial, TimeDelayAppear, TimeDelayDisable)

  std::function<void(BoonPtr)> onClick;
  BoonPtr config;
};

/// A row of cards, of which the player takes one.
class UISelectBoon : public Component {
 public:
  /// `close` runs once the pick has been announced. It may be empty.
  void SetData(const BoonList& boons, std::function<void()> close = {});
  /// Only the first pick of an offer counts.
  void HandleOnClickBoon(BoonPtr boon);

  /// The flash on the hero, and the sound, with which any boon is taken.
  static void ShowTaken(const Boon& boon);

  void OnBind() override;

 private:
  void Report(const Boon& picked) const;

  std::vector<Ref<UIBoon>> uiBoons;  // each in a parent of its own
  Ref<ImpulseSource> impulseSource;  // that of its own object, unless set
  FIELDS(UISelectBoon, uiBoons, impulseSource)

  std::function<void()> onClose;
  bool isPicked = false;
};
