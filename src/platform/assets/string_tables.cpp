/*
 * Looks up the player's texts by table and key in the current locale, then in English, and holds
 * translations against English when the assets are checked. Lookups reach the data through
 * Entries, which lists a locale's files when that locale is first asked for, reads a table's files
 * when that table is, and drops everything once the asset store has a new revision. The locale and
 * the device name decide which entry wins, and a change of either raises localeChanged. The asset
 * check at the end reads the files into maps of its own instead.
 */
#include "platform/assets/string_tables.h"

#include <algorithm>

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/device_texts.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/text/strings.h"

namespace {

constexpr std::string_view kFolder = "strings";

struct TextDevice {
  std::string name;
};

// A file's key is "strings/<locale>/<table>", with "/<file>" for a table that is a folder.
std::string LocaleOf(std::string_view key) { return Strings::Split(key, "/").at(1); }
std::string TableOf(std::string_view key) { return Strings::Split(key, "/").at(2); }

void ReadEntries(const std::string& asset, StringTables::Table& entries) {
  StringTables::Table read;
  Assets::ReadInto(asset, read);
  // merge moves over the keys that entries lacks and leaves the others in read, so what remains
  // there is exactly the duplicates. The text that came first stays, and the new keys are already
  // in the table when the error is thrown.
  entries.merge(read);
  if (read.empty()) return;
  throw AssetError(
      fmt::format("{}: {}: another file of the table has this key", Assets::FileOf(asset), read.begin()->first));
}

/// The places, such as {0}, and the tags, such as <b>, that a text holds, in alphabetical order. A place counts without
/// its style: each language writes its numbers and dates its own way.
std::vector<std::string> MarksIn(std::string_view text) {
  constexpr std::string_view kOpening = "{<";
  constexpr std::string_view kClosing = "}>";
  std::vector<std::string> marks;
  for (size_t start = text.find_first_of(kOpening); start != text.npos;
       start = text.find_first_of(kOpening, start + 1)) {
    // The two constants pair up by index, so '{' looks for '}' and '<' for '>'. An opening with no
    // closing after it, as in "a < b", is no mark.
    const size_t end = text.find(kClosing[kOpening.find(text[start])], start);
    if (end == text.npos) continue;
    const std::string_view mark = text.substr(start, end + 1 - start);
    const size_t style = text[start] == '{' ? mark.find(':') : mark.npos;
    // In "{0:N2}" the colon is at 2, so "{0" is kept and "}}", which fmt prints as one brace,
    // closes it: "{0}". A tag keeps its colon.
    marks.push_back(style == mark.npos ? std::string(mark) : fmt::format("{}}}", mark.substr(0, style)));
  }
  // Sorting lets a translation put its marks in another order. Repeats stay in, so a mark used
  // twice in English must be used twice in the translation.
  std::ranges::sort(marks);
  return marks;
}

/// A translation has exactly the keys of the English table, and each text the same places and tags.
void CheckTranslation(AssetCheck& check, const std::string& name, const StringTables::Table& english,
                      const StringTables::Table& translation) {
  const auto fail = [&](const std::string& key, std::string_view problem) {
    check.Fail(fmt::format("{}: {}: {}", name, key, problem));
  };
  for (const auto& [key, text] : english) {
    const auto translated = translation.find(key);
    if (translated == translation.end()) {
      fail(key, "not translated");
    } else if (const auto wanted = MarksIn(text), found = MarksIn(translated->second); wanted != found) {
      fail(key,
           fmt::format("has \"{}\" where English has \"{}\"", Strings::Join(found, " "), Strings::Join(wanted, " ")));
    }
  }
  // Entries for one device, such as "jump@pad", count as keys of their own here, so a translation
  // can't have one that English lacks.
  for (const auto& [key, text] : translation) {
    if (!english.contains(key)) fail(key, "unknown in English");
  }
}

}  // namespace

void ShowTextsFor(std::string device) {
  // The name is stored by copy, since device is still needed for the comparison with the old name
  // that exchange returns. The same device again raises no event.
  if (std::exchange(Global<TextDevice>().name, device) != device) Global<StringTables>().localeChanged();
}

std::vector<std::string> StringTables::Locales() const {
  std::vector<std::string> codes{std::string(kEnglish)};
  for (const std::string& key : Assets::KeysIn(kFolder)) {
    // Codes are added in the order in which KeysIn gives their files, so the order of all but
    // English rests on that.
    if (std::ranges::count(codes, LocaleOf(key)) == 0) codes.push_back(LocaleOf(key));
  }
  return codes;
}

void StringTables::SetLocale(std::string code) {
  if (code == locale) return;
  // Stored before the event is raised, so that listeners who look up a text already get the new
  // locale.
  locale = std::move(code);
  localeChanged();
}

bool StringTables::HasTable(std::string_view table) { return Entries(locale, table) || Entries(kEnglish, table); }

// The result points into the loaded tables. A later lookup that meets a new asset revision clears
// them, so a text that must last has to be copied.
const std::string* StringTables::Find(std::string_view table, std::string_view key) {
  const std::string ownKey = fmt::format("{}@{}", key, Global<TextDevice>().name);
  // For "jump" on the device "pad", the order is "jump@pad" and "jump" in the current locale, then
  // the same two in English. A plain translation therefore wins over an English text made for the
  // device.
  for (const std::string_view code : {std::string_view(locale), kEnglish}) {
    const Table* entries = Entries(code, table);
    if (!entries) continue;
    if (const auto entry = entries->find(ownKey); entry != entries->end()) return &entry->second;
    if (const auto entry = entries->find(key); entry != entries->end()) return &entry->second;
  }
  return nullptr;
}

const std::string* StringTables::Find(std::string_view tableAndKey) {
  const size_t slash = tableAndKey.find('/');
  // Only the first slash separates, so "Menu/a/b" is the key "a/b" of the table "Menu".
  return slash == std::string_view::npos ? nullptr : Find(tableAndKey.substr(0, slash), tableAndKey.substr(slash + 1));
}

std::string StringTables::WithDecimalMark(std::string text) {
  const std::string* mark = text.find('.') != text.npos ? Find("Numbers", "decimal_mark") : nullptr;
  if (!mark || *mark == ".") return text;
  const auto isDigit = [&](size_t at) { return at < text.size() && '0' <= text[at] && text[at] <= '9'; };
  std::string result;
  for (size_t i = 0; i < text.size();) {
    const size_t start = i;
    int points = 0;
    // Takes a run of digits along with the points that stand between two digits. With a comma as
    // the mark, "v1.2.3 in 1.5 s." becomes "v1.2.3 in 1,5 s.": the first run has two points and
    // the last point has no digit after it. At the end of the text, text[i] is the string's
    // closing null and ends the run.
    for (; isDigit(i) || (text[i] == '.' && i > start && isDigit(i + 1)); ++i) points += text[i] == '.';
    // No number starts here, so one character is copied as it is; without this step the loop would
    // not advance.
    if (i == start) ++i;
    std::string part = text.substr(start, i - start);
    if (points == 1) part.replace(part.find('.'), 1, *mark);
    result += part;
  }
  return result;
}

const StringTables::Table* StringTables::Entries(std::string_view code, std::string_view table) {
  // Clearing all locales makes every pointer handed out before invalid, including those to tables
  // of other locales.
  if (const int revision = Global<AssetStore>().Revision(); std::exchange(assetRevision, revision) != revision) {
    locales.clear();
  }
  auto tables = locales.find(code);
  if (tables == locales.end()) {
    // Only the names of the files are gathered here. A locale without files keeps its empty entry,
    // so it isn't listed again until the revision changes.
    tables = locales.emplace(code, Tables()).first;
    for (const std::string& key : Assets::KeysIn(fmt::format("{}/{}", kFolder, code))) {
      tables->second[TableOf(key)].unread.push_back(key);
    }
  }
  const auto files = tables->second.find(table);
  if (files == tables->second.end()) return nullptr;
  // The list is emptied before the reading starts, so each file is tried once per revision, even
  // if it can't be read.
  for (const std::string& asset : std::exchange(files->second.unread, {})) {
    Guarded("String table", [&] { ReadEntries(asset, files->second.entries); });
  }
  return &files->second.entries;
}

std::string LocalizedString::Text() const {
  if (IsEmpty()) return {};
  if (const std::string* text = Global<StringTables>().Find(table, key)) return *text;
  Log::Error("There is no text {}/{}", table, key);
  return {};
}

void ReadJson(const Json& json, LocalizedString& value, JsonReader& reader) {
  std::string name;
  reader.Read(json, name);
  const size_t slash = name.find('/');
  if (!name.empty() && slash == std::string::npos) json.Expected("\"table/key\"");
  // An empty name has no slash, and npos + 1 wraps around to 0, so both parts come out empty.
  value = {name.substr(0, slash), name.substr(slash + 1)};
  reader.Mention("string", name);
}

Json WriteJson(const LocalizedString& value, JsonWriter&) {
  return value.IsEmpty() ? "" : value.table + "/" + value.key;
}

ASSET_CHECK(StringTables) {
  check.Resolve("string", [](const std::string& name) { return Global<StringTables>().Find(name) != nullptr; });

  std::map<std::string, std::map<std::string, StringTables::Table>> locales;
  check.Each(kFolder, [&](const std::string& asset) { ReadEntries(asset, locales[LocaleOf(asset)][TableOf(asset)]); });
  // English is taken out of the map so that the loop below doesn't compare it with itself.
  const auto english = std::move(locales[std::string(StringTables::kEnglish)]);
  locales.erase(std::string(StringTables::kEnglish));
  for (auto& [code, tables] : locales) {
    // A locale that lacks a whole table gets an empty one, so that each of its English keys is
    // reported as not translated.
    for (const auto& [table, entries] : english) tables.try_emplace(table);
    for (const auto& [table, entries] : tables) {
      const auto original = english.find(table);
      // A table that English lacks is compared with an empty one, which reports all its keys as
      // unknown.
      CheckTranslation(check, fmt::format("assets/{}/{}/{}", kFolder, code, table),
                       original == english.end() ? StringTables::Table() : original->second, entries);
    }
  }
}
