// Components that the animation phase steps, in the order in which they were enabled. A step may enable, disable and
// destroy any of them.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/core/guarded.hpp"
#include "engine/core/time.hpp"
#include "engine/scene/scene_object.hpp"

template <class T> class RunningComponents {
 public:
  void Add(T& component) {  // it may still be listed, if it was disabled and enabled within a frame
    if (std::ranges::find(_all, Ref<T>(&component)) == _all.end()) _all.push_back(&component);
  }

  // Calls step(component, seconds). Components that are added meanwhile begin in the next frame. While the game is
  // paused, only unscaled ones are stepped.
  template <class F> void Step(F step) {
    for (size_t i = 0, count = _all.size(); i < count; ++i) {
      T* component = _all[i].Get();
      if (!component || !component->Running()) continue;
      const double seconds = Time::Delta(component->IsUnscaled ? Clock::Unscaled : Clock::Scaled);
      if (seconds > 0) Guarded(component, [&] { step(*component, seconds); });
    }
    std::erase_if(_all, [](auto& component) { return !component || !component->Running(); });
  }

 private:
  std::vector<Ref<T>> _all;
};

// Calls call(handler, component) for each component of the object that implements Handler. The calls may add, disable
// and destroy any component, even the one they are for.
template <class Handler, class F> void ForEachHandler(SceneObject& object, F call) {
  for (size_t i = 0; i < object.Components().size(); ++i) {
    Component* component = object.Components()[i];
    if (!component->Alive()) continue;
    if (auto* handler = As<Handler>(component)) Guarded(component, [&] { call(*handler, *component); });
  }
}
