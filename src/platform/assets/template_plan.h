#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/template_node.h"
#include "platform/scene/scene_object.h"

/// A template made ready to be built many times: its nodes in a row, and where the paths in their fields lead.
class TemplatePlan {
 public:
  /// The result is cached.
  static std::shared_ptr<TemplatePlan> Load(std::string_view key);
  explicit TemplatePlan(std::shared_ptr<const TemplateNode> root);

  const TemplateNode& Root() const { return *root; }
  /// Turns `object` into the template's root and makes all below it; without one, the root's children become roots of
  /// the scene. Runs no hook. Returns the root's children.
  std::vector<Ref<SceneObject>> Build(SceneObject* object);

 private:
  class Links;

  static constexpr int kNone = -1;

  struct Entry {
    const TemplateNode* node;
    int parent;
    int layer;
    std::map<std::string, int, std::less<>> targets;  // by the paths followed from here so far
  };

  void List(const TemplateNode& node, int parent);
  int IndexOf(const TemplateNode* node) const;
  /// The entry that a path in a field of entry `from` leads to. Throws JsonError.
  int Follow(int from, std::string_view path);
  int Search(int from, std::string_view path) const;

  std::shared_ptr<const TemplateNode> root;
  std::vector<Entry> entries;  // parents before their children
};
