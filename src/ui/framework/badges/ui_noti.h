#pragma once

#include <string>
#include <vector>

#include "platform/core/scope.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "ui/framework/badges/noti_type.h"

class IFeatureTutorialService;

/// The red dot on a button, a tab or a card. It shows while any of its kinds holds (see `BadgeRules`), and looks again
/// when the player's data may have changed, but only once a frame. It is dark on the tab that is open, and while the
/// hand of a lesson shows the way in its window.
class UINoti : public Component {
 public:
  void SetData(int contextId);
  void SetData(std::vector<NotiType> badges);
  void SetData(std::string context);
  void Refresh() { isDue = true; }
  /// Whether something waits, though the dot may be dark.
  bool IsLit() const { return isLit; }

  bool CanShowBadge(NotiType type);
  bool CanShowBadge(const std::vector<NotiType>& badgeTypes);

  /// For the rules. It throws if there is no such service.
  template <class T>
  Ref<T> Service() const {
    return scope->Resolve<T>();
  }

  void Inject(Scope& injected) override;
  void OnBind() override;
  void OnEnable() override;
  void OnLateFrame() override;

  std::vector<NotiType> notiTypes;
  // What kinds that concern one thing are about: a hero, a day, a world's chest, a product, and so on.
  int id = 0;
  int id2 = 0;
  std::string value;
  Ref<SceneObject> goNoti;  // the dot; the first child, unless it is set
  FIELDS(UINoti, notiTypes, id, id2, value, goNoti)

 protected:
  /// May change the outcome of a rule.
  virtual void AddMoreConditionNoti(NotiType type, bool& canShow) {}

 private:
  bool IsBesideAHand() const;
  bool IsOnOpenTab() const;

  Ref<Scope> scope;
  Ref<IFeatureTutorialService> lessons;
  bool isDue = false;
  bool isLit = false;
};

/// Badges that are about the same thing.
class UIListNoti : public Component {
 public:
  void SetData(int id);

 private:
  std::vector<Ref<UINoti>> notis;
  FIELDS(UIListNoti, notis)
};
