/*
 * Gathers picture entries from functions registered before main, and draws each by setting its
 * scene, waiting, taking a screenshot and looking for overflowing texts in several screen shapes.
 * Entries() runs the registered functions anew on each call, while an entry's `show` runs only
 * when it is drawn.
 */
#include "platform/playtest/gallery.h"

#include "platform/assets/instantiate.h"
#include "platform/draw/screen.h"
#include "platform/navigation/window_layers.h"
#include "platform/playtest/playtest.h"
#include "platform/text/strings.h"
#include "platform/ui/canvas.h"
#include "platform/ui/inspect.h"

namespace {

struct Shape {
  const char* name;
  float aspect;
};
constexpr double kSecondsToReshape = 0.1;
constexpr Shape kFurtherShapes[] = {{"4x3", 4.f / 3}, {"21x9", 21.f / 9}};

// Built on first use, so that registrations from other files work in whatever order their statics
// are initialised.
std::vector<void (*)(Gallery&)>& Contributors() {
  static std::vector<void (*)(Gallery&)> contributors;  // complete before main starts
  return contributors;
}

}  // namespace

void Gallery::Entry::Draw(Playtest& playtest, const std::filesystem::path& file, bool allShapes) const {
  std::filesystem::create_directories(file.parent_path());
  // Such an entry skips the scene, the wait and the check for overflows.
  if (save) return save(file);
  show(playtest);
  playtest.Wait(settleSeconds);
  playtest.Screenshot(file);
  std::vector<std::string> problems = UiInspect::Overflows();

  const Vec2 size = Screen::Size();
  for (const auto& [name, aspect] : kFurtherShapes) {
    // The height stays and the width follows: at 1080 high, 4:3 is 1440 wide.
    Screen::SetSize(static_cast<int>(std::lround(size.y * aspect)), static_cast<int>(size.y));
    playtest.Wait(kSecondsToReshape);
    for (const std::string& problem : UiInspect::Overflows()) {
      // What already overflowed in the first shape is not repeated, but a problem new in both
      // further shapes is listed for each.
      if (std::ranges::count(problems, problem) == 0) problems.push_back(fmt::format("{}: {}", name, problem));
    }
    if (allShapes) playtest.Screenshot(file.parent_path() / fmt::format("{}_{}.png", file.stem().string(), name));
  }
  // Thrown last, so that the pictures are there to look at even when a text does not fit.
  if (!problems.empty()) throw PlaytestFailure(Strings::Join(problems, "\n"));
}

Gallery::Entry Gallery::Layout(const std::string& key) {
  return {key, [key](Playtest&) {
            const Ref<Canvas> canvas = SceneObject::Create("Layout")->AddComponent<Canvas>();
            Instantiate("ModalBackdrop", canvas->GetTransform());
            Instantiate(key, canvas->GetTransform());
          }};
}

bool Gallery::Register(void (*addEntries)(Gallery&)) {
  Contributors().push_back(addEntries);
  return true;
}

std::vector<Gallery::Entry> Gallery::Entries() {
  Gallery gallery;
  for (const auto addEntries : Contributors()) addEntries(gallery);
  std::ranges::sort(gallery.entries, {}, &Entry::name);
  return gallery.entries;
}

// The reference is good only until the next entry is added, which may move the vector's contents,
// so set further fields right away.
Gallery::Entry& Gallery::Add(std::string name, std::function<void(Playtest&)> show) {
  return entries.emplace_back(Entry{std::move(name), std::move(show)});
}

Gallery::Entry& Gallery::AddWindow(std::string key, std::function<Args()> sample) {
  return Add(key, [=](Playtest& playtest) {
    // Opening is not awaited here; the wait for `key` below holds the picture back until the
    // window is there.
    WindowLayers::Current()->Open(key, sample ? sample() : Args()).Forget();
    playtest.WaitFor(key);
  });
}
