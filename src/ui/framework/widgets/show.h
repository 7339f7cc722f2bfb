#pragma once

#include "platform/scene/component.h"
#include "platform/scene/transform.h"

/// Shows or hides an optional part of a view: an object, or that of a component.
template <class T>
void ShowPart(const Ref<T>& part, bool shown) {
  if (part) part->Owner().SetActive(shown);
}

template <class T>
void ShowParts(const std::vector<Ref<T>>& parts, bool shown) {
  for (const Ref<T>& part : parts) ShowPart(part, shown);
}

/// Shows or hides the part of a tab, an item or a row that marks a state: `Badge`, `Lock`, `Ready`, `Done`, `Chosen`.
inline void ShowState(const Component& element, std::string_view state, bool shown) {
  element.GetTransform().Find(state)->Owner().SetActive(shown);
}

/// Shows the first so many, and hides the rest.
template <class T>
void ShowFirstParts(const std::vector<Ref<T>>& parts, int count) {
  for (int i = 0; i < std::ssize(parts); ++i) ShowPart(parts[i], i < count);
}
