#pragma once

#include "config/campaign/room_records.h"
#include "platform/core/cancel.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

/// The look of an exit, which tells what kind of room lies behind it.
class GateMap : public Component {
 public:
  /// Null changes nothing.
  void SetData(const RoomDefinitionConfig* roomConfigData);
  /// Each effect is made once.
  Task<Ref<SceneObject>> GetFx(RoomDefinitionConfig roomConfigData);
  static std::string GetNameVFX(const RoomDefinitionConfig& roomConfigData);

 protected:
  RoomType roomType = RoomType::A;

 private:
  Task<> Show(RoomDefinitionConfig roomConfigData);

  std::vector<Ref<SceneObject>> fxs;
  Ref<SceneObject> fx;
};

/// A room's exit. It announces each entry of the hero until the battle has acted on one. A hero over whom it opens is
/// first left a moment for what he has won, as he did not choose to go.
class TeleportNextMap : public GateMap {
 public:
  void OnEnable() override;

 private:
  void HandleOnEnter();
  Task<> LeaveAfterAMoment();
  void Announce();

  double openedAt = 0;
  CancelSource steppedOut;
  bool isUsed = false;
};
