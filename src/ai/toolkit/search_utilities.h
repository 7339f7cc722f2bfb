#pragma once

#include <functional>
#include <optional>
#include <span>
#include <typeinfo>
#include <vector>

#include "platform/core/ref.h"
#include "platform/math/random.h"
#include "platform/physics/layer_mask.h"

class Collider3D;
class Transform;
struct TypeInfo;

/// Small operations on lists.
namespace ExtensionMethods {

bool IsNullOrEmpty(const auto* collection) { return !collection || collection->empty(); }

/// Leaves the shared generator alone.
void ShuffleArray(auto& array) { Random::Fresh().Shuffle(array); }

template <class T>
std::optional<T> TryPopLast(std::vector<T>& list) {
  if (list.empty()) return std::nullopt;
  T last = std::move(list.back());
  list.pop_back();
  return last;
}

/// The first of equals, or -1.
int MaxIndex(const std::vector<float>& array);
std::vector<int> MaxIndices(const std::vector<float>& array);
/// Whether `a` may stay before `b`.
inline bool Compare(int a, int b, bool descending) { return descending ? a >= b : b >= a; }
void MergeSort(std::span<int> array, bool isDescending);

}  // namespace ExtensionMethods

/// Searches in a sphere of the 3D world. They see no more colliders than the buffer holds.
namespace Search {

using Buffer = std::span<Ref<Collider3D>>;

/// Empties the rest of the buffer, and gives the part that it filled.
Buffer GetOverlappingColliders(Vec3 center, float radius, LayerMask layerMask, Buffer colliders);
Ref<Collider3D> FindClosestCollider(Vec3 center, float radius, LayerMask layerMask, Buffer colliders);
/// Nearest first. A size below 1 keeps all.
std::vector<Ref<Transform>> GetSortedTransforms(Vec3 center, float radius, LayerMask layerMask, Buffer colliders,
                                                int size);

}  // namespace Search

namespace ReflectionUtilities {

/// The derived types that assets can name, by name.
std::vector<const TypeInfo*> GetAllDerivedTypes(const std::type_info& baseType);

}  // namespace ReflectionUtilities
