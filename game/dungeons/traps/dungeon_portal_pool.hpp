// The portals that a room has placed: many spots, and the few portals that are ever open at once.
#pragma once
#include <vector>

#include "engine/scene/clone.hpp"

// T is a component of each portal. Rent returns a portal that is still switched off.
template <class T> class DungeonPortalPool {
 public:
  DungeonPortalPool(const std::vector<Ref<T>>& placed, int keep) {
    for (const Ref<T>& portal : placed) {
      const Transform& at = portal->Tf();
      _spots.push_back({at.Parent(), at.LocalPosition(), at.LocalRotation(), at.LocalScale()});
      portal->Object().SetActive(false);
    }
    if (placed.empty()) return;
    _template = placed.back();  // kept in any case, since others are copied from it; rented only if all are kept
    for (size_t i = placed.size(); i-- > 0;) {
      if (int(i) < keep)
        _free.push_back(placed[i]);
      else if (placed[i] != _template)
        placed[i]->Object().Destroy();
    }
  }

  int Spots() const { return int(_spots.size()); }

  T& Rent(int spot) {
    T& portal = Take();
    const Spot& at = _spots[size_t(spot)];
    portal.Tf().SetParent(at.Parent.Get(), Keep::Local);
    portal.Tf().SetLocalPose(at.Position, at.Rotation);
    portal.Tf().SetLocalScale(at.Scale);
    return portal;
  }

  void Return(Ref<T> portal) {
    if (!portal) return;
    portal->Object().SetActive(false);
    _free.push_back(portal);
  }

 private:
  struct Spot {
    Ref<Transform> Parent;
    Vec3 Position;
    Quat Rotation;
    Vec3 Scale;
  };

  T& Take() {
    if (!_free.empty()) {
      const Ref<T> last = _free.back();
      _free.pop_back();
      if (last) return *last;
    }
    return Clone(*_template, {}, [](T& copy) { copy.Object().SetActive(false); });
  }

  std::vector<Spot> _spots;
  std::vector<Ref<T>> _free;  // the last one is rented next
  Ref<T> _template;
};
