#pragma once

#include "config/core/base_item.h"
#include "config/stage_events/stage_event_table.h"
#include "platform/core/task.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/component.h"

class BattleData;
class BoonRoll;
class Collider2D;
class FigureRenderer;
class IAgent;
class IEventStageService;

/// A figure that comes to a cleared room with one offer.
class IEventStage {
 public:
  virtual ~IEventStage() = default;
  virtual void Initialize(const GameEventStageConfig& config) = 0;
  virtual Task<> Appear() = 0;
  /// Makes the offer to whoever touched it.
  virtual Task<> Attach(Ref<IAgent> agent) = 0;
  /// Leaves, and lets the room go on.
  virtual Task<> Dettach() = 0;
};

/// A figure that can tell someone when it leaves.
class IEventStageCallback {
 public:
  virtual ~IEventStageCallback() = default;
  virtual void AssignCallback(std::function<void()> action) { Callback = std::move(action); }

  std::function<void()> Callback;
};

/// What the figures ask of the running mode. The battle's scope hands it out.
class IEventStageHost {
 public:
  virtual ~IEventStageHost() = default;
  virtual Ref<BoonRoll> BoonRoller() const = 0;
  virtual void AddReward(const ItemPtr& item) = 0;
  virtual void LearnExp(int exp) = 0;
};

/// What all figures share: they appear, wait for one touch, hold the game while they make their offer, and leave.
class BaseEventStage : public Component, public IEventStage, public IEventStageCallback {
 public:
  void Initialize(const GameEventStageConfig& config) override;
  /// Ends as it starts to appear. It can be touched once it has.
  Task<> Appear() override;
  Task<> Attach(Ref<IAgent> agent) override;
  Task<> Dettach() override;

  void Inject(Scope& scope) override;
  void OnCreate() override;

  GameEventStageConfig Config;

 protected:
  /// The id is that of what was taken, or -1.
  void ReportChoice(const std::string& source, int id) const;

  Ref<IAgent> _currentAgent;
  Ref<IEventStageHost> host;
  Ref<BattleData> _battleData;

 private:
  void HandleOnTouch(Collider2D& other);

  Ref<FigureRenderer> _skeleton;
  // One of each is picked at random.
  std::vector<std::string> appearClips;
  std::vector<std::string> idleClips;
  std::vector<std::string> leaveClips;
  LayerMask layerCollider;
  FIELDS(BaseEventStage, Named("skeleton", _skeleton), appearClips, idleClips, leaveClips, layerCollider)

  Ref<IEventStageService> _eventService;
  bool isAttached = false;
  bool _isAllowTrigger = false;
};
