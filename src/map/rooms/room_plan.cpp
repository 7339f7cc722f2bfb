/*
 * Turns the short plan of a room into the objects of a full template, and finds places where a
 * plan cannot be played. `ExpandRoom` takes the "room" part out of a template, `RoomPlan::Expand`
 * checks the width, and `RoomWriter` writes the children and the room's component, with the look
 * taken from a scenery asset. Coordinates have x = 0 in the middle of the room and y = 0 at the
 * top of the floor. `Faults` stands apart: it lists problems and does not stop an expansion.
 */
#include "map/rooms/room_plan.h"

#include <numeric>

#include "map/objects/map_object.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/draw/sprite.h"
#include "platform/math/random.h"

namespace {

constexpr float kDoorInset = 6;  // of the entrance and the exit, from their walls
constexpr float kWallShown = 2;  // how much of each wall the camera takes in
constexpr float kFloorShown = 6.4f;
constexpr float kBeyond = 40;     // how far the floor and the walls go on, for a window that is higher than wide
constexpr float kThickness = 40;  // of walls and floor: enough to fill the widest view
constexpr float kLedgeThickness = 0.5f;
constexpr float kLedgeDepth = 1.1f;  // as it is seen
constexpr float kMarkerSpacing = 12;
constexpr float kWidest = 1000;
constexpr float kPropSpacing = 11;
constexpr float kPropHeight = 4.5f;
constexpr float kGateWidth = 4.5f;
constexpr Vec2 kArch{6, 8.8f};  // the gate as it is seen, and the sign over it
constexpr Vec2 kSign{2, 11.4f};

/// The look of a world: a file in assets/scenery/.
struct RoomScenery {
  Json backdrop = Json::Object();  // fields of Backdrop, over those of "backdrop_dusk"
  Json terrain = Json::Object();   // fields of Terrain, over those of "terrain_ledge"
  // What these have of their own, over "terrain".
  Json floor = Json::Object(), ledge = Json::Object(), block = Json::Object(), wall = Json::Object();
  std::string trap;                // a template
  std::vector<std::string> props;  // sprites, strewn along the floor
  std::string life;                // a template, if any: what drifts through the air
  FIELDS(RoomScenery, backdrop, terrain, floor, ledge, block, wall, trap, props, life)
};

Json Pair(float x, float y) { return Json::Array({x, y}); }

// Hangs the box below its node, so that a node's position is the middle of its top edge: a height
// of 4 gives an offset of -2 and a box from 0 down to -4.
Json Box(float width, float height) {
  return Json::Object({{"size", Pair(width, height)}, {"offset", Pair(0, -height / 2)}});
}

RoomScenery SceneryOf(const RoomPlan& plan) {
  const std::string key = "scenery/" + plan.scenery;
  if (!Assets::Exists(key)) throw JsonError(fmt::format("unknown scenery \"{}\"", plan.scenery));
  return *Assets::Load<RoomScenery>(key);
}

// Without places of their own, the entrance and the exit stand 6 in from the left and right walls:
// at a width of 40, at x = -14 and x = 14.
Vec2 EntranceOf(const RoomPlan& plan) { return plan.entrance.value_or(Vec2(kDoorInset - plan.width / 2, 0)); }
Vec2 ExitOf(const RoomPlan& plan) { return plan.exit.value_or(Vec2(plan.width / 2 - kDoorInset, 0)); }

/// Writes the objects of one room.
class RoomWriter {
 public:
  // Keeps a reference to the plan, which must outlive the writer. The scenery is loaded here, so
  // an unknown one throws before anything is written.
  explicit RoomWriter(const RoomPlan& plan) : plan(plan), half(plan.width / 2), scenery(SceneryOf(plan)) {}

  Json Write() {
    AddShell();
    AddFurniture();
    AddProps();
    AddMarkers();
    AddWaves();
    AddLayouts();
    const Json corners =
        Json::Array({Pair(-half, 0), Pair(half, 0), Pair(-half, plan.height), Pair(half, plan.height)});
    Json room = Json::Object({{"children", children}});
    if (!plan.kind.empty()) room[plan.kind] = Json::Object({{"cornerMap", corners}});
    return room;
  }

 private:
  static Json& Add(Json& siblings, std::string name, float x = 0, float y = 0) {
    return siblings.Push(Json::Object({{"name", std::move(name)}, {"position", Pair(x, y)}}));
  }

  Json& Add(std::string name, float x = 0, float y = 0) { return Add(children, std::move(name), x, y); }

  Json& AddTerrain(std::string name, const Json& look, const RoomPlan::Strip& top, float depth, int order) {
    Json& node = Add(std::move(name), top.x, top.y);
    node["base"] = "terrain_ledge";
    node["layer"] = "Wall";
    // The look comes in three steps: the base template, the scenery's common terrain, then the
    // piece's own fields. Size and order are set last, so no scenery can change them.
    node["Terrain"] = scenery.terrain;
    node["Terrain"].Merge(look);
    node["Terrain"]["size"] = Pair(top.width, depth);
    node["Terrain"]["sortingOrder"] = order;
    node["BoxCollider2D"] = Box(top.width, depth);
    return node;
  }

  void AddShell() {
    Add("Backdrop").Merge(Json::Object({{"base", "backdrop_dusk"}, {"Backdrop", scenery.backdrop}}));
    if (!scenery.life.empty()) Add("Life")["base"] = scenery.life;
    Add("Shadows")["UnitShadows"] = Json::Object();
    Add("hero_spawn_point", EntranceOf(plan).x, EntranceOf(plan).y);
    Add("Exit", ExitOf(plan).x, ExitOf(plan).y)["base"] = "RoomGate";
    // For a room 40 by 20 this box is 44 wide and reaches from y = 20 down to -6.4, which takes in
    // 2 of each wall and 6.4 of the floor.
    Add("MapBound", 0, plan.height)["BoxCollider2D"] = Box(plan.width + 2 * kWallShown, plan.height + kFloorShown);

    AddTerrain("Floor", scenery.floor, {0, 0, plan.width + 2 * kThickness}, kBeyond, 0)["Terrain"]["isDeep"] = true;
    Add("Ceiling", 0, plan.height + kThickness)
        .Merge(Json::Object({{"layer", "Wall"}, {"BoxCollider2D", Box(plan.width + 2 * kThickness, kThickness)}}));
    for (const float side : {-1.0f, 1.0f}) {
      const float tall = plan.height + kBeyond;
      // Centred half its thickness outside the room, so that its inner face lies on the edge: at a
      // width of 40 the right wall has its middle at x = 40 and spans 20 to 60. Its foot is at y =
      // -1, inside the floor.
      Json& wall = AddTerrain("Wall", scenery.wall, {side * (half + kThickness / 2), tall - 1, kThickness}, tall, -2);
      // The boss that splits measures the room on this layer.
      Json& edge = Add(wall["children"], "Edge");
      edge["layer"] = "Ignore_Raycast";
      edge["BoxCollider2D"] = Box(kThickness, tall);
      edge["BoxCollider2D"]["touchesLayers"] = 0;
    }
  }

  void AddFurniture() {
    // One deeper than the block is high, so that its foot sinks 1 into the floor.
    for (const RoomPlan::Strip& block : plan.blocks) AddTerrain("Block", scenery.block, block, block.y + 1, -1);
    for (const RoomPlan::Strip& ledge : plan.ledges) {
      Json& node = AddTerrain("Ledge", scenery.ledge, ledge, kLedgeDepth, -3);
      node["layer"] = "One_Way_Platform";
      node["BoxCollider2D"] = Box(ledge.width, kLedgeThickness);
    }
    for (const RoomPlan::Strip& trap : plan.traps) {
      Json& node = Add("Trap", trap.x, trap.y);
      node["base"] = scenery.trap;
      node["SpriteRenderer"]["size"]["x"] = trap.width;
      node["BoxCollider2D"]["size"]["x"] = trap.width;
    }
  }

  /// Whether a prop would stand in a trap or the gate, or stick out of something.
  bool IsTaken(float x) const {
    const auto isNear = [&](const RoomPlan::Strip& strip) { return x > strip.Left() - 3 && x < strip.Right() + 3; };
    // A ledge at 4.5 or higher leaves room for a prop beneath it. The distance to the exit
    // includes height, so an exit far above the floor blocks no prop.
    const auto isLow = [&](const RoomPlan::Strip& ledge) { return ledge.y < kPropHeight && isNear(ledge); };
    return std::ranges::any_of(plan.traps, isNear) || std::ranges::any_of(plan.blocks, isNear) ||
           std::ranges::any_of(plan.ledges, isLow) || glm::distance(ExitOf(plan), Vec2(x, 0)) < kGateWidth;
  }

  void AddProps() {
    if (scenery.props.empty()) return;
    // Seeded by the plan, so that a room always looks the same and differs from the next.
    const std::string text = ToJson(plan).Dump();
    RandomGenerator random(std::accumulate(text.begin(), text.end(), uint64_t{0}));
    std::string last;
    // The steps vary from 5.5 to 16.5. The draws form one sequence, so code that draws once more
    // or once less shifts the props that follow.
    for (float x = -half + random.Range(2.0f, kPropSpacing); x < half - 2;
         x += kPropSpacing * random.Range(0.5f, 1.5f)) {
      if (IsTaken(x)) continue;
      std::string sprite = random.Pick(scenery.props);
      // A second draw makes equal neighbours rarer but does not rule them out; repeating until
      // they differ would never end with a single sprite.
      if (sprite == last) sprite = random.Pick(scenery.props);
      Json& prop = Add("Prop", x, 0);
      prop["scale"] = random.Range(0.8f, 1.2f);
      prop["SpriteRenderer"] =
          Json::Object({{"sprite", sprite}, {"sortingLayer", "Scenery"}, {"flipX", random.Chance(0.5f)}});
      last = std::move(sprite);
    }
  }

  void AddMarkers() {
    // One marker of each type for each full 12 of width, in the middle of equal parts. A width of
    // 40 gives 3, at about -13.3, 0 and 13.3; a width of 5 still gives 1.
    const int count = std::max(static_cast<int>(plan.width / kMarkerSpacing), 1);
    for (const MapObjectType type : EnumValues<MapObjectType>()) {
      for (int index = 0; index < count; ++index) {
        Add(EnumName(type) + "Marker", (index + 0.5f) * plan.width / count - half)["MapObjectBase"]["kind"] =
            EnumName(type);
      }
    }
  }

  static std::string PointName(int index) { return fmt::format("Point{}", index); }

  void AddWaves() {
    for (const std::vector<RoomPlan::Spawn>& spawns : plan.waves) {
      Json& wave = Add("Wave");
      wave["WaveEnemy"] = Json::Object();
      // The names follow the position in the wave, and `enemiesDeath` refers to them, so both must
      // come from `PointName`.
      for (int index = 0; const RoomPlan::Spawn& spawn : spawns) {
        WriteSpawn(spawn, Add(wave["children"], PointName(index++), spawn.x, spawn.y));
      }
    }
  }

  void WriteSpawn(const RoomPlan::Spawn& spawn, Json& node) const {
    Json point = Json::Object({{"enemyName", spawn.enemy}});
    // A spawn on a ledge gets patrol bounds 1 short of each end. If several ledges carry it, the
    // last one wins.
    for (const RoomPlan::Strip& ledge : plan.ledges) {
      if (!ledge.Carries({spawn.x, spawn.y})) continue;
      point["useBoundPatrol"] = true;
      point["boundPatrolStart"] = Pair(ledge.Left() + 1, ledge.y);
      point["boundPatrolEnd"] = Pair(ledge.Right() - 1, ledge.y);
    }
    for (const int awaited : spawn.after) point["enemiesDeath"].Push(PointName(awaited));

    // An ambush goes before the other cases, and its delay is not written. The trigger is centred
    // on the spawn: an ambush of 5 makes it 10 wide, and twice the room's height covers the room
    // from top to bottom wherever the spawn stands.
    if (spawn.ambush > 0) {
      node["BoxSpawnPoint"] = point;
      node["layer"] = "Ignore_Raycast";
      node["BoxCollider2D"] = Json::Object({{"size", Pair(2 * spawn.ambush, 2 * plan.height)}, {"isTrigger", true}});
      Add(node["children"], "Place");
    } else if (!spawn.after.empty() && spawn.delay == 0) {
      node["EnemyDeathSpawnPoint"] = point;
    } else {
      // A spawn with neither a wait nor a delay also comes here, as a `DelaySpawnPoint` of 0.
      point["timeDelay"] = spawn.delay;
      node[spawn.after.empty() ? "DelaySpawnPoint" : "DelayEnemyDeathSpawnPoint"] = point;
    }
  }

  void AddLayouts() {
    // The order of layouts, waves and places must be kept, because the tables' rows name them by
    // index.
    for (const RoomPlan::Layout& layout : plan.layouts) {
      Json& node = Add("Layout");
      node["RemoteMapLayoutEnemy"] = Json::Object();
      for (const std::vector<Vec2>& places : layout) {
        Json& wave = Add(node["children"], "Wave");
        wave["WaveEnemy"] = Json::Object();
        for (const Vec2& place : places)
          Add(wave["children"], "Place", place.x, place.y)["BaseSpawnPoint"] = Json::Object();
      }
    }
  }

  const RoomPlan& plan;
  const float half;
  const RoomScenery scenery;
  Json children = Json::Array();
};

// The plan is removed from the json, which leaves an ordinary template. A template without a plan
// is left alone.
void ExpandRoom(Json& json, TemplateNode& node, const TemplateNode::Lay& lay) {
  if (const Json plan = json.Remove("room"); !plan.IsNull())
    lay(node, FromJson<RoomPlan>(plan, JsonStyle::Asset).Expand());
}

/// The ledges and blocks that no chain of single jumps from the floor leads to.
std::vector<RoomPlan::Strip> OutOfReach(const RoomPlan& plan) {
  std::vector<RoomPlan::Strip> left = plan.ledges;
  left.insert(left.end(), plan.blocks.begin(), plan.blocks.end());
  for (std::vector<RoomPlan::Strip> open{{0, 0, plan.width}}; !open.empty();) {
    const RoomPlan::Strip from = open.back();
    open.pop_back();
    // Searches outward from the floor. `partition` moves the pieces that cannot be reached from
    // this one to the front and returns the others, which are opened in turn and leave the list,
    // so the search ends. A drop has no limit of height, and a gap below 0 means that the two
    // overlap sideways.
    const auto reached = std::ranges::partition(left, [&](const RoomPlan::Strip& to) {
      const float gap = std::max(to.Left() - from.Right(), from.Left() - to.Right());
      return to.y - from.y > RoomPlan::kJumpHeight || gap > RoomPlan::kJumpLength;
    });
    open.insert(open.end(), reached.begin(), reached.end());
    left.erase(reached.begin(), reached.end());
  }
  return left;
}

bool HidesTheExit(const RoomPlan& plan, const RoomPlan::Strip& ledge) {
  const Vec2 exit = ExitOf(plan);
  return std::ranges::any_of(std::array{kArch, kSign}, [&](Vec2 part) {
    // The ledge is seen as a band 1.1 deep. With the exit at y = 0, a ledge at 9.5 reaches down to
    // 8.4 and cuts the arch, which is 8.8 high. One at 10 ends at 8.9 and clears the arch, but
    // still crosses the sign if it comes within 1 of the exit's middle.
    return ledge.y > exit.y && ledge.y - kLedgeDepth < exit.y + part.y && ledge.Left() < exit.x + part.x / 2 &&
           ledge.Right() > exit.x - part.x / 2;
  });
}

}  // namespace

TEMPLATE_SHORTHAND(ExpandRoom)

// A room would report these faults too, but as its own.
ASSET_CHECK(Scenery) {
  check.Each("scenery", [](const std::string& key) {
    const auto scenery = Assets::Load<RoomScenery>(key);
    for (const Json& node : {Json::Object({{"base", "backdrop_dusk"}, {"Backdrop", scenery->backdrop}}),
                             Json::Object({{"base", "terrain_ledge"}, {"Terrain", scenery->terrain}})}) {
      Instantiate(TemplateNode::Parse(node, key), {.active = false})->DestroyNow();
    }
    InAsset(key, "trap", [&] { TemplateNode::Load(scenery->trap); });
    InAsset(key, "props", [&] { std::ranges::for_each(scenery->props, Sprite::Get); });
    if (!scenery->life.empty()) InAsset(key, "life", [&] { TemplateNode::Load(scenery->life); });
  });
}

Json RoomPlan::Expand() const {
  // Props and markers are strewn along the whole width.
  if (!(width >= 1 && width <= kWidest)) throw JsonError(fmt::format("the width must be from 1 to {}", kWidest));
  return RoomWriter(*this).Write();
}

std::vector<std::string> RoomPlan::Faults() const {
  std::vector<std::string> faults;
  for (const Strip& strip : OutOfReach(*this))
    faults.push_back(fmt::format("no jump reaches {}, {}", strip.x, strip.y));
  for (const Strip& ledge : ledges) {
    if (HidesTheExit(*this, ledge))
      faults.push_back(fmt::format("the ledge at {}, {} hides the exit", ledge.x, ledge.y));
  }
  for (const Strip& trap : traps) {
    if (std::ranges::none_of(ledges, [&](const Strip& ledge) { return ledge.Carries({trap.x, trap.y}); })) continue;
    faults.push_back(fmt::format("the trap at {}, {} would hurt whoever jumps under its ledge", trap.x, trap.y));
  }

  const auto checkPlace = [&](Vec2 foot) {
    // `Carries` is asked at the block's own height, so the foot's height counts only in the first
    // comparison.
    const auto isIn = [&](const Strip& block) { return foot.y < block.y && block.Carries({foot.x, block.y}); };
    const auto isOn = [&](const Strip& trap) { return trap.Carries(foot); };
    // In a room 40 by 20 a foot may stand from x = -18 to 18 and from y = 0 to 16.
    const bool isOutside = std::abs(foot.x) > width / 2 - 2 || foot.y < 0 || foot.y > height - 4;
    if (isOutside || std::ranges::any_of(blocks, isIn) || std::ranges::any_of(traps, isOn)) {
      faults.push_back(fmt::format("{}, {} is in a wall or on a trap", foot.x, foot.y));
    }
  };
  checkPlace(EntranceOf(*this));
  checkPlace(ExitOf(*this));
  for (const Layout& layout : layouts) {
    for (const std::vector<Vec2>& places : layout) std::ranges::for_each(places, checkPlace);
  }
  for (const std::vector<Spawn>& wave : waves) {
    if (wave.empty()) faults.push_back("an empty wave never ends");
    for (int index = 0; const Spawn& spawn : wave) {
      checkPlace({spawn.x, spawn.y});
      // Looking back only means that no spawn can wait for itself and no two for each other, which
      // would leave them waiting for good. Entry 0 can therefore wait for none.
      if (std::ranges::any_of(spawn.after, [&](int awaited) { return awaited < 0 || awaited >= index; })) {
        faults.push_back(fmt::format("entry {} of a wave can only wait for those before it", index));
      }
      ++index;
    }
  }
  return faults;
}
