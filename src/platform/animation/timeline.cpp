/*
 * Reads timelines from JSON and plays them on a stage. `ReadMember` replaces one section at a time
 * and keeps cues and keys sorted, which the playing relies on. `Playhead::Advance` moves the
 * clock, then poses the motions, then updates the switches, and only then reports cues, so
 * listeners and called methods find the objects as they are at the new time. `time`, `passes` and
 * `nextCue` say how far the reporting has come, and `open` holds what the playhead has switched
 * on.
 */
#include "platform/animation/timeline.h"

#include "platform/animation/animation_methods.h"
#include "platform/animation/reading.h"
#include "platform/physics/collider_base.h"
#include "platform/scene/transform.h"

using detail::ReadItems, detail::ReadMembers, detail::ReadOneOrMany, detail::Unknown;

namespace {

/// Sums of frame times fall a hair short of the moments that they should meet.
constexpr double kTimeSlack = 1e-5;

void ReadCues(const Json& json, bool areCalls, std::vector<Timeline::Cue>& cues) {
  // Events and calls share one list, so only the kind being read is replaced.
  std::erase_if(cues, [&](const Timeline::Cue& cue) { return cue.isCall == areCalls; });
  ReadMembers(json, [&](const std::string& name, const Json& times) {
    if (areCalls && !AnimationMethods::Exists(name)) throw Unknown("method", name);
    ReadOneOrMany(times, [&](const Json& time) { cues.push_back({{name, time.AsFloat()}, areCalls}); });
  });
  // `Advance` walks the cues by index and `LastMoment` takes the last, so both need this order.
  // Cues of the same time stay in the order in which they were added.
  std::ranges::stable_sort(cues, {}, [](const Timeline::Cue& cue) { return cue.event.time; });
}

void ReadSwitches(const Json& json, bool collidersOnly, std::vector<Timeline::Switch>& switches) {
  std::erase_if(switches, [&](const Timeline::Switch& old) { return old.collidersOnly == collidersOnly; });
  ReadMembers(json, [&](const std::string& object, const Json& spans) {
    const auto read = [&](const Json& span) {
      if (span.Size() != 2 || span.At(0).AsFloat() >= span.At(1).AsFloat()) span.Expected("[from, to]");
      switches.push_back({object, collidersOnly, {span.At(0).AsFloat(), span.At(1).AsFloat()}});
    };
    // A first element that is an array tells a list of spans from a single one, as in `[[0, 1],
    // [2, 3]]` and `[0, 1]`.
    spans.At(0).IsArray() ? ReadItems(spans, read) : read(spans);
  });
}

Timeline::Motion ReadMotion(const std::string& name, const Json& keys) {
  // The last dot parts object from property: "arm/hand.angle" turns "arm/hand". With no dot, `dot
  // + 1` wraps round to 0, so "angle" is all property and the object is the stage itself.
  const size_t dot = name.rfind('.');
  const auto property = ParseEnum<Timeline::Motion::Property>(name.substr(dot + 1));
  if (!property) throw Unknown("property", name.substr(dot + 1));
  Timeline::Motion motion{dot == std::string::npos ? "" : name.substr(0, dot), *property};
  ReadItems(keys, [&](const Json& key) {
    // Times must rise strictly, or `At` could divide by zero between two keys.
    if (!motion.keys.empty() && key.At(0).AsFloat() <= motion.keys.back().time) throw JsonError("out of order");
    motion.keys.push_back({key.At(0).AsFloat(), FromJson<Vec2>(key.At(1), JsonStyle::Asset)});
    if (key.Size() > 2) FromJson(key.At(2), motion.keys.back().ease, JsonStyle::Asset);
  });
  if (motion.keys.empty()) keys.Expected("keys");
  return motion;
}

// A name with a slash is a path from the stage, and one without is looked for among all
// descendants. Callers must expect null.
Ref<Transform> FindOn(SceneObject& stage, const std::string& name) {
  const Transform& root = stage.GetTransform();
  if (name.empty()) return stage.GetTransform();
  return name.find('/') == std::string::npos ? root.FindDescendant(name) : root.Find(name);
}

void Show(const Timeline::Motion& motion, float time, Transform& target) {
  using enum Timeline::Motion::Property;
  const Vec2 value = motion.At(time);
  switch (motion.property) {
    case position:
      return target.SetLocalPosition(ToVec3(value, target.LocalPosition().z));
    case angle:
      return target.SetLocalRotation(RotationZ(value.x));
    case scale:
      return target.SetLocalScale(ToVec3(value, 1));
  }
}

}  // namespace

// Holds the first value before the first key and the last value after the last. It needs at least
// one key, which `ReadMotion` ensures. The ease belongs to the key being approached: between keys
// at 1 and 3 seconds, a time of 1.5 gives the share 0.25, which the later key's ease then bends.
Vec2 Timeline::Motion::At(float time) const {
  const auto to = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (to == keys.begin()) return to->value;
  const Key& from = to[-1];
  if (to == keys.end()) return from.value;
  return glm::mix(from.value, to->value, Eased(to->ease, (time - from.time) / (to->time - from.time)));
}

bool Timeline::ReadMember(const std::string& name, const Json& value) {
  if (name == "length") {
    length = value.AsFloat();
  } else if (name == "events" || name == "calls") {
    ReadCues(value, name == "calls", cues);
  } else if (name == "colliders" || name == "objects") {
    ReadSwitches(value, name == "colliders", switches);
  } else if (name == "moves") {
    motions.clear();
    ReadMembers(value, [&](const std::string& what, const Json& keys) { motions.push_back(ReadMotion(what, keys)); });
  } else {
    return false;
  }
  return true;
}

void Timeline::Retime(const std::function<float(float)>& newTime) {
  length = newTime(length);
  for (Cue& cue : cues) cue.event.time = newTime(cue.event.time);
  for (Switch& entry : switches) entry.span = {newTime(entry.span.from), newTime(entry.span.to)};
  for (Motion& motion : motions) {
    for (Motion::Key& key : motion.keys) key.time = newTime(key.time);
  }
}

// The cues and each motion's keys are sorted, so their last entries will do. Switches are not, so
// each is looked at. `length` plays no part.
float Timeline::LastMoment() const {
  float last = cues.empty() ? 0 : cues.back().event.time;
  for (const Switch& entry : switches) last = std::max(last, entry.span.to);
  for (const Motion& motion : motions) last = std::max(last, motion.keys.back().time);
  return last;
}

void Playhead::Advance(const Timeline& timeline, bool loop, float seconds, Ref<SceneObject> stage,
                       const Listener& listener) {
  if (stopped) return;
  begun = true;
  const double before = std::exchange(time, time + std::max(seconds, 0.0f));
  // A loop of no length would divide by zero and never run out of passes, so it plays once.
  loop = loop && timeline.length > 0;
  // What was on at the end of the last pass stays on until this next call.
  if (!loop && passes > 0) return SwitchOff();

  if (stage) {
    const double shown = loop ? std::fmod(time, timeline.length) : time;
    for (const Timeline::Motion& motion : timeline.motions) {
      if (const auto target = FindOn(*stage, motion.object)) Show(motion, static_cast<float>(shown), *target);
    }
    UpdateSwitches(timeline, loop, before, *stage);
  }

  // Asked again after every callback, since one may stop the playhead or destroy the stage.
  while (!stopped && !stage.WasDestroyed() && (loop || passes == 0)) {
    // Counts from the start of the pass being reported, so it can exceed the length when a frame
    // crosses an end. With length 1, time 2.3 and one pass done it is about 1.3: the remaining
    // cues and the end are reported, then the next pass goes on with 0.3.
    const double intoPass = time + kTimeSlack - static_cast<double>(timeline.length) * passes;
    if (nextCue < timeline.cues.size()) {
      const Timeline::Cue& cue = timeline.cues[nextCue];
      if (cue.event.time > intoPass) return;
      ++nextCue;
      if (!cue.isCall) listener(&cue.event);
      if (cue.isCall && stage) AnimationMethods::Call(cue.event.name, *stage);
    } else {
      // Reached only when no cue is left, so a cue right at the end is reported before the null of
      // its pass.
      if (timeline.length > intoPass) return;
      nextCue = 0;
      ++passes;
      listener(nullptr);
    }
  }
}

void Playhead::UpdateSwitches(const Timeline& timeline, bool loop, double before, SceneObject& stage) {
  const auto passAt = [&](double moment) { return loop ? std::floor(moment / timeline.length) : 0; };
  std::vector<OpenSwitch> wanted;
  for (const auto& [name, collidersOnly, span] : timeline.switches) {
    // The latest time that it opened. One that a long frame leapt over is still on for a frame, so the hit lands.
    const double opened = span.from + passAt(time - span.from) * timeline.length;
    // Skips a switch that has not opened yet, or whose span is over and was already open to an
    // earlier frame. For a span of 0.2 to 0.3, a frame from 0.1 to 0.4 still turns it on, and the
    // next, starting at 0.4, drops it.
    if (opened < 0 || opened > time || (time >= opened + span.to - span.from && before >= opened)) continue;
    if (const auto target = FindOn(stage, name)) wanted.push_back({target->Owner(), collidersOnly});
  }

  // `open` is brought up to date before anything is switched, so that a `Stop` from within finds
  // the right list. The loops run over local copies, which `Stop` cannot empty, and `stopped`
  // keeps the rest from being turned on.
  const std::vector<OpenSwitch> wasOpen = std::exchange(open, wanted);
  for (const OpenSwitch& entry : wasOpen) {
    if (std::ranges::count(wanted, entry) == 0) entry.Set(false);
  }
  for (const OpenSwitch& entry : wanted) {
    if (std::ranges::count(wasOpen, entry) == 0 && !stopped) entry.Set(true);
  }
}

void Playhead::OpenSwitch::Set(bool on) const {
  if (!object) return;
  if (!collidersOnly) return object->SetActive(on);
  for (const auto& collider : object->GetComponentsInChildren<ColliderBase>(Inactive::Include)) {
    if (collider) collider->SetEnabled(on);
  }
}

void Playhead::SwitchOff() {
  for (const OpenSwitch& entry : std::exchange(open, {})) entry.Set(false);
}

void Playhead::Stop() {
  // Set first, so that an `Advance` still under way ends. Nothing clears it.
  stopped = true;
  SwitchOff();
}
