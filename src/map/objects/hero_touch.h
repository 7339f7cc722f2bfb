#pragma once

#include <functional>

class Component;

/// Until the component is disabled, calls the handler each time the hero enters a trigger on its object.
void WhenHeroEnters(Component& component, std::function<void()> handler);
/// The same, each time he leaves it.
void WhenHeroLeaves(Component& component, std::function<void()> handler);
