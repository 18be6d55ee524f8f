/*
 * Moves components through their life by three flags: _activeInTree on the object, and _created
 * and _running on the component. Start and Stop are the places that flip _running, and they keep
 * the lists of FrameCallbacks in step with it. Tree operations walk a snapshot of references, so
 * callbacks can change the tree meanwhile. Requests from DestroyLater wait in one list until the
 * Destruction phase.
 */
#include "engine/scene/component_life.hpp"

#include <algorithm>

#include "engine/scene/frame_callbacks.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct Marked {
  Ref<Entity> What;
  double At;
};
std::vector<Marked>& AllMarked() {
  static auto& all = *new std::vector<Marked>;
  return all;
}
const FrameSystem destroyMarked{Phase::Destruction, 0, &ComponentLife::DestroyMarked};

// A snapshot of the components in some trees. The lists are reused, so that switching objects on and off allocates
// nothing. A callback that switches other objects during the walk uses another list.
class ComponentsOf {
 public:
  // Takes a spare list out of the pool for as long as this snapshot lives, so a nested snapshot
  // can't get the same one. The destructor clears it, which keeps its capacity, and puts it back.
  ComponentsOf(std::span<SceneObject* const> roots, bool activeOnly) {
    if (!Spare().empty()) {
      _all = std::move(Spare().back());
      Spare().pop_back();
    }
    for (SceneObject* root : roots) Collect(*root, activeOnly);
  }
  ComponentsOf(const ComponentsOf&) = delete;
  ~ComponentsOf() {
    _all.clear();
    Spare().push_back(std::move(_all));
  }

  auto begin() const { return _all.begin(); }
  auto end() const { return _all.end(); }

 private:
  using List = std::vector<Ref<Component>>;
  static std::vector<List>& Spare() {
    static auto& spare = *new std::vector<List>;
    return spare;
  }
  void Collect(SceneObject& object, bool activeOnly) {
    if (activeOnly && !object.ActiveInTree()) return;
    for (Component* component : object.Components()) _all.push_back(component);
    for (Transform* child : object.Tf().Children()) Collect(child->Object(), activeOnly);
  }

  List _all;
};

// Each round moves the steps out first, so a step that adds another writes to the emptied vector,
// not to the one being walked; the next round runs it. The component is tested before the steps
// because they are stored inside it.
void RunUndo(Ref<Component> component, std::vector<std::move_only_function<void()>>& steps) {
  while (component && !steps.empty())  // steps may add steps
    for (auto& step : std::exchange(steps, {})) Guarded(component, [&] { step(); });
}

template <class F> void Call(Component& component, Hook hook, F callback) {
  if (component.Class().Has(hook)) Guarded(&component, [&] { (component.*callback)(); });
}
}  // namespace

bool ComponentLife::MayRun(const Component& component) {
  return component._created && component._enabled && component.Object()._activeInTree;
}

// Does nothing if the component already runs, so overlapping walks can't enable it twice. The flag
// and the lists are set before the callback: if OnEnabled switches its own component off, Stop
// finds a complete state to undo.
void ComponentLife::Start(Component& component) {
  if (component._running || !MayRun(component)) return;
  component._running = true;
  component._enabledInFrame = Time::Frame();
  FrameCallbacks::Add(component);
  Call(component, Hook::Enabled, &Component::OnEnabled);
}

void ComponentLife::Stop(Component& component) {
  if (!component._running) return;
  component._running = false;
  FrameCallbacks::Remove(component);
  Call(component, Hook::Disabled, &Component::OnDisabled);
}

void ComponentLife::Activate(std::span<SceneObject* const> roots) {
  // Sets the flags of the whole tree before any callback, so the first OnCreated already sees all
  // of it active. Only switches from the root down are checked; whether the parent is active is up
  // to the caller. A switched-off object, or one in set-up, also holds back everything below it.
  auto spread = [](this auto& self, SceneObject& object) -> void {
    if (!object._active || object._inSetUp) return;
    object._activeInTree = true;
    for (Transform* child : object.Tf().Children()) self(child->Object());
  };
  for (SceneObject* root : roots) spread(*root);
  const ComponentsOf all(roots, true);
  for (auto component : all)
    if (component && !component->_created && component->Object()._activeInTree) {
      // Set before the call, so that a nested activation from within OnCreated doesn't call it
      // again.
      component->_created = true;
      Call(*component, Hook::Created, &Component::OnCreated);
    }
  for (auto component : all)
    if (component) Start(*component);
}

void ComponentLife::Deactivate(SceneObject& root) {
  SceneObject* roots[] = {&root};
  const ComponentsOf all(roots, true);
  // Cleared in the whole tree first, so MayRun fails for each component below, unless a callback
  // has made its object active again in the meantime.
  root.Walk([](SceneObject& object) { object._activeInTree = false; });
  for (auto component : all)
    if (component && !MayRun(*component)) Stop(*component);
}

void ComponentLife::Destroy(std::span<SceneObject* const> roots) {
  std::vector<Ref<SceneObject>> refs(roots.begin(), roots.end());
  for (auto root : refs) {
    if (!root) continue;
    root->_dying = true;
    if (root->_activeInTree) Deactivate(*root);
  }
  std::vector<SceneObject*> left;  // a callback may have destroyed some of them already
  for (auto root : refs)
    if (root) left.push_back(root.Get());
  for (auto component : ComponentsOf(left, false)) {
    if (!component) continue;
    if (component->_created) Call(*component, Hook::Destroyed, &Component::OnDestroyed);
    if (component) RunUndo(component, component->_undo);
  }
  // Collected only now, since the callbacks may have moved objects into or out of the trees.
  std::vector<SceneObject*> dead;
  for (auto root : refs)
    if (root) root->Walk([&](SceneObject& object) { dead.push_back(&object); });
  for (auto root : refs)
    if (root) root->Tf().Detach();
  // Every object dies before the first is deleted, so no destructor runs while references to other
  // parts of the tree still work. Cutting the links below then leaves no path to relatives that
  // are already deleted.
  for (SceneObject* object : dead) object->Die();
  for (SceneObject* object : dead) {
    object->Tf()._parent = nullptr;
    object->Tf()._children.clear();
    object->_scene = nullptr;
    delete object;
  }
}

void ComponentLife::Destroy(Component& component) {
  if (!component.Alive()) return;
  component._dying = true;
  // With the switch off MayRun is false, so a callback that activates the object doesn't start
  // this component again.
  component._enabled = false;
  Ref<Component> alive = &component;
  Stop(component);
  if (alive && component._created) Call(component, Hook::Destroyed, &Component::OnDestroyed);
  RunUndo(alive, component._undo);
  if (!alive) return;
  component.Object().Leave(component);
  delete &component;
}

void ComponentLife::Created(Component& component) {
  // On an inactive object nothing happens yet; Activate creates the component later.
  if (!component.Object()._activeInTree) return;
  component._created = true;
  Ref<Component> alive = &component;
  Call(component, Hook::Created, &Component::OnCreated);
  if (alive) Start(component);
}

void ComponentLife::SwitchChanged(Component& component) {
  if (MayRun(component))
    Start(component);
  else
    Stop(component);
}

void ComponentLife::DestroyLater(Entity& what, double delay) {
  // The small margin keeps rounding from costing a frame: at time 10 with a delay of 2 the entry
  // is due from just below 12, so a frame at 12 takes it. Without a delay it is due at once.
  AllMarked().push_back({&what, delay > 0 ? Time::Now() + delay - 1e-9 : 0});
}

void ComponentLife::DestroyMarked() {
  auto& all = AllMarked();
  for (size_t i = 0; i < all.size(); ++i) {  // callbacks may mark more, which are destroyed in this frame too
    if (all[i].At > Time::Now()) continue;
    // Emptied before the call, since callbacks may grow the list and move its entries. The null
    // also tells erase_if below to drop the entry, as it does for things that died in another way.
    Ref<Entity> what = std::exchange(all[i].What, nullptr);
    if (auto object = what.As<SceneObject>())
      object->DestroyNow();
    else if (auto component = what.As<Component>())
      Destroy(*component);
  }
  std::erase_if(all, [](auto& marked) { return !marked.What; });
}
