/*
 * Picks the mirror probe nearest to the centre of the renderer's bounds and hands its cubemap to
 * the shader through the renderer's overrides. It picks on enabling, whenever the set of probes
 * changes, and once the object has moved more than RepickDistance since the last pick.
 */
#include "game/props/mirrors/mirror_reflection.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/props/mirrors/mirror_only_reflection_probe.hpp"

REGISTER_TYPE(MirrorReflection);

void MirrorReflection::OnEnabled() {
  _probesChanged = MirrorOnlyReflectionProbe::Changed.Subscribe(this, &MirrorReflection::Pick);
  Pick();
}

void MirrorReflection::OnLateFrame() {
  if (Distance(Tf().Position(), _pickedAt) > RepickDistance) Pick();
}

void MirrorReflection::Pick() {
  _pickedAt = Tf().Position();
  const auto source = MirrorOnlyReflectionProbe::Nearest(_renderer->WorldBounds().Center());
  const Ptr<Texture> cubemap = source ? source->Cubemap() : nullptr;
  if (cubemap == _appliedCubemap) return;

  // Starts from the present overrides, so that values set by other code survive.
  PropertySet values = _renderer->Overrides() ? *_renderer->Overrides() : PropertySet();
  if (cubemap) {
    values.Set("_MirrorCube", cubemap);
    values.Set("_MirrorCube_HDR", source->HdrDecode());
  }
  values.Set("_UseMirrorCube", cubemap ? 1.f : 0.f);
  _renderer->Override(values);
  _appliedCubemap = cubemap;
}

void MirrorReflection::Describe(Fields& f) { f("renderer", _renderer, Fill::Self); }
