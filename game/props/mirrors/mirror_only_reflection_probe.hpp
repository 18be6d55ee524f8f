// A reflection probe that only mirrors use, and the choice among such.
#pragma once
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/render/reflection_probe.hpp"

namespace MirrorProbeSelection {
// Of the boxes that hold the point, the one whose position is nearest; the first of equals, and -1 without any.
int Nearest(Vec3 point, std::span<const Bounds> boxes, std::span<const Vec3> positions);
}  // namespace MirrorProbeSelection

// It keeps the probe beside it switched off while it is enabled itself.
class MirrorOnlyReflectionProbe : public Component {
 public:
  static inline Event<> Changed;  // one was enabled or disabled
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
