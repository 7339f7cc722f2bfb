#pragma once

#include <set>
#include <vector>

#include "combat/boons/orbs/orb_placeholder.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"

/// The ring of spirit orbs that turns round a hero. It only ever grows. The boons' handlers are put on its object too.
class OrbController : public Component {
 public:
  using Places = std::vector<Ref<OrbPlaceholder>>;
  static constexpr float FULL_CIRCLE = 360;

  /// Adds so many orbs of the type. They appear one after another.
  void Initialize(OrbType orbType, int count);
  /// One more orb of each type that has fewer than `AddDosage52Ability` allows.
  Task<> SpawnAdditionalOrbs();
  /// The orbs that are still to appear are not counted.
  int GetOrbCount(OrbType orbType) const;
  /// The orbs that have been asked for and are still to appear.
  int GetComingOrbCount(OrbType orbType) const { return static_cast<int>(coming.count(orbType)); }
  /// In their order round the ring.
  const Places& GetPlaces() const { return _orbPlaceHolders; }
  void ActivateAllOrbs();

  void ArrangeOrbs();
  Vec3 CalculateOrbPosition(float angle) const;
  /// One pass that parts neighbours of the same type.
  static void SortCircularArray(Places& list);

  void OnBind() override;
  /// Late, so that the ring does not trail behind its owner or turn over with it.
  void OnLateFrame() override;
  void OnDestroy() override;

  Ref<Character> owner;
  float orbitSpeed = 20;  // degrees a second
  float orbRadius = 7;

 private:
  Task<> SpawnInitialOrbs(OrbType orbType, int count);
  /// One more place, with an orb that `coming` counts until now.
  Task<> SpawnOrb(OrbType orbType);
  Ref<OrbPlaceholder> SpawnOrbPlaceHolder();
  /// Empty when it could not be had.
  Task<Ref<OrbBase>> SpawnOrb(OrbType orbType, Ref<OrbPlaceholder> orbPlaceholder);
  Task<> OnTriggerCooldownComplete(Ref<OrbPlaceholder> orbPlaceholder);
  const AssetRef& TemplateOf(OrbType orbType) const;

  AssetRef fireOrbTemplate;
  AssetRef iceOrbTemplate;
  AssetRef lightningOrbTemplate;
  AssetRef poisonOrbTemplate;
  AssetRef basicOrbTemplate;
  Ref<Transform> orbParent;  // made by the first `Initialize`
  Places _orbPlaceHolders;
  std::multiset<OrbType> coming;
  FIELDS(OrbController, fireOrbTemplate, iceOrbTemplate, lightningOrbTemplate, poisonOrbTemplate, basicOrbTemplate,
         owner, orbitSpeed, orbRadius)
};
