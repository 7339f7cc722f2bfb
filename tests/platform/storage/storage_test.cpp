/*
 * Checks that saves and preferences survive restarts, damage, full disks and kills. Saves go to a
 * cache unless the settings name the file, so most tests save through one way and read through the
 * other to tell memory from disk. Faults are made real: broken contents, a directory in place of a
 * file, dangling links, a file size limit and a killed child process. Errors that a test provokes
 * on purpose are declared before the step that logs them.
 */
#include <gmock/gmock.h>

#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "platform/core/paths.h"
#include "platform/math/random.h"
#include "platform/storage/data_folder_lock.h"
#include "platform/storage/files.h"
#include "platform/storage/preferences.h"
#include "platform/storage/save_files.h"
#include "platform/storage/save_health.h"
#include "support/engine_test.h"

namespace {

using StorageTest = EngineTest;

// The default of 500 differs from the fallbacks in the tests, so a result tells whether a field
// was missing or the whole entry.
struct Purse {
  int coins = 500;
  std::string note;
  FIELDS(Purse, coins, note)
};

const SaveSettings kOnDisk{.location = SaveLocation::File};

/// While it lives, no file can grow beyond a few bytes.
class FullDisk {
 public:
  // Beyond the limit the system sends SIGXFSZ, which would end the process. Ignored, it leaves the
  // write to fail with an error, as on a full disk.
  FullDisk() : handler(signal(SIGXFSZ, SIG_IGN)) {
    getrlimit(RLIMIT_FSIZE, &before);
    // The hard limit stays as it was, since an ordinary process may not raise it again and could
    // not undo the change.
    const rlimit tiny{8, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tiny);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, handler);
  }

 private:
  sighandler_t handler;
  rlimit before{};
};

std::string OnDisk(const std::string& name) { return Files::Read(Paths::Data() / name).value_or("(no file)"); }

TEST_F(StorageTest, SavesReachTheDiskOnlyWhenStored) {
  SaveFiles::Save("purse", Purse{7});
  EXPECT_EQ(SaveFiles::Load<Purse>("purse").coins, 7);
  // Read past the cache, the file has no purse yet, so the fallback comes back.
  EXPECT_EQ(SaveFiles::Load("purse", Purse{-1}, kOnDisk).coins, -1);
  EXPECT_FALSE(SaveFiles::FileExists());

  ASSERT_TRUE(SaveFiles::StoreCachedFile());
  const Json entry = Json::Parse(OnDisk(kOnDisk.path)).At("purse");
  EXPECT_TRUE(entry.At("__type").AsString().ends_with("Purse"));
  EXPECT_EQ(entry.At("value").Dump(), R"({"coins":7,"note":""})");

  SaveFiles::DeleteKey("purse");
  EXPECT_FALSE(SaveFiles::KeyExists("purse"));
  // Reading the file into the cache again drops the deletion, which was never stored.
  SaveFiles::CacheFile();
  EXPECT_TRUE(SaveFiles::KeyExists("purse"));

  SaveFiles::DeleteFile();
  // Storing after the file was deleted must not bring it back from the cache.
  SaveFiles::StoreCachedFile();
  EXPECT_FALSE(SaveFiles::FileExists());
}

TEST_F(StorageTest, SwitchingTheDefaultFileKeepsTheTwoApart) {
  SaveFiles::Save("purse", Purse{1});
  SaveFiles::DefaultSettings().path = "other";
  SaveFiles::SaveRaw(R"({"purse": {"value": {"note": "older"}}})", SaveFiles::DefaultSettings().At(SaveLocation::File));
  // The entry exists but has no coins, so the field keeps its default of 500, and the fallback of
  // -1 is not used.
  EXPECT_EQ(SaveFiles::Load("purse", Purse{-1}).coins, 500);
  EXPECT_EQ(SaveFiles::Load("purse", Purse{-1}, {}).coins, 1);

  EXPECT_THROW(SaveFiles::SaveRaw("[]"), JsonError);
  // A name may not lead out of the data folder, nor be empty.
  for (const char* name : {"../escape", "/tmp/escape", "..", ""}) {
    EXPECT_THROW(SaveFiles::SaveRaw("{}", {name, SaveLocation::File}), std::invalid_argument) << name;
  }
}

TEST_F(StorageTest, UnreadableSavesAreSetAsideAndNeverOverwritten) {
  // Cut-off JSON, an empty file, a list in place of an object, and sound JSON with a value of the
  // wrong type all count as damage.
  const std::vector<std::string> damaged = {R"({"purse": {"val)", "", "[]", R"({"purse":{"value":{"coins":[]}}})"};
  for (const std::string& content : damaged) {
    Files::WriteAtomically(Paths::Data() / kOnDisk.path, content);
    ExpectError("set aside");
    EXPECT_EQ(SaveFiles::Load("purse", Purse{-1}, kOnDisk).coins, -1);
    EXPECT_TRUE(SaveFiles::Save("purse", Purse{2}, kOnDisk));
  }
  for (size_t index = 0; index < damaged.size(); ++index) {
    // The copies are numbered from 1 in the order of the damage, so a later one never replaces an
    // earlier one.
    EXPECT_EQ(OnDisk(fmt::format("{}.unreadable-{}", kOnDisk.path, index + 1)), damaged[index]);
  }
}

TEST_F(StorageTest, AFailingDiskIsNoDamage) {
  const auto file = Paths::Data() / kOnDisk.path;
  std::filesystem::create_directory(file);  // Opens, but cannot be read.
  EXPECT_THROW(SaveFiles::Load<Purse>("purse"), std::system_error);
  EXPECT_TRUE(std::filesystem::is_directory(file));
  // A failed read says nothing about the contents, so the file is neither set aside nor reported
  // as damaged.
  EXPECT_FALSE(SaveFiles::TakeDamage({}));
}

TEST_F(StorageTest, ASaveBehindALinkStaysThereAndAMissingOneIsNotReplaced) {
  const auto drive = temporaryFolder.Path() / "drive";
  const auto link = Paths::Data() / kOnDisk.path;
  std::filesystem::create_directory(drive);
  std::filesystem::create_symlink(drive / "save", link);
  // The link points to a file that is not there, as when a drive is not mounted. A new save in its
  // place would hide the real one, so saving and locking both refuse.
  EXPECT_THROW(SaveFiles::Save("purse", Purse{1}), std::runtime_error);
  EXPECT_THROW(DataFolderLock{Paths::Data()}, std::runtime_error);
  EXPECT_TRUE(std::filesystem::is_symlink(link));

  Files::WriteAtomically(drive / "save", R"({"purse": {"value": {"coins": 7}}})");
  EXPECT_NO_THROW(DataFolderLock{Paths::Data()});
  EXPECT_EQ(SaveFiles::Load<Purse>("purse").coins, 7);
  SaveFiles::Save("purse", Purse{8}, kOnDisk);
  // The new contents must land behind the link. Renaming a finished file onto the link itself
  // would replace it.
  EXPECT_EQ(Json::Parse(Files::Read(drive / "save").value()).At("purse").At("value").At("coins"), 8);
  std::filesystem::remove_all(drive);
  ExpectError("Could not save zq.brask");
  EXPECT_FALSE(SaveFiles::StoreCachedFile());
  EXPECT_TRUE(std::filesystem::is_symlink(link));
}

TEST_F(StorageTest, AFullDiskIsReportedAndLosesNothing) {
  SaveFiles::Save("purse", Purse{1}, kOnDisk);
  SaveFiles::Save("purse", Purse{2});
  Preferences::SetInt("volume", 3);
  ExpectError("Could not save zq.brask");
  ExpectError("Could not save preferences.json");
  bool anySaved = false;
  {
    // The limit holds for the whole process, test output to a file included, so the results are
    // gathered here and checked after the block.
    const FullDisk full;
    anySaved |= SaveFiles::StoreCachedFile();
    Preferences::SaveInBackground();
    anySaved |= Preferences::Save();
  }
  EXPECT_FALSE(anySaved);
  EXPECT_EQ(SaveFiles::Load<Purse>("purse", {}, kOnDisk).coins, 1);
  // A failed save must also clear away its half-written file.
  EXPECT_EQ(OnDisk(kOnDisk.path + ".tmp"), "(no file)");

  // The failure left the newer values in memory, so trying again is enough to store them.
  EXPECT_TRUE(SaveFiles::StoreCachedFile() && Preferences::Save());
  EXPECT_EQ(SaveFiles::Load<Purse>("purse", {}, kOnDisk).coins, 2);
  EXPECT_EQ(OnDisk("preferences.json"), R"({"volume":3})");
}

TEST_F(StorageTest, AKillDuringASaveLeavesTheOldFileOrTheNew) {
  // A long note makes each save take longer to write and shows whether the file is whole.
  const std::string padding(20'000, 'x');
  const auto save = [&](int number) {
    SaveFiles::Save("purse", Purse{number, padding});
    return SaveFiles::StoreCachedFile();
  };
  const auto start = std::chrono::steady_clock::now();
  ASSERT_TRUE(save(0));
  const int microsecondsPerSave = (std::chrono::steady_clock::now() - start) / std::chrono::microseconds(1);

  for (int saved = 0; saved < 500;) {
    // The child writes a byte for each save that it has finished.
    int progress[2];
    ASSERT_EQ(pipe(progress), 0);
    // The child has its own copy of the cache and of the counter. What reaches the parent is the
    // file and the bytes in the pipe.
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0) {
      while (save(++saved) && write(progress[1], "+", 1) == 1) continue;
      // This is reached when a save or a write fails. The child then ends without a signal, which
      // the parent takes as a failed test.
      _exit(1);
    }
    // While the parent held this end open, the reads after the child's death would wait forever
    // instead of finding the end of the pipe.
    close(progress[1]);
    char byte = 0;
    saved += read(progress[0], &byte, 1);
    // Waiting from nothing to two saves' time lets the kill strike at changing points of a save.
    usleep(Random::Range(0, 2 * microsecondsPerSave));
    kill(child, SIGKILL);
    int status = 0;
    waitpid(child, &status, 0);
    while (read(progress[0], &byte, 1) == 1) ++saved;
    close(progress[0]);
    ASSERT_TRUE(WIFSIGNALED(status));

    const Purse purse = SaveFiles::Load<Purse>("purse", {}, kOnDisk);
    ASSERT_EQ(purse.note.size(), padding.size());
    // With 9 saves reported, the disk holds 9, or 10 if the kill came after the file was in place
    // but before its byte was sent.
    ASSERT_TRUE(purse.coins == saved || purse.coins == saved + 1) << purse.coins << " after " << saved << " saves";
    // The next child goes on from what the disk holds, or its numbers would not match the file.
    saved = purse.coins;
  }
}

TEST_F(StorageTest, PreferencesAreTypedAndChangeTheDiskOnlyWhenFlushed) {
  Files::WriteAtomically(Paths::Data() / "preferences.json", R"({"run":"saved","level":3,"big":3000000000})");
  EXPECT_EQ(Preferences::GetInt("level"), 3);
  EXPECT_EQ(Preferences::GetInt("run", -1), -1);
  // 3000000000 does not fit an int, so the fallback is given and not a wrapped number.
  EXPECT_EQ(Preferences::GetInt("big", -1), -1);
  EXPECT_EQ(Preferences::GetString("level", "none"), "none");

  Preferences::DeleteKey("run");
  Preferences::SetFloat("volume", 1);
  Step();
  EXPECT_FALSE(Preferences::HasKey("run"));
  EXPECT_TRUE(Json::Parse(OnDisk("preferences.json")).Has("run"));
  // Being paused writes the changes out, while the step before did not.
  engine->SetPaused(true);
  EXPECT_FALSE(Json::Parse(OnDisk("preferences.json")).Has("run"));

  Preferences::SetString("name", "Ада");
  Restart();
  EXPECT_EQ(Preferences::GetString("name"), "Ада");
  EXPECT_EQ(Preferences::GetFloat("volume"), 1);
}

TEST_F(StorageTest, PreferencesOutliveTheLossOfTheirFile) {
  Preferences::SetString("account", "K7QF");
  EXPECT_TRUE(Preferences::Save());
  ExpectError("unreadable");
  for (const char* damage : {"", "{\"acc", "[]", "{\"fontSize\":14}"}) {
    Restart();
    // The file is damaged after the restart, and the damage still counts, because preferences are
    // read at their first use.
    Files::WriteAtomically(Paths::Data() / "preferences.json", damage);
    EXPECT_EQ(Preferences::GetString("account"), "K7QF") << damage;
  }
  Restart();
  std::filesystem::remove(Paths::Data() / "preferences.json");
  EXPECT_EQ(Preferences::GetString("account"), "K7QF");

  // The game may be killed after this.
  Preferences::SetString("run", "room 7");
  Preferences::SaveInBackground();
  const auto isCopied = [] { return OnDisk("preferences.copy.json").find("room 7") != std::string::npos; };
  // The copy is written in the background, so this looks for it every 5 ms, for up to 5 s.
  for (int wait = 0; wait < 1000 && !isCopied(); ++wait) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  EXPECT_TRUE(isCopied());
}

TEST_F(StorageTest, OnlyOneGameCanHoldADataFolder) {
  const auto folder = Paths::Data() / "new";
  std::optional<DataFolderLock> first(folder);
  // Both locks are in one process, so a kind of lock that a process may take twice would not pass.
  EXPECT_THROW(DataFolderLock{folder}, std::runtime_error);
  first.reset();
  EXPECT_NO_THROW(DataFolderLock{folder});
}

TEST_F(StorageTest, AFolderThatCannotBeWrittenIsNamedInPlainWords) {
  const auto file = Paths::Data() / "file";
  Files::WriteAtomically(file, "");
  try {
    const DataFolderLock lock(file);
    ADD_FAILURE() << "it was accepted";
  } catch (const std::exception& error) {
    EXPECT_THAT(error.what(), testing::StartsWith("The game cannot save in " + file.string() + ": Not a directory."));
  }
}

}  // namespace
