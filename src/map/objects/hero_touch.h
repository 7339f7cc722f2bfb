#pragma once

#include <functional>

class Component;

/// Until the component is disabled, calls the handler each time the hero enters a trigger on its object.
void WhenHeroEnters(Component& component, std::function<void()> handler);
/// Until the component is disabled, calls the handler each time the hero leaves a trigger on its object.
void WhenHeroLeaves(Component& component, std::function<void()> handler);
/// Until the component is disabled, calls the handler at each physics step while the hero stands in a trigger on its
/// object. A fallen hero does not: an offer to him would lie over that of his revival.
void WhileHeroStandsIn(Component& component, std::function<void()> handler);
