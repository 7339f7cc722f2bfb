/*
 * Reads animator graphs from JSON, where a layer is one or more lines of arrow notation or an
 * object with more detail. ReadJson splits the data into layers, ReadLayer reads each one, and
 * ReadLine turns its lines into transitions. States come into being when they are first named and
 * are referred to by index, so the order of reading decides which is the entry. Conditions add the
 * parameters they mention to the graph that all layers share. Malformed data throws.
 */
#include "platform/animation/animator_graph.h"

#include "platform/animation/reading.h"
#include "platform/assets/assets.h"
#include "platform/text/strings.h"

using detail::ReadItems, detail::ReadMembers, detail::ReadOneOrMany, detail::Unknown;

namespace {

using Condition = AnimatorGraph::Condition;

std::vector<std::string> Words(std::string_view text, std::string_view separator) {
  std::vector<std::string> words = Strings::Split(text, separator);
  for (std::string& word : words) word = Strings::Trim(word);
  return words;
}

const std::string& CheckedName(const std::string& name) {
  // The characters of the notation are refused, so a mistyped line fails here instead of making a
  // state or parameter with an odd name.
  if (name.empty() || name.find_first_of(" *!<>:,/=") != std::string::npos) {
    throw JsonError(fmt::format("\"{}\" is not a name", name));
  }
  return name;
}

/// Naming a state is enough to make it.
int StateNamed(AnimatorGraph::Layer& layer, const std::string& name) {
  const auto index = std::ranges::find(layer.states, name, &AnimatorState::name) - layer.states.begin();
  // The new state's clip starts out as its own name. An index is returned because a reference
  // would not survive the growth of the vector.
  if (index == std::ssize(layer.states)) layer.states.push_back({CheckedName(name), AnimatorId(name).hash, name});
  return static_cast<int>(index);
}

/// "end", "playing idle", "Grounded", "!Grounded", "PlanarSpeed > 0.1" or "VerticalSpeed < 0".
Condition ReadCondition(const std::string& text, AnimatorGraph& graph) {
  // A default condition tests for the end.
  if (text == "end") return {};
  if (text.starts_with("playing ")) return {Condition::Test::Playing, AnimatorId(Words(text, " ").back()).hash};
  const bool negated = text.starts_with('!');
  Condition condition{negated ? Condition::Test::Off : Condition::Test::On};
  // After "!" no comparison is looked for, so "!Speed > 1" is refused as a name.
  const size_t sign = negated ? std::string::npos : text.find_first_of("<>");
  if (sign != std::string::npos) {
    condition.test = text[sign] == '>' ? Condition::Test::Above : Condition::Test::Below;
    condition.value = Json::Parse(text.substr(sign + 1)).AsFloat();
  }
  // For "PlanarSpeed > 0.1" the sign is at 12, which leaves "PlanarSpeed " to be trimmed. For
  // "!Grounded" the start is 1 and the length unlimited, which drops just the mark.
  condition.parameter = AnimatorId(CheckedName(Strings::Trim(text.substr(negated, sign)))).hash;
  // Leaves a starting value alone if the parameter already has one.
  graph.parameters.try_emplace(condition.parameter, 0);
  return condition;
}

/// "a, b -> c -> d: conditions". The conditions belong to the first arrow; any other is followed at the end of a clip.
void ReadLine(const std::string& line, AnimatorGraph::Layer& layer, AnimatorGraph& graph) {
  const size_t colon = line.find(':');
  std::vector<Condition> conditions;
  // "a, b -> c -> d: Grounded" gives a to c and b to c on Grounded, then c to d at the end of c.
  // Without a colon the first arrow waits for the end as well.
  for (const std::string& text : Words(colon == std::string::npos ? "end" : line.substr(colon + 1), ",")) {
    conditions.push_back(ReadCondition(text, graph));
  }

  const std::vector<std::string> steps = Words(line.substr(0, colon), "->");
  // A lone name without a colon is fine: it makes the state and no transition.
  if (steps.size() == 1 && colon != std::string::npos) throw JsonError("conditions need an arrow");
  std::vector<int> sources;
  for (const std::string& name : Words(steps.front(), ",")) {
    // The star is understood only before the first arrow. Later it would be taken for a state's
    // name and refused.
    sources.push_back(name == "*" ? AnimatorGraph::kAnyState : StateNamed(layer, name));
  }
  for (const std::string& name : std::span(steps).subspan(1)) {
    const int target = StateNamed(layer, name);
    for (const int source : sources) layer.transitions.push_back({source, target, conditions});
    sources = {target};
    conditions = {Condition{}};
  }
}

void ReadState(const Json& json, AnimatorState& state, JsonReader& reader) {
  ReadMembers(json, [&](const std::string& field, const Json& value) {
    if (field == "clip") {
      state.clip = value.AsString();
    } else if (field == "loop") {
      state.loop = value.AsBool();
    } else if (field == "speed") {
      state.speed = value.AsFloat();
    } else if (field == "behaviours") {
      reader.Read(value, state.behaviours);
    } else if (!state.timeline.ReadMember(field, value)) {
      throw Unknown("field", field);
    }
  });
  // The timeline reaches at least to its last moment: a length of 0.5 with something at 0.8
  // becomes 0.8.
  state.timeline.length = std::max(state.timeline.length, state.timeline.LastMoment());
}

void ReadLayer(const Json& json, AnimatorGraph& graph, JsonReader& reader) {
  AnimatorGraph::Layer layer;
  const auto readLines = [&](const Json& lines) {
    ReadOneOrMany(lines, [&](const Json& line) { ReadLine(line.AsString(), layer, graph); });
  };
  if (!json.IsObject()) readLines(json);
  // Before the other members, so that this state gets index 0, which makes it the entry.
  if (const Json* entry = json.Find("entry")) StateNamed(layer, entry->AsString());
  ReadMembers(json.IsObject() ? json : Json(), [&](const std::string& field, const Json& value) {
    if (field == "transitions") {
      readLines(value);
    } else if (field == "states") {
      ReadMembers(value, [&](const std::string& name, const Json& state) {
        const int index = StateNamed(layer, name);
        // The reference holds because reading a state adds none to the layer.
        ReadState(state, layer.states[index], reader);
      });
    } else if (field != "entry") {
      throw Unknown("field", field);
    }
  });
  graph.layers.push_back(std::move(layer));
}

}  // namespace

void ReadJson(const Json& json, AnimatorGraph& graph, JsonReader& reader) {
  graph = {};
  if (!json.IsObject()) return ReadLayer(json, graph, reader);

  // The outer object is also layer 0, so the members that belong to the whole graph are taken out
  // before ReadLayer would refuse them. Those under "layers" follow from index 1.
  Json firstLayer = json;
  for (const char* shared : {"parameters", "layers"}) firstLayer.Remove(shared);
  ReadLayer(firstLayer, graph, reader);
  ReadMembers(json, [&](const std::string& field, const Json& value) {
    if (field == "layers") ReadItems(value, [&](const Json& layer) { ReadLayer(layer, graph, reader); });
    if (field != "parameters") return;
    ReadMembers(value, [&](const std::string& name, const Json& start) {
      // Overwrites the 0 that a condition may have put there; true becomes 1 and false 0.
      graph.parameters[AnimatorId(name).hash] = start.IsBool() ? start.AsBool() : start.AsFloat();
    });
  });
}

AnimatorController AnimatorController::Parse(const Json& json) {
  AnimatorController controller;
  if (json.IsString() && json.AsString().starts_with("animators/")) {
    controller.graph = Assets::Load<AnimatorGraph>(json.AsString());
  } else if (!json.IsNull()) {
    // Each graph written out in data becomes an object of its own, so controllers parsed from
    // equal text compare as different.
    controller.graph = std::make_shared<AnimatorGraph>(FromJson<AnimatorGraph>(json, JsonStyle::Asset));
  }
  return controller;
}
