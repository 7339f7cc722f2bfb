// The lower-case members that make a widget one line of a template. docs/ui.md lists them.

#include <sstream>

#include "platform/assets/asset_store.h"
#include "platform/assets/template_node.h"
#include "platform/core/global.h"
#include "platform/ui/theme.h"

namespace {

/// {"a": {"b": value}} for the path {"a", "b"}.
Json Nested(std::initializer_list<std::string_view> path, Json value) {
  for (const std::string_view name : path | std::views::reverse) {
    value = Json::Object({{std::string(name), std::move(value)}});
  }
  return value;
}

bool Has(const TemplateNode& node, std::string_view component) {
  return std::ranges::count(node.components, component, &TemplateComponent::id) > 0;
}

/// One member of a node, being turned into components.
struct ShortForm {
  /// The first of these parts that the node's style or base has made; without any, the node itself.
  TemplateNode& Part(std::initializer_list<std::string_view> parts) const {
    for (const std::string_view part : parts) {
      if (const TemplateNode* found = node.Find(part)) return const_cast<TemplateNode&>(*found);
    }
    return node;
  }
  TemplateNode& LabelHolder() const { return Has(node, "Label") ? node : Part({"Title", "Label"}); }
  TemplateNode& ImageHolder() const { return Has(node, "Image") ? node : Part({"Face"}); }

  void Set(TemplateNode& target, std::initializer_list<std::string_view> path) const {
    lay(target, Nested(path, value));
  }
  /// A layout may be given as just its spacing.
  void SetLayout(std::string_view layout) const {
    value.IsObject() ? Set(node, {layout}) : Set(node, {layout, "spacing"});
  }

  TemplateNode& node;
  const std::string& name;
  const Json& value;
  const TemplateNode::Lay& lay;
};

void SetStyles(const ShortForm& form) {
  std::istringstream names(form.value.AsString());
  for (std::string name; names >> name;) {
    const AssetStore::Reading guardAgainstCircles("style " + name);
    form.lay(form.node, Global<Theme>().Style(name));
  }
}

void SetRect(const ShortForm& form) { form.Set(form.node, {"RectTransform", form.name}); }

void SetText(const ShortForm& form) {
  TemplateNode& holder = form.LabelHolder();
  form.lay(holder, Nested({"Label"}, Json::Object({{"text", ""}, {"key", ""}})));
  form.Set(holder, {"Label", form.name});
}

void SetFont(const ShortForm& form) {
  TemplateNode& holder = form.LabelHolder();
  form.value.IsObject() ? form.Set(holder, {"Label", "font"}) : form.Set(holder, {"Label", "font", "size"});
}

/// Goes down every branch as far as a part named "Icon", since a tab has one for on and one for off.
bool SetIconsBelow(TemplateNode& node, const ShortForm& form) {
  bool found = false;
  for (TemplateNode& child : node.children) {
    if (child.id != "Icon") continue;
    form.Set(child, {"Image", "sprite"});
    return child.active = true;
  }
  for (TemplateNode& child : node.children) {
    if (!Has(child, "Button")) found |= SetIconsBelow(child, form);
  }
  return found;
}

void SetIcon(const ShortForm& form) {
  if (!SetIconsBelow(form.node, form)) form.Set(form.node, {"Image", "sprite"});
}

/// Whatever gives the widget its colour.
void SetPaint(const ShortForm& form) {
  if (Has(form.node, "Label")) return form.Set(form.node, {"Label", "font", "color"});
  TemplateNode& holder =
      Has(form.node, "ProgressBar") || Has(form.node, "Slider") ? form.Part({"Fill"}) : form.ImageHolder();
  const auto image = std::ranges::find(holder.components, "Image", &TemplateComponent::id);
  const bool isBox = image != holder.components.end() && (*image)->Fields().Has("box");
  isBox ? form.Set(holder, {"Image", "box", "fill"}) : form.Set(holder, {"Image", "paint"});
}

/// In the order in which they are applied.
constexpr std::pair<std::string_view, void (*)(const ShortForm&)> kShortForms[] = {
    {"style", SetStyles},
    {"anchor", SetRect},
    {"pivot", SetRect},
    {"at", SetRect},
    {"size", SetRect},
    {"margin", SetRect},
    {"text", SetText},
    {"key", SetText},
    {"font", SetFont},
    {"icon", SetIcon},
    {"sprite", [](const ShortForm& form) { form.Set(form.ImageHolder(), {"Image", "sprite"}); }},
    {"box", [](const ShortForm& form) { form.Set(form.ImageHolder(), {"Image", "box"}); }},
    {"paint", SetPaint},
    {"row", [](const ShortForm& form) { form.SetLayout("RowLayout"); }},
    {"column", [](const ShortForm& form) { form.SetLayout("ColumnLayout"); }},
    {"grid", [](const ShortForm& form) { form.SetLayout("GridLayout"); }},
    {"fit", [](const ShortForm& form) { form.Set(form.node, {"SizeFitter", "fit"}); }},
    {"grow", [](const ShortForm& form) { form.Set(form.node, {"LayoutItem", "grow"}); }},
    {"free", [](const ShortForm& form) { form.Set(form.node, {"LayoutItem", "ignore"}); }},
    {"content", [](const ShortForm& form) { form.lay(form.Part({"Content"}), form.value); }},
};

void ExpandWidget(Json& json, TemplateNode& node, const TemplateNode::Lay& lay) {
  for (const auto& [member, expand] : kShortForms) {
    if (!json.Has(member)) continue;
    if (!Has(node, "RectTransform")) lay(node, Nested({"RectTransform"}, Json::Object()));
    expand({node, std::string(member), json.Remove(member), lay});
  }
}

}  // namespace

TEMPLATE_SHORTHAND(ExpandWidget)
