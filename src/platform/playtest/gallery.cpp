#include "platform/playtest/gallery.h"

#include "platform/navigation/window_layers.h"
#include "platform/playtest/playtest.h"
#include "platform/text/strings.h"
#include "platform/ui/inspect.h"

namespace {

std::vector<void (*)(Gallery&)>& Contributors() {
  static std::vector<void (*)(Gallery&)> contributors;  // complete before main starts
  return contributors;
}

}  // namespace

void Gallery::Entry::Draw(Playtest& playtest, const std::filesystem::path& file) const {
  std::filesystem::create_directories(file.parent_path());
  if (save) return save(file);
  show(playtest);
  playtest.Wait(settleSeconds);
  playtest.Screenshot(file);
  const std::vector<std::string> overflows = UiInspect::Overflows();
  if (!overflows.empty()) throw PlaytestFailure(Strings::Join(overflows, "\n"));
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

Gallery::Entry& Gallery::Add(std::string name, std::function<void(Playtest&)> show) {
  return entries.emplace_back(Entry{std::move(name), std::move(show)});
}

Gallery::Entry& Gallery::AddWindow(std::string key, std::function<Args()> sample) {
  return Add(key, [=](Playtest& playtest) {
    WindowLayers::Current()->Open(key, sample ? sample() : Args()).Forget();
    playtest.WaitFor(key);
  });
}
