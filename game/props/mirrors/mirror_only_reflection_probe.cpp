/*
 * Keeps the enabled probes with their boxes and positions in parallel lists, and searches these
 * for the nearest probe around a point. Enabling appends to the lists and disabling erases from
 * them; both then raise Changed, so that mirrors can pick again.
 */
#include "game/props/mirrors/mirror_only_reflection_probe.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

REGISTER_TYPE(MirrorOnlyReflectionProbe);

namespace {
// The enabled probes in the order of enabling, with their boxes and positions at that moment.
struct {
  // The same index means the same probe in all three lists, so they must grow and shrink together.
  std::vector<MirrorOnlyReflectionProbe*> Probes;
  std::vector<Bounds> Boxes;
  std::vector<Vec3> Positions;
} active;
}  // namespace

int MirrorProbeSelection::Nearest(Vec3 point, std::span<const Bounds> boxes, std::span<const Vec3> positions) {
  int best = -1;
  float bestDistance = Infinity;
  for (size_t i = 0; i < boxes.size(); ++i) {
    const float distance = LengthSquared(positions[i] - point);
    // Squared distances are enough for comparing. The >= lets the earlier of two equally near
    // boxes win.
    if (!boxes[i].Contains(point) || distance >= bestDistance) continue;
    best = int(i);
    bestDistance = distance;
  }
  return best;
}

Ref<MirrorOnlyReflectionProbe> MirrorOnlyReflectionProbe::Nearest(Vec3 point) {
  const int index = MirrorProbeSelection::Nearest(point, active.Boxes, active.Positions);
  return index < 0 ? nullptr : active.Probes[size_t(index)];
}

void MirrorOnlyReflectionProbe::OnEnabled() {
  _hdrDecode = _probe->DecodeValues();
  _probe->SetEnabled(false);
  active.Probes.push_back(this);
  active.Boxes.push_back(_probe->Box());
  // A snapshot: a probe that moves later is still found at its old place until it is enabled
  // again.
  active.Positions.push_back(Tf().Position());
  // Comes last, because listeners call Nearest from within the event and need complete lists.
  Changed.RaiseLogged();
}

void MirrorOnlyReflectionProbe::OnDisabled() {
  const ptrdiff_t index = std::ranges::find(active.Probes, this) - active.Probes.begin();
  if (index == std::ssize(active.Probes)) return;
  active.Probes.erase(active.Probes.begin() + index);
  active.Boxes.erase(active.Boxes.begin() + index);
  active.Positions.erase(active.Positions.begin() + index);
  if (_probe) _probe->SetEnabled(true);
  Changed.RaiseLogged();
}

void MirrorOnlyReflectionProbe::Describe(Fields& f) { f("probe", _probe, Fill::Self); }
