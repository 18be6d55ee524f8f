#include "game/dungeons/echoes/colossus/echoes_colossus_cracks.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"

REGISTER_TYPE(EchoesColossusCracks);

namespace {
template <class T> const T& AtMost(const std::vector<T>& steps, int step) {
  return steps[size_t(std::clamp(step, 0, int(steps.size()) - 1))];
}

void SetShapeOf(const Ref<Renderer>& shown, const Ptr<Mesh>& shape) {
  if (!shape) return;
  if (const auto skinned = shown.As<SkinnedRenderer>()) skinned->SetShape(shape);
  if (const auto plain = shown.As<MeshRenderer>()) plain->SetShape(shape);
}
}  // namespace

void EchoesColossusCracks::Show(int stage, int signs) {
  for (const Piece& piece : _pieces) {
    if (!piece.Shown) continue;
    if (!piece.Stages.empty()) SetShapeOf(piece.Shown, AtMost(piece.Stages, stage));
    if (!piece.BySigns.empty()) piece.Shown->SetMaterial(AtMost(piece.BySigns, signs));
  }
}

void EchoesColossusCracks::Piece::Describe(Fields& f) {
  f("renderer", Shown);
  f("stages", Stages);
  f("bySigns", BySigns);
}
