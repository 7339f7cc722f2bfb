#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/fields.h"

/// In a .cpp file: has `void function(Json& node)` rewrite every node of every template before it is read. This is how
/// named styles and other short forms become plain components. It throws JsonError for a node that is wrong. One that
/// must see what the node inherits, or change its descendants, is `void function(Json&, TemplateNode&, const Lay&)`.
#define TEMPLATE_SHORTHAND(function) \
  [[maybe_unused]] static const bool kExpands##function = TemplateNode::AddShorthand(function);

/// A component of a template, with its overrides laid over one another.
struct TemplateComponent {
  /// One place that gave the component fields, kept apart so that an error can name the file that holds it.
  struct Source {
    std::string asset;
    std::string path;
    Json fields;
  };

  std::string id;  // the type's name, with "#2" and the like for a further one of that type
  const TypeInfo* type = nullptr;
  bool enabled = true;
  std::vector<Source> sources;
  Json merged;  // unless there is only one source

  const Json& Fields() const { return sources.size() == 1 ? sources.front().fields : merged; }
};

/// An object of a template, with all that it takes from its base and with its children.
struct TemplateNode {
  /// Throws JsonError or AssetError. The result is cached.
  static std::shared_ptr<const TemplateNode> Load(std::string_view key);
  /// A node that is no file of its own. Errors name `asset`.
  static TemplateNode Parse(const Json& json, std::string_view asset);
  /// Lays a node's JSON over a node, as if the file that is being read had said it.
  using Lay = std::function<void(TemplateNode& node, Json json)>;
  static bool AddShorthand(void (*expand)(Json& node));
  static bool AddShorthand(std::function<void(Json& json, TemplateNode& inherited, const Lay& lay)> expand);

  /// The descendant that `path` ("Panel/Title") leads to, or null. Each step takes the nearest descendant of that name,
  /// so the levels between need not be spelled out. Throws JsonError when two are equally near.
  const TemplateNode* Find(std::string_view path) const;

  std::string id;  // the name, with "#2" and the like to tell siblings of one name apart
  std::string name;
  std::string tag;
  int layer = -1;  // below zero: that of the parent
  bool active = true;
  Vec3 position{0};
  Vec3 rotation{0};  // degrees about each axis
  Vec3 scale{1};
  /// Components that a template takes from its base are the base's own until it changes them.
  std::vector<std::shared_ptr<TemplateComponent>> components;
  std::vector<TemplateNode> children;
};
