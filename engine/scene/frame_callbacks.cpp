/*
 * Keeps one list for each kind of per-frame callback, grouped by FrameOrder in a sorted map. A
 * component that starts for the first time waits in Newcomers; CallFirstFrames moves it to the
 * lists in a later frame, and from then on Add and Remove work on the lists directly. Each
 * component stores its index in each list, so removal needs no search.
 */
#include "engine/scene/frame_callbacks.hpp"

#include <array>
#include <map>
#include <vector>

#include "engine/scene/scene_object.hpp"

namespace {
constexpr Hook kinds[] = {Hook::Frame, Hook::LateFrame, Hook::FixedStep};

std::vector<Ref<Component>>& Newcomers() {  // running, but before their first frame
  static auto& all = *new std::vector<Ref<Component>>;
  return all;
}
}  // namespace

// Components are often added and removed while the loop over their group runs. An added component is called from the
// next loop on; a removed one leaves a null entry, which the next loop erases before it begins.
class FrameCallbacks::List {
 public:
  explicit List(int kind) : _kind(kind) {}

  void Add(Component& component) {
    auto& all = _groups[component.Class().FrameOrder].All;
    component._slots[_kind] = uint32_t(all.size());
    all.push_back(&component);
  }
  void Remove(Component& component) {
    auto& group = _groups[component.Class().FrameOrder];
    uint32_t slot = component._slots[_kind];
    // The stored slot counts only if the entry there is this component, so removing one that isn't
    // in the list does nothing.
    if (slot >= group.All.size() || group.All[slot] != &component) return;
    group.All[slot] = nullptr;
    group.HasHoles = true;
  }
  void Walk(void (Component::*callback)()) {
    for (auto& [order, group] : _groups) {
      if (group.HasHoles) Close(group);
      // Fixed before the loop, so components added to this group by a callback wait. Entries are
      // reached by index because such an addition may move the vector.
      const size_t end = group.All.size();
      // The inner loop does the work, so the try block is entered again only after an exception.
      // If entry 3 throws, it is logged, and the outer ++i goes on with entry 4.
      for (size_t i = 0; i < end; ++i) try {  // an exception ends only the callback that throws it
          for (; i < end; ++i)
            if (Component* component = group.All[i]) (component->*callback)();
        } catch (...) {
          Guarded(group.All[i], [] { throw; });
        }
    }
  }

 private:
  struct Group {
    std::vector<Component*> All;
    bool HasHoles = false;
  };
  // Moves the remaining entries down in order and renews their slots, without which Remove would
  // miss them: {A, null, C} becomes {A, C}, and the slot of C changes from 2 to 1.
  void Close(Group& group) {
    uint32_t kept = 0;
    for (Component* component : group.All)
      if (component) {
        component->_slots[_kind] = kept;
        group.All[kept++] = component;
      }
    group.All.resize(kept);
    group.HasHoles = false;
  }
  int _kind;
  std::map<int, Group> _groups;  // by FrameOrder
};

FrameCallbacks::List& FrameCallbacks::ListOf(int kind) {
  static auto& all = *new std::array{List(0), List(1), List(2)};
  return all[size_t(kind)];
}

void FrameCallbacks::Add(Component& component) {
  auto& which = component.Class();
  if (!component._started) {
    if (which.Has(Hook::FirstFrame) || which.Has(Hook::Frame) || which.Has(Hook::LateFrame) ||
        which.Has(Hook::FixedStep))
      Newcomers().push_back(&component);
    return;
  }
  for (int kind = 0; kind < 3; ++kind)
    if (which.Has(kinds[kind])) ListOf(kind).Add(component);
}

void FrameCallbacks::Remove(Component& component) {
  // An entry in Newcomers can stay: CallFirstFrames drops it if the component isn't running by
  // then.
  if (!component._started) return;
  for (int kind = 0; kind < 3; ++kind)
    if (component.Class().Has(kinds[kind])) ListOf(kind).Remove(component);
}

void FrameCallbacks::CallFirstFrames() {
  auto& all = Newcomers();
  size_t kept = 0;
  for (size_t i = 0; i < all.size(); ++i) {
    Ref<Component> component = all[i];
    // Being switched off and on again can put a component in the list twice; the second entry is
    // dropped here because _started is set by then.
    if (!component || !component->_running || component->_started) continue;
    if (component->_enabledInFrame == Time::Frame()) {
      all[kept++] = component;
      continue;
    }
    component->_started = true;
    // Added before OnFirstFrame, so that if this callback switches the component off, Remove finds
    // it in the lists.
    Add(*component);
    if (component->Class().Has(Hook::FirstFrame)) Guarded(component, [&] { component->OnFirstFrame(); });
  }
  all.resize(kept);
}

struct FrameCallbackSystems {
  FrameSystem FirstFrames{Phase::FirstFrame, 0, &FrameCallbacks::CallFirstFrames};
  FrameSystem Frames{Phase::Update, 0, [] { FrameCallbacks::ListOf(0).Walk(&Component::OnFrame); }};
  FrameSystem LateFrames{Phase::LateUpdate, 0, [] { FrameCallbacks::ListOf(1).Walk(&Component::OnLateFrame); }};
  FrameSystem FixedSteps{Phase::FixedStep, 0, [] { FrameCallbacks::ListOf(2).Walk(&Component::OnFixedStep); }};
};
static const FrameCallbackSystems systems;
