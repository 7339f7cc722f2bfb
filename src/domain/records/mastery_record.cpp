/*
 * Keeps the list of artifacts and an index of them by type in step, and sums up mastery levels.
 * The index is not saved, so `FixData` has to rebuild it after loading before a look-up by type
 * can find anything; look-ups by unique key search the list itself.
 */
#include "domain/records/mastery_record.h"

#include <algorithm>

#include "domain/messages/item_messages.h"

REGISTER_TYPE(MasteryRoamingData)

namespace {

ArtifactType TypeOf(const ArtifactState& artifact) { return static_cast<ArtifactType>(artifact.DbKey); }

}  // namespace

void ArtifactUserData::FixData() {
  _cached.clear();
  for (const Ptr& artifact : ArtifactItems) {
    // Of two artifacts of one type, the first in the list stays the one found by type.
    _cached.try_emplace(TypeOf(*artifact), artifact);
    CurrentUniqueKey = std::max(CurrentUniqueKey, artifact->uniqueKey);  // A damaged save may have lost it.
  }
}

void ArtifactUserData::AddArtifactItem(Ptr artifact) {
  // Raised before use, so that a fresh record gives 1 as its first key.
  artifact->uniqueKey = ++CurrentUniqueKey;
  _cached.try_emplace(TypeOf(*artifact), artifact);
  ArtifactItems.push_back(std::move(artifact));
}

ArtifactUserData::Ptr ArtifactUserData::AddItem(int dbKey) {
  const Ptr artifact = ArtifactState::CreateItem(dbKey, 0);
  AddArtifactItem(artifact);
  return artifact;
}

void ArtifactUserData::RemoveArtifactItem(Ptr artifact) {
  _cached.erase(TypeOf(*artifact));
  // Searches from the back; `base()` points one past the element found, hence the `std::prev`
  // before erasing.
  const auto last =
      std::ranges::find(ArtifactItems.rbegin(), ArtifactItems.rend(), artifact->uniqueKey, &ArtifactState::uniqueKey);
  if (last != ArtifactItems.rend()) ArtifactItems.erase(std::prev(last.base()));
}

ArtifactUserData::Ptr ArtifactUserData::GetArtifact(int uniqueKey) const {
  const auto found = std::ranges::find(ArtifactItems, uniqueKey, &ArtifactState::uniqueKey);
  return found == ArtifactItems.end() ? nullptr : *found;
}

void ArtifactUserData::UpstarArtifact(ArtifactType type) {
  if (const Ptr artifact = GetArtifact(type)) ++artifact->Promote;
}

int MasteryRoamingData::GetTotalPoint() const {
  int total = 0;
  for (const MasteryItemUserData& item : Items) total += item.Level;
  return total;
}

bool MasteryRoamingData::IsFirstUpgrade() const {
  return std::ranges::any_of(Items, [](const MasteryItemUserData& item) { return item.Level > 0; });
}

MasteryChanged MasteryRoamingData::GetMasteryChanged() const { return {}; }
