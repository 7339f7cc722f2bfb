/*
 * Lays out the boons on gallery sheets of up to ten cards. The gallery entry splits the list by
 * starting index, and ShowCards fills one sheet from there when its picture is due.
 */
#include <fmt/format.h>

#include <algorithm>

#include "combat/boons/boon.h"
#include "foundation/datalab/data_lab.h"
#include "platform/assets/instantiate.h"
#include "platform/playtest/gallery.h"
#include "platform/scene/transform.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace {

constexpr size_t kCardsOnASheet = 10;

void ShowCards(size_t first) {
  const auto boons = DataLab::GetAll<Boon>();
  // The card in the showcase serves as the pattern: the clones go under its parent, beside it.
  const Ref<Transform> blank = Instantiate("ShowcaseBoons")->GetTransform().FindDescendant("Card");
  // The minimum cuts the last sheet short: with 23 boons, the one that starts at 20 shows three
  // cards.
  for (size_t index = first; index < std::min(first + kCardsOnASheet, boons.size()); ++index) {
    const Boon& boon = *boons[index];
    const Ref<SceneObject> card = CloneObject(blank->Owner(), blank->Parent());
    const auto part = [&](std::string_view name) { return card->GetTransform().FindDescendant(name); };
    card->GetComponent<Image>()->sprite = boon.cover;
    part("Icon")->GetComponent<Image>()->sprite = boon.icon;
    part("Title")->GetComponent<Label>()->SetText(boon.LocalizedTitle());
    part("Description")->GetComponent<Label>()->SetText(boon.LocalizedDescription());
    card->SetActive(true);
  }
}

}  // namespace

GALLERY(Boons) {
  for (size_t first = 0; first < DataLab::GetAll<Boon>().size(); first += kCardsOnASheet) {
    // Starting indexes 0, 10 and 20 give the names boons/1, boons/2 and boons/3. The index is
    // captured by value, since the loop has moved on when the sheet is drawn.
    gallery.Add(fmt::format("boons/{}", first / kCardsOnASheet + 1), [first](Playtest&) { ShowCards(first); });
  }
}
