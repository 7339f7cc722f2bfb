/*
 * Draws the branch of its object's sorting group as a graphic's content, with one world unit
 * scaled to `unitSize` canvas units.
 */
#include "platform/ui/world_view.h"

REGISTER_COMPONENT(WorldView)

void WorldView::OnCreate() {
  group = Owner().GetOrAddComponent<SortingGroup>();
  group->inWorld = false;
}

void WorldView::DrawContent(Painter& painter, const Rect& rect) {
  painter.Apply(Affine::Scaling(Vec2(unitSize)));
  group->DrawBranch(painter);
}
