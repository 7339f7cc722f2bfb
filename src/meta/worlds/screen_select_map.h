#pragma once

#include "meta/worlds/select_map_item.h"
#include "ui/framework/windows/base_menu.h"

/// The row of worlds with their goals. Its optional argument is the world to scroll to.
class ScreenSelectMap : public BaseMenu, public IListDelegate {
 public:
  Task<> Initialize(Args args) override;
  /// Keeps the place in the list.
  void Refresh();
  void HandleOnClickWorld(int worldId);
  void HandleOnClaimed(int worldId, int index);

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(worlds.size()); }
  float GetCellViewSize(RecyclingList&, int dataIndex) override;
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 private:
  Task<> RefreshInPlace();

  Ref<RecyclingList> scroller;
  AssetRef playableCard;
  AssetRef comingSoonCard;
  float widthWithGoals = 1800;
  float widthWithoutGoals = 585;
  FIELDS(ScreenSelectMap, scroller, playableCard, comingSoonCard, widthWithGoals, widthWithoutGoals)

  std::vector<WorldMapData> worlds;
};
