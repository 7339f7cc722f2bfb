#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "platform/data/args.h"

class Playtest;

/// In a .cpp file of any layer: adds pictures to `playtest --gallery`. Its body is given `Gallery& gallery`.
///
///     GALLERY(Shop) {
///       gallery.AddWindow("PopupBuy", [] { return Args{"coins", 3}; });
///     }
#define GALLERY(Name)                                                                             \
  static void Add##Name##ToGallery(Gallery& gallery);                                             \
  [[maybe_unused]] static const bool kGalleryHas##Name = Gallery::Register(Add##Name##ToGallery); \
  static void Add##Name##ToGallery(Gallery& gallery)

/// The pictures by which the game's look is reviewed. Each is taken in a game of its own, on fresh data.
class Gallery {
 public:
  struct Entry {
    /// Sets the scene, lets it settle and takes the picture. Throws PlaytestFailure if a text in it does not fit, be it
    /// on a screen of 16:9, 4:3 or 21:9. With `allShapes` those two are drawn too.
    void Draw(Playtest& playtest, const std::filesystem::path& file, bool allShapes = false) const;

    /// The picture's file, without ".png". It may lie in a folder: "rigs/brute".
    std::string name;
    /// Sets up what is to be seen.
    std::function<void(Playtest&)> show;
    /// Where the game starts; empty for its usual boot.
    std::string scene = "Gallery";
    /// How long things get to settle before the picture is taken.
    double settleSeconds = 1.5;
    /// For a picture that is no screenshot.
    std::function<void(const std::filesystem::path&)> save;
  };

  static bool Register(void (*addEntries)(Gallery&));
  /// Sorted by name. It needs a running Engine.
  static std::vector<Entry> Entries();

  /// The bare layout of a template, whose class need not exist yet.
  static Entry Layout(const std::string& key);

  Entry& Add(std::string name, std::function<void(Playtest&)> show);
  /// A screen, popup, activity or toast. `sample` runs in the started game, and may also set up the player's data.
  Entry& AddWindow(std::string key, std::function<Args()> sample = {});

 private:
  std::vector<Entry> entries;
};
