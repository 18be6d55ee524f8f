// A reflection probe that only mirrors use, and the choice of the nearest one.
#pragma once
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/render/reflection_probe.hpp"

namespace MirrorProbeSelection {
// Returns the index of the box that contains the point and whose position is nearest to it, or -1. If several are
// equally near, it is the first of them.
int Nearest(Vec3 point, std::span<const Bounds> boxes, std::span<const Vec3> positions);
}  // namespace MirrorProbeSelection

// While this component is enabled, the ReflectionProbe of its object is disabled.
class MirrorOnlyReflectionProbe : public Component {
 public:
  static inline Event<> Changed;  // a probe was enabled or disabled
  static Ref<MirrorOnlyReflectionProbe> Nearest(Vec3 point);

  Ptr<Texture> Cubemap() const { return _probe ? _probe->Picture() : nullptr; }
  Vec4 HdrDecode() const { return _hdrDecode; }

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  Ref<ReflectionProbe> _probe;
  Vec4 _hdrDecode;
};
