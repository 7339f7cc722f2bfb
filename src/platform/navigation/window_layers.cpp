/*
 * Sets up the window layers from a settings asset. A WindowLayers that finds no other registers
 * itself as the current one, then makes a child object for each entry, with a canvas and the
 * container for its kind. Later, containers ask it for the scope to inject windows from, and Open
 * picks a container by the class of the window.
 */
#include "platform/navigation/window_layers.h"

#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/navigation/overlay_containers.h"
#include "platform/navigation/window_stack.h"
#include "platform/scene/scenes.h"
#include "platform/ui/canvas.h"

namespace {

constexpr int kOrdersPerLayer = 100;

struct LayerSettings {
  std::vector<ContainerSettings> containers;
  FIELDS(LayerSettings, containers)
};

struct CurrentLayers {
  Ref<WindowLayers> layers;
};

Ref<WindowContainer> AddContainer(SceneObject& object, ContainerKind kind) {
  switch (kind) {
    case ContainerKind::Modal:
      return object.AddComponent<ModalContainer>();
    case ContainerKind::Screen:
      return object.AddComponent<ScreenContainer>();
    case ContainerKind::Activity:
      return object.AddComponent<ActivityContainer>();
    case ContainerKind::Toast:
      return object.AddComponent<ToastContainer>();
  }
  throw std::out_of_range("There is no such kind of container");
}

}  // namespace

Ref<WindowLayers> WindowLayers::Current() { return Global<CurrentLayers>().layers; }

void WindowLayers::OnCreate() {
  if (Current()) return Owner().Destroy();
  const auto loaded = Assets::Load<LayerSettings>(settings);
  Global<CurrentLayers>().layers = this;
  Scenes::KeepAcrossLoads(Owner());
  int order = 0;
  for (const ContainerSettings& entry : loaded->containers) {
    // The step is taken for an entry with an order of its own too: with 250 set on the second of
    // three, the orders are 100, 250 and 300.
    order += kOrdersPerLayer;
    // Stays inactive until the container has its settings and layers. The canvas goes on before
    // the container, as a stack's OnCreate reads its order.
    const Ref<SceneObject> object = SceneObject::Create(entry.name, GetTransform(), false);
    object->AddComponent<Canvas>()->sortingOrder = entry.sortingOrder.value_or(order);
    const Ref<WindowContainer> container = containers.emplace_back(AddContainer(*object, entry.kind));
    container->settings = entry;
    container->layers = this;
    object->SetActive(true);
  }
}

bool WindowLayers::IsInTransition() const {
  return std::ranges::any_of(containers, [](const auto& container) { return container->IsInTransition(); });
}

Task<> WindowLayers::Open(WindowOptions options, Args args) {
  // The sample serves only to learn the window's class; the container makes or reuses another for
  // the showing.
  const Ref<Window> sample = Instantiate<Window>(options.key, {.active = false});
  const auto found = std::ranges::find_if(containers, [&](const auto& other) { return other->Accepts(*sample); });
  sample->Owner().DestroyNow();
  if (found == containers.end()) throw AssetError(fmt::format("No container takes the window \"{}\"", options.key));
  if (const auto stack = found->As<WindowStack>()) return stack->Push(options, args);
  if (const auto activities = found->As<ActivityContainer>()) return activities->Show(options, args);
  return found->As<ToastContainer>()->Show(options, args);
}

void WindowLayers::Inject(Scope& scope) {
  // A scope given again moves to the end and so counts as the newest: after A, B and A the list is
  // B, A.
  std::erase_if(scopes, [&](const Ref<Scope>& other) { return !other || other == &scope; });
  scopes.emplace_back(scope);
}

Ref<Scope> WindowLayers::CurrentScope() const {
  // Scopes may have died since the last Inject, so empty entries are passed over.
  const auto newest = std::find_if(scopes.rbegin(), scopes.rend(), [](const Ref<Scope>& scope) { return bool(scope); });
  return newest == scopes.rend() ? nullptr : *newest;
}

REGISTER_COMPONENT(WindowLayers)

ASSET_CHECK(WindowLayers) { Assets::Load<LayerSettings>(MakeComponent<WindowLayers>()->settings); }
