#pragma once

#include <functional>

class Component;

/// Until the component is disabled, calls the handler each time the hero enters a trigger on its object.
void WhenHeroEnters(Component& component, std::function<void()> handler);
/// The same, each time he leaves it.
void WhenHeroLeaves(Component& component, std::function<void()> handler);
/// The same, at each physics step while he stands in it. A fallen hero does not: an offer to him would lie over that of
/// his revival.
void WhileHeroStandsIn(Component& component, std::function<void()> handler);
