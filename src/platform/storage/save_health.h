#pragma once

#include "platform/storage/save_files.h"

namespace SaveFiles {

/// Whether the last attempt to write a save failed, so that what has happened since is only in memory.
bool HasStoreFailed();

/// Whether something in the file was damaged when it was read. Each damage is told once.
bool TakeDamage(const SaveSettings& settings = DefaultSettings());

}  // namespace SaveFiles
