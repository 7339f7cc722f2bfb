/*
 * Turns C++ records into JSON and back through the field lists they declare, and clones them. One
 * large record holds a field of each supported kind and is compared with a fixed text, so order
 * and number format count too. The stored style forgives differences in old data, while the asset
 * style names values and rejects what it does not know. The last test covers the two containers
 * used as fields: their addresses, order and copies.
 */
#include "platform/data/fields.h"

#include <gmock/gmock.h>

#include "platform/data/ordered_map.h"
#include "platform/data/stable_list.h"

namespace {

ENUM(Metal, Iron, Gold = 5)
FLAG_ENUM(Ward, None = 0, Fire = 1, Cold = 2)

struct Loot {
  Metal type = Metal::Iron;
  int count = 1;
  FIELDS(Loot, type, count)
};
// The macro must add nothing that stops brace initialisation, which the container test uses with
// .count.
static_assert(std::is_aggregate_v<Loot>);

struct Stamped {
  virtual ~Stamped() = default;
  int stamp = 0;
};

class Effect {
 public:
  virtual ~Effect() = default;
  virtual int Power() const = 0;
  int doubled = 0;

 protected:
  int level = 1;

 private:
  // Runs after the fields are read, so a level of 2 gives 4. The doubled value is not in the field
  // list and is not written.
  void AfterLoad() { doubled = 2 * level; }
  FIELDS(Effect, level)
};

/// Stands between two lists without one of its own, and moves Effect away from the object's start.
struct Lasting : Stamped, virtual Effect {};

struct Burn : Lasting {
  int Power() const override { return level * heat; }
  int heat = 1;
  std::shared_ptr<Effect> next;
  FIELDS(Burn, heat, next)
};
// Makes the type known by name, which reading a "$type" tag and CreateByName both need.
REGISTER_TYPE(Burn)

struct Save {
  int64_t id = 0;
  uint8_t small = 0;
  // The trailing underscore is dropped in the JSON, where the key is "default".
  std::string default_ = "unset";
  std::string kind;
  Ward wards = Ward::None;
  // Starts with a value so that reading null has something to clear.
  std::optional<float> best = 1;
  // Starts filled so that reading [9] shows whether the list is replaced or appended to.
  std::vector<int> prefilled{1, 2, 3};
  std::vector<bool> claimed;
  std::array<int, 2> pair{};
  std::set<Metal> seen;
  StableList<Loot> loot;
  OrderedMap<std::string, int> byName;
  std::map<int, Loot> byId;
  std::map<Metal, Vec2> byMetal;
  std::shared_ptr<Effect> shared;
  std::unique_ptr<Effect> owned;
  Json raw;
  FIELDS(Save, id, small, default_, Named("__a,b", kind), wards, best, prefilled, claimed, pair, seen, loot, byName,
         byId, byMetal, shared, owned, raw)
};

// Written exactly as Dump gives it back, with fields in declared order. The id is 2^53 + 1, which
// a double cannot hold, and map keys that are numbers become strings.
constexpr std::string_view kStored =
    R"({"id":9007199254740993,"small":255,"default":"d","__a,b":"k","wards":3,"best":null,"prefilled":[9],)"
    R"("claimed":[true,false],"pair":[4,5],"seen":[0,5],"loot":[{"type":5,"count":2}],"byName":{"z":1,"a":2},)"
    R"("byId":{"-7":{"type":0,"count":3}},"byMetal":{"5":{"x":0.1,"y":2.0}},)"
    R"("shared":{"$type":"Burn","level":2,"heat":3,"next":null},)"
    R"("owned":{"$type":"Burn","level":4,"heat":5,"next":null},"raw":{"any":[1]}})";

// An empty result means the text was read without an error.
std::string ErrorOf(std::string_view text, JsonStyle style) {
  try {
    FromJson<Save>(Json::Parse(text), style);
  } catch (const JsonError& error) {
    return error.what();
  }
  return "";
}

TEST(Fields, EveryKindSurvivesBothStylesAndCloning) {
  const Save save = FromJson<Save>(Json::Parse(kStored));
  // Level 4 times heat 5, both restored through a pointer to the base.
  EXPECT_EQ(save.owned->Power(), 20);
  EXPECT_EQ(save.shared->doubled, 4);
  EXPECT_EQ(ToJson(save).Dump(), kStored);
  EXPECT_EQ(ToJson(DeepClone(save)).Dump(), kStored);

  const Json asset = ToJson(save, JsonStyle::Asset);
  EXPECT_EQ(asset["wards"].Dump(), R"(["Fire","Cold"])");
  EXPECT_EQ(asset["byMetal"].Dump(), R"({"Gold":[0.1,2.0]})");
  EXPECT_EQ(ToJson(FromJson<Save>(asset, JsonStyle::Asset)).Dump(), kStored);
}

TEST(Fields, StoredDataIsReadLeniently) {
  // Names match in any case, unknown fields are passed over, and numbers and text convert into
  // each other. What is missing keeps its default.
  const Save save = FromJson<Save>(Json::Parse(
      R"({"ID": "12", "gone": 1, "small": null, "__a,b": 5, "claimed": null, "Loot": [{"TYPE": "gold"}], "pair": [1]})"));
  EXPECT_EQ(save.id, 12);
  EXPECT_EQ(save.kind, "5");
  EXPECT_EQ(save.default_, "unset");
  EXPECT_EQ(save.prefilled.size(), 3u);
  EXPECT_EQ(save.loot[0].type, Metal::Gold);
  EXPECT_EQ(save.loot[0].count, 1);

  // Leniency ends where a value cannot fit the field, and the message starts with the path to it.
  EXPECT_EQ(ErrorOf(R"({"small": 256})", JsonStyle::Stored), "small: expected a number from 0 to 255, found 256");
  EXPECT_EQ(ErrorOf(R"({"id": 1.5})", JsonStyle::Stored), "id: expected a whole number, found 1.5");
  EXPECT_EQ(ErrorOf(R"({"loot": {}})", JsonStyle::Stored), "loot: expected a list, found {}");
}

TEST(Fields, AssetsAreReadStrictly) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"loot": [["Gold", 3]], "shared": {"type": "Burn"}})", ""},
      {R"({"loot": [{}, {"Count": 2}]})", "loot[1].Count: unknown field of Loot"},
      {R"({"byId": {"3": {"type": "Tin"}}})", R"(byId.3.type: Metal has no member "Tin")"},
      {R"({"owned": {"type": "Chill"}})", R"(owned: unknown type "Chill" for a Effect)"},
      {R"({"id": "12"})", R"(id: expected a whole number, found "12")"},
      {R"({"pair": [1]})", "pair: expected a list of 2, found [1]"},
  };
  for (const auto& [text, error] : cases) EXPECT_EQ(ErrorOf(text, JsonStyle::Asset), error);
}

TEST(Fields, ClonesKeepTheDynamicTypeAndDifferInWhatTheyShare) {
  const auto first = std::dynamic_pointer_cast<Burn>(CreateByName<Effect>("Burn"));
  first->heat = 7;
  first->next = std::make_shared<Burn>();
  const Effect& effect = *first;
  EXPECT_EQ(TypeNameOf(effect), "Burn");
  // The shallow clone points to the same next effect as the original.
  EXPECT_EQ(std::dynamic_pointer_cast<Burn>(ShallowClone(effect))->next, first->next);

  const auto copies = DeepClone(std::vector<std::shared_ptr<Effect>>{first, first->next});
  EXPECT_EQ(copies[0]->Power(), 7);
  EXPECT_NE(copies[1], first->next);
  // An object reached twice is cloned once: the second entry and the first one's next are the same
  // new object.
  EXPECT_EQ(dynamic_cast<Burn&>(*copies[0]).next, copies[1]);

  EXPECT_THROW(CreateByName<Loot>("Burn"), JsonError);
  first->next = first;
  EXPECT_THROW(ToJson(first), JsonError);
  // Breaks the cycle made above; otherwise the shared pointer would keep its own object alive.
  first->next = nullptr;
}

TEST(Containers, RecordsKeepTheirAddressesAndCopiesAreTheirOwn) {
  StableList<Loot> list;
  Loot& kept = list.push_back({.count = 50});
  for (int count = 0; count < 100; ++count) list.push_back({.count = count});
  list.RemoveIf([](const Loot& loot) { return loot.count % 2 == 1; });
  list.Sort([](const Loot& a, const Loot& b) { return a.count < b.count; });
  // After the odd counts go, 0 to 48 fill the first 25 places. The kept record comes at index 25,
  // ahead of the later 50, without having moved in memory.
  EXPECT_EQ(&*std::ranges::find(list, 50, &Loot::count), &kept);
  EXPECT_NE(&StableList(list)[25], &kept);

  OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
  OrderedMap copy = map;
  copy.erase("c");
  // An erased key that returns goes to the end, while changing a value leaves its place alone.
  copy["c"] = 4;
  copy.at("a") = 5;
  EXPECT_EQ(ToJson(map).Dump(), R"({"c":1,"a":2,"b":3})");
  EXPECT_EQ(ToJson(copy).Dump(), R"({"a":5,"b":3,"c":4})");
}

}  // namespace
