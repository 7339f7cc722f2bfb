#pragma once

#include <vector>

#include "config/core/table.h"
#include "platform/assets/string_tables.h"

/// How a boss is introduced.
struct ActorInformationData {
  int actorId = 0;
  LocalizedString name;
  LocalizedString description;
  int world = 0;
  float scaleUi = 1;
  int colorId = 0;  // picks the popup's colour and background
  FIELDS(ActorInformationData, actorId, name, description, world, scaleUi, colorId)
};

/// The enemies that get an introduction when they appear.
class ActorInformationScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;

  /// The actor's row, or null.
  const ActorInformationData* HasActor(int actor) const { return _cacheActor.Find(actor); }

  std::vector<ActorInformationData> actorInformation;

 private:
  RowIndex<int, ActorInformationData> _cacheActor{Duplicates::KeepFirst};
  FIELDS(ActorInformationScriptableObject, actorInformation)
};
