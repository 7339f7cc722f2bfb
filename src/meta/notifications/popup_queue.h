#pragma once

#include <memory>
#include <vector>

#include "meta/notifications/notify_item.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class IFeatureTutorialService;
struct OnAccountChangeLevel;

/// Collects what the game wants to tell the player, and shows it one entry at a time, by priority, whenever the main
/// menu is alone on the screen.
class MainMenuPopupContainerService : public Component {
 public:
  void Add(std::shared_ptr<INotify> notify);
  /// Null when it is empty.
  std::shared_ptr<INotify> DeQueue();
  bool IsEmpty() const { return notifies.empty(); }
  /// Nothing is shown while that is true.
  void HoldWhile(std::function<bool()> isBusy) { holds.push_back(std::move(isBusy)); }
  /// Also stops waiting for the entry that is running, whose window stays.
  void ClearAll();

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  /// An entry of the same class and priority as one that is waiting is dropped.
  void OnSubcribeNewNofityEvent(const OnINotifyEvent& message);
  void OnAccountChangeLevelEvent(const OnAccountChangeLevel& message);
  /// Announces the levels that were gained but not yet rewarded when the game last closed, or a cloud save was made.
  Task<> CatchUpOnLevels();
  Task<> OnUpdate();
  Task<> Run(std::shared_ptr<INotify> notify);
  void Sort();
  void PublishCount() const;

  FIELDS(MainMenuPopupContainerService)

  std::vector<std::shared_ptr<INotify>> notifies;
  float timeStep = 0;  // seconds for which a burst of entries is left to settle
  Ref<Scope> Resolver;
  Ref<IFeatureTutorialService> sTut;
  std::vector<std::function<bool()>> holds;
  CancelSource cancellationPopup;
};
