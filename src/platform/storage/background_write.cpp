/*
 * Writes run through std::async, one at a time, and the future `write` stands for the one under
 * way. Each new write first calls Finish(), and so does the frame loop once the future is ready,
 * so a failure is logged without anyone asking.
 */
#include "platform/storage/background_write.h"

#include "platform/core/frame_loop.h"
#include "platform/core/log.h"
#include "platform/storage/files.h"
#include "platform/storage/json_file.h"

BackgroundWrite::BackgroundWrite() {
  FrameLoop::On(Phase::Services).Subscribe(this, [this] {
    // Waiting zero seconds only asks whether the write is done, so Finish() does not block the
    // frame here.
    if (write.valid() && write.wait_for(std::chrono::seconds(0)) == std::future_status::ready) Finish();
  });
}

void BackgroundWrite::Start(std::filesystem::path path, std::string text, std::filesystem::path copy) {
  Finish();
  fileName = path.filename().string();
  write = std::async(std::launch::async, [path = std::move(path), text = std::move(text), copy = std::move(copy)] {
    Files::WriteAtomically(path, text);
    // The copy comes second: if the first write throws, the copy keeps its old content.
    if (!copy.empty()) Files::WriteAtomically(copy, text);
  });
}

bool BackgroundWrite::StoreNow(const std::filesystem::path& path, std::string_view text) {
  // Without this wait, an older write could land after this one and undo it.
  Finish();
  hasFailed = !JsonFile::Store(path, text);
  return !hasFailed;
}

void BackgroundWrite::Finish() {
  if (!write.valid()) return;
  try {
    // get() rethrows what the thread threw, and leaves the future invalid, which is what
    // IsRunning() looks at.
    write.get();
    hasFailed = false;
  } catch (const std::exception& error) {
    hasFailed = true;
    Log::Error("Could not save {}: {}", fileName, error.what());
  }
}
