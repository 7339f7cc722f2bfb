/*
 * Cuts an SVG file into parts that can be drawn alone, and renders a part as a bitmap at the size
 * asked for. Parse gives each part markup that stands by itself: the shared definitions, then the
 * element wrapped in its parents. Rasterise first needs Bounds, which on first use takes the box
 * from the data or finds the ink by rendering probes. Markup and source boxes are y down while
 * bounds are y up around the pivot, so TakeMeasure and Rasterise convert in opposite directions.
 */
#include "platform/draw/svg.h"

#include <SDL_image.h>

#include <sstream>

#include "platform/core/clock.h"
#include "platform/draw/picture_crew.h"
#include "platform/draw/rasteriser.h"
#include "platform/draw/surface.h"

namespace {

constexpr auto npos = std::string_view::npos;

/// Just enough XML to cut a file into its elements; SDL_image reads what is in them.
struct Element {
  std::string name;
  std::map<std::string, std::string> attributes;
  // Points into the text given to ReadElements, which must outlive the element. Stays empty for a
  // tag that closes itself.
  std::string_view content;

  /// With its looks, but without its place on the sheet.
  std::string Wrap(std::string_view inner) const {
    // Render puts its own <svg> around the markup, so the root becomes a plain group that still
    // hands down its attributes.
    const std::string tag = name == "svg" ? "g" : name;
    std::string text = "<" + tag;
    for (const auto& [key, value] : attributes) {
      if (key != "transform") text += fmt::format(" {}=\"{}\"", key, value);
    }
    return fmt::format("{}>{}</{}>", text, inner, tag);
  }

  /// Empty when the attribute is missing.
  std::vector<float> Numbers(const std::string& key, size_t least) const {
    const auto found = attributes.find(key);
    if (found == attributes.end()) return {};
    // Commas count as spaces, so "0,0,64 32" gives four numbers.
    std::string text = found->second;
    std::ranges::replace(text, ',', ' ');
    std::istringstream stream(text);
    std::vector<float> numbers{std::istream_iterator<float>(stream), {}};
    if (numbers.size() < least) throw std::runtime_error(fmt::format("{} needs {} numbers", key, least));
    return numbers;
  }
};

Element ReadTag(std::string_view tag) {
  size_t at = tag.find_first_of(" \t\r\n/>");
  Element element{std::string(tag.substr(1, at - 1))};
  for (size_t equals; (equals = tag.find('=', at)) != npos;) {
    const size_t key = tag.find_first_not_of(" \t\r\n", at), open = tag.find_first_of("\"'", equals);
    const size_t close = open == npos ? npos : tag.find(tag[open], open + 1);
    if (close == npos) throw std::runtime_error(fmt::format("an attribute of <{}> has no quotes", element.name));
    // Of two attributes with the same name, the first is kept.
    element.attributes.emplace(tag.substr(key, equals - key), tag.substr(open + 1, close - open - 1));
    at = close + 1;
  }
  return element;
}

// Lists the outermost elements only; deeper ones stay as text in `content`. In "<g><path/></g>"
// the group is pushed at depth 0, the path is passed over at depth 1, and the closing tag brings
// the depth back to 0 and sets the content to "<path/>".
std::vector<Element> ReadElements(std::string_view text) {
  std::vector<Element> elements;
  int depth = 0;
  size_t contentStart = 0;
  for (size_t open = text.find('<'); open != npos; open = text.find('<', open + 1)) {
    const std::string_view tag = text.substr(open, text.find('>', open) - open + 1);
    if (tag.starts_with("<?") || tag.starts_with("<!")) continue;
    if (tag.starts_with("</")) {
      // Leaves the depth at -1, so that the check after the loop throws.
      if (--depth < 0) break;
      if (depth == 0) elements.back().content = text.substr(contentStart, open - contentStart);
      continue;
    }
    if (depth == 0) {
      elements.push_back(ReadTag(tag));
      contentStart = open + tag.size();
    }
    if (!tag.ends_with("/>")) ++depth;
  }
  if (depth != 0) throw std::runtime_error("its tags do not pair up");
  return elements;
}

std::string WithoutComments(std::string text) {
  // Comments go before the elements are read, since tags inside them would upset the depth count.
  // One that is never closed takes the rest of the text with it.
  for (size_t open = 0; (open = text.find("<!--", open)) != npos;) {
    const size_t close = text.find("-->", open);
    text.erase(open, close == npos ? npos : close + 3 - open);
  }
  return text;
}

// An attribute that is missing leaves what the source already holds, which is how parts inherit
// settings from the elements around them.
void ReadSettings(const Element& element, SvgPicture::Source& source) {
  if (const auto n = element.Numbers("data-pivot", 2); !n.empty()) source.pivot = {n[0], n[1]};
  if (const auto n = element.Numbers("data-box", 4); !n.empty()) source.box = Rect{n[0], n[1], n[2], n[3]};
  // One number serves both directions: "8" gives 8 across and 8 down, "8 4" gives 8 across and 4
  // down.
  if (const auto n = element.Numbers("data-border", 1); !n.empty()) source.border = {n.front(), n.back()};
  if (const auto n = element.Numbers("data-units", 1); !n.empty()) source.pixelsPerUnit = n[0];
  if (const auto n = element.Numbers("data-texels", 1); !n.empty()) source.maxTexels = std::clamp(n[0], 16.f, 2048.f);
}

/// `parents` are the elements around the parts, whose looks and settings the parts inherit.
void CollectParts(std::vector<Element>& parents, const SvgPicture::Source& inherited,
                  std::map<std::string, SvgPicture::Source>& parts) {
  for (const Element& element : ReadElements(parents.back().content)) {
    SvgPicture::Source part = inherited;
    ReadSettings(element, part);
    if (const auto id = element.attributes.find("id"); id != element.attributes.end()) {
      std::string markup = element.Wrap(element.content);
      // From the innermost parent outwards, so that the root's group ends up outermost.
      for (auto parent = parents.rbegin(); parent != parents.rend(); ++parent) markup = parent->Wrap(markup);
      // Appended, because the inherited markup already holds the shared definitions.
      part.markup += markup;
      part.origin += "#" + id->second;
      if (!parts.emplace(id->second, std::move(part)).second) throw std::runtime_error("two ids are " + id->second);
    } else if (element.name == "g") {
      // Only a group without an id is searched further. Ids inside a part that has its own id make
      // no parts of their own.
      parents.push_back(element);
      CollectParts(parents, part, parts);
      parents.pop_back();
    }
  }
}

}  // namespace

// The elements are views into `document`, but the sources own their strings and can be returned.
// Errors from any step get the origin put in front.
std::map<std::string, SvgPicture::Source> SvgPicture::Parse(std::string_view text, const std::string& origin) try {
  const std::string document = WithoutComments(std::string(text));
  std::vector<Element> roots = ReadElements(document);
  if (roots.size() != 1 || roots[0].name != "svg") throw std::runtime_error("it is not one <svg> element");
  const std::vector<float> view = roots[0].Numbers("viewBox", 4);
  if (view.empty()) throw std::runtime_error("it has no viewBox");

  Source whole{origin, roots[0].Wrap(roots[0].content), Rect{view[0], view[1], view[2], view[3]}};
  // The whole file covers its canvas unless told otherwise, so its ink is not measured. Its pivot
  // is the middle: a viewBox of "0 0 64 32" gives 32, 16.
  whole.box = whole.canvas;
  whole.pivot = {view[0] + view[2] / 2, view[1] + view[3] / 2};
  ReadSettings(roots[0], whole);

  // What the parts start from. Unlike the whole, it has no box unless the root sets one, and its
  // pivot starts at 0, 0.
  Source shared{origin, "", whole.canvas};
  ReadSettings(roots[0], shared);
  for (const Element& element : ReadElements(roots[0].content)) {
    if (element.name == "defs") shared.markup += element.Wrap(element.content);
  }
  std::map<std::string, Source> parts{{"", std::move(whole)}};
  CollectParts(roots, shared, parts);
  return parts;
} catch (const std::runtime_error& error) {
  throw std::runtime_error(fmt::format("{}: {}", origin, error.what()));
}

SvgPicture::SvgPicture(Source source) : SvgPicture(std::move(source), std::make_shared<Measure>(Clock::FrameCount())) {}

Bitmap SvgPicture::Render(const Rect& box, int width, int height) const {
  // The inner translation applies first: it brings the box's corner to zero, and the scale then
  // stretches the box over the bitmap. A box at 10, 20 that is 40 wide, drawn 80 pixels wide, is
  // moved by -10, -20 and doubled.
  const std::string text = fmt::format(
      R"svg(<svg width="{}" height="{}"><g transform="scale({:f} {:f})"><g transform="translate({:f} {:f})">{}</g></g></svg>)svg",
      width, height, width / box.width, height / box.height, -box.x, -box.y, source.markup);
  SDL_RWops* stream = SDL_RWFromConstMem(text.data(), static_cast<int>(text.size()));
  SDL_Surface* surface = IMG_LoadSVG_RW(stream);
  SDL_RWclose(stream);
  if (!surface) throw std::runtime_error(fmt::format("{}: {}", source.origin, SDL_GetError()));
  return ToBitmap(*OwnSurface(surface));
}

Rect SvgPicture::InkWithin(const Rect& box) const {
  constexpr int kProbe = 256;
  // The longer side gets 256 pixels, and the shorter is rounded up to whole pixels of the same
  // size. A box of 100 by 50 gives steps of about 0.39 and a probe of 256 by 128.
  const float step = std::max(box.width, box.height) / kProbe;
  const int width = std::ceil(box.width / step), height = std::ceil(box.height / step);
  const PixelBox ink = Rasteriser::InkBox(Render({box.x, box.y, width * step, height * step}, width, height));
  // Without ink the box is one step wide at the pivot rather than empty, because Resolution and
  // Render divide by its sides.
  if (ink.IsEmpty()) return {source.pivot.x, source.pivot.y, step, step};
  // A tip too fine for the probe may reach a little further.
  return {box.x + (ink.left - 1) * step, box.y + (ink.top - 1) * step, (ink.right - ink.left + 2) * step,
          (ink.bottom - ink.top + 2) * step};
}

Rect SvgPicture::TakeMeasure() const {
  // Roughly, anywhere that the sheet could hold it, then closely.
  const float reach = std::max(source.canvas.width, source.canvas.height);
  // The second probe spreads its 256 pixels over just the ink that the first one found, which
  // makes its steps finer. The first looks on all sides of the pivot, as a part has lost its own
  // transform and may lie outside the canvas.
  const Rect box = source.box
                       ? *source.box
                       : InkWithin(InkWithin({source.pivot.x - reach, source.pivot.y - reach, 2 * reach, 2 * reach}));
  // Turns y over: with the pivot at 40, a box from 10 down to 30 becomes one from 10 up to 30, as
  // 40 - 10 - 20 = 10.
  return {box.x - source.pivot.x, source.pivot.y - box.y - box.height, box.width, box.height};
}

const Rect& SvgPicture::Bounds() const {
  // Other threads that ask meanwhile wait here. If measuring throws, the flag stays unset and the
  // next caller tries again.
  std::call_once(measure->isTaken, [this] {
    measure->bounds = TakeMeasure();
    // Set after the bounds, so whoever sees it true can read them without waiting.
    measure->isKnown = true;
  });
  return measure->bounds;
}

bool SvgPicture::IsBeingMeasured() const {
  constexpr int64_t kFrames = 4;
  return !measure->isKnown && Clock::FrameCount() < measure->loadedIn + kFrames && PictureCrew::IsAtWork();
}

float SvgPicture::Resolution(float pixelsPerUnit) const {
  const float side = LongerSide(), pixels = side * pixelsPerUnit;
  const float sharpened = pixels < 400 ? pixels * 1.25f : pixels;  // small things move by fractions of a pixel
  // Texels along the longer side, divided back into texels per unit. A side of 32 units at 4
  // pixels each is 128 pixels, sharpened to 160, so the result is 5.
  return std::clamp(sharpened, 12.0f, source.maxTexels) / side;
}

Picture::Raster SvgPicture::Rasterise(float texelsPerUnit) const {
  const Rect& area = Bounds();
  // Holds the longer side to `maxTexels` whatever the caller asks for, and scales the other side
  // alike.
  const float scale = std::min(texelsPerUnit, source.maxTexels / std::max(area.width, area.height));
  // The reverse of the turn in TakeMeasure, back to the y down box that Render expects.
  const Rect box{area.x + source.pivot.x, source.pivot.y - area.y - area.height, area.width, area.height};
  const auto texels = [&](float length) { return std::max(1, static_cast<int>(std::lround(length * scale))); };
  return {Render(box, texels(area.width), texels(area.height)), area};
}

std::shared_ptr<const SvgPicture> SvgPicture::Recoloured(const std::map<std::string, std::string>& palette) const {
  // A reference to the map's own entry, so filling it below also stores the copy.
  auto& copy = recoloured[palette];
  if (copy) return copy;
  // In one pass, so that a palette can swap two colours.
  const std::string& text = source.markup;
  std::string markup;
  markup.reserve(text.size());
  size_t done = 0;
  for (size_t hash; (hash = text.find('#', done)) != npos;) {
    // A colour runs to the next delimiter and is compared as written, so case matters. A reference
    // such as "url(#glow)" is looked up too, and is copied unchanged unless the palette names it.
    const size_t end = std::min(text.find_first_of("\"');, ", hash), text.size());
    const std::string color = text.substr(hash, end - hash);
    const auto replacement = palette.find(color);
    markup.append(text, done, hash - done).append(replacement == palette.end() ? color : replacement->second);
    done = end;
  }
  markup.append(text, done);
  Source changed = source;
  changed.markup = std::move(markup);
  // New colours leave the shape alone, so the copy shares the measure and needs no probe of its
  // own.
  copy.reset(new SvgPicture(std::move(changed), measure));
  return copy;
}
