#pragma once

#include "config/enums/equipment_types.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Figure;
class FigureGraphic;
class ItemState;

/// Drives the figure of a hero in a menu.
class IHeroSkeletonAdapter {
 public:
  virtual ~IHeroSkeletonAdapter() = default;
  virtual void Clear() = 0;
  virtual void SetSkin(const std::string& skinName) = 0;
  virtual void SetAnimation(int track, const std::string& animation, bool loop) = 0;
  virtual void AddAnimation(int track, const std::string& animation, bool loop, float delay) = 0;
  /// `heroType` is the name of a `WeaponType`.
  virtual Task<> InitSkeletonDataAsset(int heroId, std::string heroType) = 0;
};

/// What both styles of figure share. It drives the `FigureGraphic` on its object.
class UIBaseHeroSkeletonAdapter : public Component, public IHeroSkeletonAdapter {
 public:
  void Clear() override;
  void SetSkin(const std::string& skinName) override;
  void SetAnimation(int track, const std::string& animation, bool loop) override;
  void AddAnimation(int track, const std::string& animation, bool loop, float delay) override;
  /// Starts its rig afresh, at rest.
  void ForceInit();

  void OnBind() override;

 protected:
  /// Of two loads, the later one counts.
  Task<> LoadRig(std::string key);

 private:
  Ref<FigureGraphic> _skeletonGraphic;
  std::string rigKey;
};

/// One rig for each weapon, which wears the hero's skin. A weapon without a rig shows the sword's.
class UIHeroChibiSekeletonAdapter : public UIBaseHeroSkeletonAdapter {
 public:
  Task<> InitSkeletonDataAsset(int heroId, std::string heroType) override;
};

/// One rig for each hero, with a single skin. A tap on its `Button` makes it show off.
class UIHeroSplashArtSkeletonAdapter : public UIBaseHeroSkeletonAdapter {
 public:
  Task<> InitSkeletonDataAsset(int heroId, std::string heroType) override;
  void SetSkin(const std::string&) override { UIBaseHeroSkeletonAdapter::SetSkin("default"); }
  void ClickToSplashArt();
  void OnCreate() override;
};

/// One figure of a hero, in either style.
class UISkeletonHero : public Component {
 public:
  void SetSkin(const std::string& strSkin) { Adapter().SetSkin(strSkin); }
  void SetAnimation(const std::string& animation, bool isLoop);
  void AddAnimation(const std::string& animation, bool isLoop) { Adapter().AddAnimation(0, animation, isLoop, 0); }
  Task<> InitializeDataAsset(int heroId, std::string heroType) {
    return Adapter().InitSkeletonDataAsset(heroId, std::move(heroType));
  }

 private:
  IHeroSkeletonAdapter& Adapter() const { return *GetComponent<IHeroSkeletonAdapter>(); }
};

/// The place on a screen where a hero stands. It builds at most one figure of each style.
class UIListSkeletonHero : public Component {
 public:
  /// Without a weapon he holds a sword.
  Task<> SetData(int heroId, std::shared_ptr<ItemState> weapon = {});
  Task<> AutoSetData(int selectedHero, std::shared_ptr<ItemState> weapon) {
    return SetData(selectedHero, std::move(weapon));
  }
  Task<> SetDataWeapon(WeaponType weaponType, int heroId);
  Task<Ref<UISkeletonHero>> GetSkeleton(WeaponType weaponType, int heroId);

  UIListSkeletonHero& SetAnimation(const std::string& animation, bool loop);
  UIListSkeletonHero& AddAnimation(const std::string& animation, bool loop);
  void SetSkin(const std::string& strSkin) { currentSkeleton->SetSkin(strSkin); }

  void OnDisable() override { _cts.Cancel(); }

  bool IsSplashArtAvailable = false;
  FIELDS(UIListSkeletonHero, IsSplashArtAvailable)
  Ref<UISkeletonHero> currentSkeleton;
  int currentHeroId = 0;

 private:
  std::string TemplateKey() const;

  std::map<std::string, Ref<UISkeletonHero>> skeletons;  // by their templates
  CancelSource _cts;
};
