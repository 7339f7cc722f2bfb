/*
 * Holds list helpers, searches in a sphere and a filter over the type registry. The sphere
 * searches go through GetOverlappingColliders, which fills the caller's buffer, and they rank only
 * what it holds. They measure to the position of the transform, not to the collider's surface.
 */
#include "ai/toolkit/search_utilities.h"

#include "foundation/helpers/list_extensions.h"
#include "platform/data/type_registry.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_3d.h"
#include "platform/scene/transform.h"

namespace ExtensionMethods {

int MaxIndex(const std::vector<float>& array) {
  return array.empty() ? -1 : static_cast<int>(std::ranges::max_element(array) - array.begin());
}

std::vector<int> MaxIndices(const std::vector<float>& array) {
  std::vector<int> indices;
  const int first = MaxIndex(array);
  // Nothing before the first maximum can equal it. For 1, 3, 2, 3 this starts at 1 and gives 1 and
  // 3; an empty list starts at -1 and skips the loop.
  for (int index = first; index >= 0 && index < std::ssize(array); ++index) {
    if (array[index] == array[first]) indices.push_back(index);
  }
  return indices;
}

void MergeSort(std::span<int> array, bool isDescending) {
  // The sort needs a strict order, but Compare is true for equals too. Swapped and negated it
  // means a < b, or a > b when descending.
  std::ranges::stable_sort(array, [=](int a, int b) { return !Compare(b, a, isDescending); });
}

}  // namespace ExtensionMethods

namespace Search {

namespace {

auto DistanceFrom(Vec3 center) {
  return [center](const auto& part) { return Math::SqrLength(part->GetTransform().Position() - center); };
}

}  // namespace

Buffer GetOverlappingColliders(Vec3 center, float radius, LayerMask layerMask, Buffer colliders) {
  std::vector<Ref<Collider3D>> hits = Physics3D::OverlapSphere(center, radius, layerMask);
  const size_t count = std::min(hits.size(), colliders.size());
  // Cuts the list or pads it with empty references, so that the copy wipes old entries: 3 hits in
  // a buffer of 5 leave 2 empty, and count, taken before, stays 3.
  hits.resize(colliders.size());
  std::ranges::copy(hits, colliders.begin());
  return colliders.first(count);
}

Ref<Collider3D> FindClosestCollider(Vec3 center, float radius, LayerMask layerMask, Buffer colliders) {
  const Buffer hits = GetOverlappingColliders(center, radius, layerMask, colliders);
  return hits.empty() ? nullptr : *std::ranges::min_element(hits, {}, DistanceFrom(center));
}

std::vector<Ref<Transform>> GetSortedTransforms(Vec3 center, float radius, LayerMask layerMask, Buffer colliders,
                                                int size) {
  std::vector<Ref<Transform>> transforms;
  for (const Ref<Collider3D>& hit : GetOverlappingColliders(center, radius, layerMask, colliders)) {
    transforms.emplace_back(hit->GetTransform());
  }
  std::ranges::stable_sort(transforms, {}, DistanceFrom(center));
  // Cut after sorting, so that the nearest hits remain. An object with two colliders can appear
  // twice.
  if (size >= 1 && std::ssize(transforms) > size) transforms.resize(size);
  return transforms;
}

}  // namespace Search

std::vector<const TypeInfo*> ReflectionUtilities::GetAllDerivedTypes(const std::type_info& baseType) {
  return ListExtensions::FindAllList(TypeRegistry::All(), [&](const TypeInfo* info) {
    return *info->type != baseType && TypeRegistry::Derives(*info->type, baseType);
  });
}
