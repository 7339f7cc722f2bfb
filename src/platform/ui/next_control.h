#pragma once

#include <vector>

#include "platform/core/ref.h"
#include "platform/math/vector.h"

class ScrollView;
class Selectable;

/// Where a step of a key or stick leads from a control, or only among what lies in the scroll view `within`; empty if
/// nowhere. `direction` goes along one axis.
Ref<Selectable> NextControl(const Selectable& from, const std::vector<Ref<Selectable>>& controls, Vec2 direction,
                            const ScrollView* within = nullptr);
