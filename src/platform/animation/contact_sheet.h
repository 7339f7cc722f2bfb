#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

class Rig;

/// Draws clips of a rig, each as a row of frames with its events and hit times, into a PNG file. No names means all.
void SaveContactSheet(std::shared_ptr<const Rig> rig, const std::filesystem::path& file,
                      const std::vector<std::string>& clipNames = {});
