#pragma once

#include "foundation/datalab/data_lab.h"
#include "platform/core/log.h"
#include "platform/scene/component.h"

/// The definition from which a handler reads its numbers. Null, with an error, when there is none.
template <class Definition>
std::shared_ptr<const Definition> BoonFor(const Component& handler, int boonId) {
  std::shared_ptr<const Definition> boon = DataLab::Get<Definition>(boonId);
  if (!boon) Log::Error("{}: Boon is null", TypeName(typeid(handler)));
  return boon;
}
