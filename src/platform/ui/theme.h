#pragma once

#include <map>
#include <string>
#include <string_view>

class Json;

/// The named styles of all files in assets/theme/, as `Global<Theme>()`. A style is part of a template's node, and a
/// node takes it on with `"style": "name"`. See docs/ui.md.
class Theme {
 public:
  using Styles = std::map<std::string, const Json*, std::less<>>;

  /// Throws JsonError when two files define one style.
  const Styles& All();
  /// Throws JsonError when there is no such style.
  const Json& Style(std::string_view name);

 private:
  Styles styles;
  int assetRevision = -1;
};
