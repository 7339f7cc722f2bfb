/*
 * Keeps one table from style name to style, gathered from the theme files, and rebuilds it when
 * the asset store's revision changes. `Style` looks up through `All`, so the table is current
 * before the search. The check at the end tries each style on a node of its own.
 */
#include "platform/ui/theme.h"

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/core/global.h"

const Theme::Styles& Theme::All() {
  if (const int revision = Global<AssetStore>().Revision(); revision != assetRevision) {
    styles.clear();
    for (const std::string& key : Assets::KeysIn("theme")) {
      for (const auto& [name, style] : Assets::LoadJson(key).Members()) {
        // The table holds the style's address, not a copy, so the loaded document has to stay in
        // place.
        if (styles.emplace(name, &style).second) continue;
        throw JsonError(fmt::format("the style \"{}\" of {} is defined twice", name, Assets::FileOf(key)));
      }
    }
    // Recorded last, so that after a throw the next call rebuilds the table instead of returning a
    // half-filled one.
    assetRevision = revision;
  }
  return styles;
}

const Json& Theme::Style(std::string_view name) {
  const auto style = All().find(name);
  if (style == styles.end()) throw JsonError(fmt::format("unknown style \"{}\"", name));
  return *style->second;
}

ASSET_CHECK(Styles) {
  check.Each("theme", [&](const std::string& key) {
    for (const JsonMember& style : Assets::LoadJson(key).Members()) {
      const Json node = Json::Object({{"style", style.name}});
      const std::string place = fmt::format("{}: {}", Assets::FileOf(key), style.name);
      check.Try([&] { Instantiate(TemplateNode::Parse(node, place), {.active = false})->DestroyNow(); });
    }
  });
}
