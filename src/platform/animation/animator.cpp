/*
 * Runs the layers of an animator graph on a figure. An update goes through the layers in order:
 * Settle follows the transitions that hold, Enter makes the resulting state current, and then that
 * state's timeline advances. The layers share the parameters, while `visits` keeps the current
 * stay of each layer that has entered a state. Behaviours and event handlers can call back into
 * the animator in the middle of this, so the code holds on to the graph and the visit while they
 * run and looks at the members again afterwards.
 */
#include "platform/animation/animator.h"

#include "platform/animation/animation_loop.h"
#include "platform/animation/figure_holder.h"
#include "platform/core/clock.h"

REGISTER_COMPONENT(Animator)

using Test = AnimatorGraph::Condition::Test;

void Animator::OnBind() {
  if (!figure) figure = GetComponentInChildren<FigureHolder>(Inactive::Include);
}

void Animator::OnEnable() {
  AnimationLoop::Join(AnimationLoop::Turn::AnimatorsInPhysics, *this, [this] {
    if (updateMode == AnimatorUpdateMode::Physics) Update(Clock::PhysicsStep());
  });
  AnimationLoop::Join(AnimationLoop::Turn::Animators, *this, [this] {
    if (updateMode != AnimatorUpdateMode::Physics) {
      Update(updateMode == AnimatorUpdateMode::Unscaled ? Clock::UnscaledDeltaTime() : Clock::DeltaTime());
    } else if (visits.empty()) {
      Update(0);  // or a frame without a physics step would show the last life's pose
    }
  });
}

void Animator::SetController(AnimatorController newController) {
  controller = std::move(newController);
  parameters.clear();
  // The keys are addresses of states inside the graph, so the copies must go when the graph does.
  stateBehaviours.clear();
  for (const auto& [layer, visit] : std::exchange(visits, {})) visit->playhead.Stop();
}

float Animator::GetFloat(AnimatorId parameter) const {
  // A value that was set hides the graph's starting value. A parameter that is in neither place
  // reads as 0.
  if (const auto set = parameters.find(parameter.hash); set != parameters.end()) return set->second.value;
  return HasParameter(parameter) ? controller->parameters.at(parameter.hash) : 0;
}

bool Animator::HasParameter(AnimatorId parameter) const {
  return controller && controller->parameters.contains(parameter.hash);
}

bool Animator::HasClip(std::string_view name) const {
  return controller && std::ranges::any_of(controller->layers, [&](const AnimatorGraph::Layer& layer) {
           return std::ranges::count(layer.states, name, &AnimatorState::clip) > 0;
         });
}

bool Animator::Play(AnimatorId state, int layer) {
  if (!controller || layer < 0 || layer >= std::ssize(controller->layers)) return false;
  const std::vector<AnimatorState>& states = controller->layers[layer].states;
  const auto found = std::ranges::find(states, state.hash, &AnimatorState::shortNameHash);
  if (found == states.end()) return false;
  Enter(layer, static_cast<int>(found - states.begin()));
  return true;
}

const AnimatorState* Animator::CurrentState(int layer) const {
  // An entered layer implies a graph, because SetController empties `visits` whenever it replaces
  // the graph.
  return visits.contains(layer) ? &controller->layers[layer].states[visits.at(layer)->state] : nullptr;
}

void Animator::Update(float seconds) {
  const AnimatorController running = controller;  // whatever a state calls may swap it
  for (int layer = 0; running && layer < std::ssize(running->layers); ++layer) {
    // A swap or a disabling ends the update for the layers that are left. Disabling keeps the same
    // graph but empties `visits`, so without the second test the next layer would enter its first
    // state on a disabled animator.
    if (controller == running && IsActiveAndEnabled()) UpdateLayer(layer, seconds);
  }
}

void Animator::UpdateLayer(int layer, float seconds) {
  const std::vector<AnimatorState>& states = controller->layers[layer].states;
  if (states.empty()) return;
  if (!visits.contains(layer)) {
    // The transitions are tried before anything is entered, so parameters that are already set can
    // lead past the first state without its clip or behaviours starting.
    Enter(layer, Settle(layer, 0, HasEnded(layer, states[0], nullptr)).value_or(0));
  } else if (const Visit& stay = *visits[layer];
             const auto next = Settle(layer, stay.state, HasEnded(layer, states[stay.state], &stay))) {
    Enter(layer, *next);
  }

  // The behaviours that Enter calls may have disabled the animator or changed its graph, which
  // leaves no visit here.
  if (!visits.contains(layer)) return;
  // Both copies keep alive what Advance is working on: a handler may swap the graph that owns the
  // timeline, or play another state and so replace the visit.
  const AnimatorController running = controller;
  const std::shared_ptr<Visit> visit = visits[layer];
  const AnimatorState& state = *CurrentState(layer);
  // The timeline loops only if the state itself says so, not when just its clip does. The speeds
  // multiply: 0.02 seconds at `speed` 2 in a state of speed 1.5 advance it by 0.06.
  visit->playhead.Advance(state.timeline, state.loop.value_or(false), seconds * speed * state.speed, Owner(),
                          [this](const AnimationEvent* reached) {
                            if (reached) event(*reached);
                          });
}

std::optional<int> Animator::Settle(int layer, int from, bool ended) {
  const AnimatorGraph::Layer& graph = controller->layers[layer];
  const auto isTrigger = [&](const AnimatorGraph::Condition& condition) {
    const auto found = parameters.find(condition.parameter);
    return condition.test == Test::On && found != parameters.end() && found->second.isTrigger;
  };

  // The states reached during this call. None is reached twice, so a circle of transitions that
  // all hold still comes to an end.
  std::vector<int> path;
  for (int at = from;;) {
    const auto taken = std::ranges::find_if(graph.transitions, [&](const AnimatorGraph::Transition& transition) {
      // From any state, only a trigger restarts the state itself: a flag would do so at every update.
      const bool fromAny = transition.from == AnimatorGraph::kAnyState &&
                           (transition.to != at || std::ranges::any_of(transition.conditions, isTrigger));
      return (fromAny || transition.from == at) && std::ranges::count(path, transition.to) == 0 &&
             std::ranges::all_of(transition.conditions, [&](const auto& test) { return Holds(test, layer, ended); });
    });
    if (taken == graph.transitions.end()) return path.empty() ? std::nullopt : std::optional(at);

    // The search goes on from the new state, so several transitions can be followed in one update
    // and only the last state is entered. With "a -> b -> c", where b has neither a clip nor a
    // timeline, the end of a leads straight to c.
    at = path.emplace_back(taken->to);
    bool triggered = false;
    for (const auto& condition : taken->conditions) {
      if (!isTrigger(condition)) continue;
      ResetTrigger(condition.parameter);
      triggered = true;
    }
    // A trigger's target is entered even if a further transition would hold. Coming back to the
    // starting state also ends the search and restarts that state.
    if (triggered || at == from) return at;
    // No visit is passed, because a state on the way has not been played: it counts as ended only
    // if it has nothing to play.
    ended = HasEnded(layer, graph.states[at], nullptr);
  }
}

bool Animator::Holds(const AnimatorGraph::Condition& condition, int layer, bool ended) const {
  switch (condition.test) {
    case Test::On:
      return GetBool(condition.parameter);
    case Test::Off:
      return !GetBool(condition.parameter);
    case Test::Above:
      return GetFloat(condition.parameter) > condition.value;
    case Test::Below:
      return GetFloat(condition.parameter) < condition.value;
    case Test::Ended:
      return ended;
    case Test::Playing:
      break;
  }
  const TrackEntry* entry = figure ? figure->figure.GetCurrent(layer) : nullptr;
  return entry && StringToHash(entry->clip.name) == condition.parameter;
}

bool Animator::HasEnded(int layer, const AnimatorState& state, const Visit* visit) const {
  // A timeline with a length decides alone, whatever the clip does. A looping one counts as ended
  // from its first full pass on.
  if (state.timeline.length > 0) return visit && visit->playhead.Passes() > 0;
  const AnimationClip* clip = figure ? figure->figure.FindClip(state.clip) : nullptr;
  // With no figure or no such clip there is nothing to wait for.
  if (!clip) return true;
  // A queued clip has yet to begin, so what the track shows now says nothing about it.
  if (!visit || figure->figure.IsQueued(layer, *clip)) return false;
  // Something else may have taken the track over; then the state lasts as long as its clip would have.
  const TrackEntry* entry = figure->figure.GetCurrent(layer);
  return entry && &entry->clip == clip ? entry->IsComplete() : visit->playhead.Time() >= clip->Duration();
}

void Animator::Enter(int layer, int index) {
  // Keeps `state` valid to the last line, even if a behaviour swaps the graph.
  const AnimatorController running = controller;
  const AnimatorState& state = running->layers[layer].states[index];
  // Copied at the first entry and kept for later ones, so a behaviour can remember things between
  // stays without touching the shared graph.
  if (!stateBehaviours.contains(&state)) stateBehaviours[&state] = DeepClone(state.behaviours);
  // A list of its own, because a behaviour may cause `stateBehaviours` to be cleared during the
  // loop below.
  auto due = behaviours;
  due.insert(due.end(), stateBehaviours[&state].begin(), stateBehaviours[&state].end());

  if (const auto left = std::exchange(visits[layer], std::make_shared<Visit>(index))) left->playhead.Stop();
  if (playsClips && figure) {
    if (const AnimationClip* clip = figure->figure.FindClip(state.clip)) {
      figure->figure.SetAnimation(layer, *clip, state.loop.value_or(clip->loop)).timeScale = state.speed;
    } else if (layer > 0 && figure->figure.GetCurrent(layer)) {
      // Without a clip of its own, a state on an upper layer clears its track, using the mix of
      // the clip that was there. On layer 0 the former clip is left as it is.
      figure->figure.SetEmptyAnimation(layer, figure->figure.GetCurrent(layer)->clip.mix);
    }
  }
  // Last, so that a behaviour finds the new state current and its clip set. If one plays another
  // state, the rest of this list still hears of the state entered here.
  for (const auto& behaviour : due) behaviour->OnStateEnter(*this, state, layer);
}
