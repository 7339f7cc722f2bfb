#pragma once

#include "domain/items/artifact_state.h"
#include "platform/ui/recycling_list.h"

class Button;
class Image;
class Label;
class ScrollView;

/// The artifact of that type that the player owns, or else one to look at.
std::shared_ptr<ArtifactState> FindArtifact(int type);

/// Lights an artifact's stars. There are three tiers of five, each shown over the full one below it.
void ShowArtifactStars(const std::vector<Ref<Image>>& stars, const ArtifactState& artifact);

/// An artifact: grey until it has been restored. A tap tells about it.
class UIArtifactItem : public Component {
 public:
  void SetData(std::shared_ptr<ArtifactState> state);
  void RefreshUI();

  void OnStart() override;

 private:
  Ref<Image> Rarity;
  Ref<Image> Icon;
  Ref<Image> ShardIcon;
  Ref<Label> Title;
  std::vector<Ref<Image>> Stars;
  std::vector<Ref<Image>> Visuals;
  Ref<SceneObject> Badge;
  Ref<Button> buttonClick;
  FIELDS(UIArtifactItem, Rarity, Icon, ShardIcon, Title, Stars, Visuals, Badge, buttonClick)

  std::shared_ptr<ArtifactState> artifact;
};

/// A row of the codex.
class UIListArtifactItem : public ListCell {
 public:
  void SetData(const std::vector<std::shared_ptr<ArtifactState>>& artifacts);

 private:
  std::vector<Ref<UIArtifactItem>> items;
  FIELDS(UIListArtifactItem, items)
};

/// The bonuses of a set. The last that it has reached is lit.
class UIArtifactSynergyInfo : public Component {
 public:
  /// `maxStar` is the promote level of the set's weakest artifact, -1 if one is missing.
  void SetData(int synergyId, int maxStar);

 private:
  std::vector<Ref<Label>> lines;
  Ref<ScrollView> scroll;
  Color activeColor;
  Color inactiveColor;
  FIELDS(UIArtifactSynergyInfo, lines, scroll, activeColor, inactiveColor)
};

/// A set of artifacts with its bonuses.
class UIArtifactSynergyItem : public Component {
 public:
  void SetData(int id);
  void Refresh();

  void OnStart() override;

 private:
  Task<> RefreshIfMember(int type);

  Ref<Image> Background;
  Ref<Label> Title;
  std::vector<Ref<UIArtifactItem>> Artifacts;
  Ref<UIArtifactSynergyInfo> Bonuses;
  FIELDS(UIArtifactSynergyItem, Background, Title, Artifacts, Bonuses)

  int synergyId = -1;
};

/// A row of sets.
class UIListArtifactSynergyItem : public ListCell {
 public:
  void SetData(const std::vector<int>& synergyIds);

 private:
  std::vector<Ref<UIArtifactSynergyItem>> items;
  FIELDS(UIListArtifactSynergyItem, items)
};
