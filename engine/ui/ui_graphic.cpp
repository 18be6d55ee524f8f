#include "engine/ui/ui_graphic.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/layout/layout_pass.hpp"
#include "engine/ui/ui_canvas.hpp"

REGISTER_TYPE(UiGraphic);

void UiGraphic::Describe(Fields& f) {
  f("tint", _tint);
  f("catchesHits", _catchesHits);
  f("reach", _reach);
  f("surface", _surface);
}

void UiGraphic::SetTint(Color tint) {
  if (tint == _tint) return;
  _tint = tint;
  MarkMesh();
}

UiCanvas* UiGraphic::Canvas() const { return UiCanvas::Of(Tf()); }

float UiGraphic::PixelsPerUnit() const {
  UiCanvas* canvas = Canvas();
  return canvas ? canvas->Root().ScaleFactor() : 1;
}

void UiGraphic::MarkMesh() {
  if (Running() && !std::exchange(_meshNoted, true)) LayoutPass::NoteMesh(*this);
}

template <class T> static void MakeRoom(std::vector<T>& list, size_t count) {
  if (count > list.capacity()) list.reserve(std::max(count, 2 * list.capacity()));
}

// Builds each mesh in a shared buffer, and then copies it at its final size. If the meshes grew step by step, a large
// window would allocate thousands of times in its first frame.
void UiGraphic::RebuildMesh() {
  static auto& reused = *new UiDrawing;
  UiDrawing drawn = std::move(reused);
  _meshNoted = false;
  Guarded(this, [&] { BuildMesh(drawn); });
  for (Component* component : Object().Components())
    if (auto* bender = component->Enabled() ? As<IMeshBender>(component) : nullptr)
      Guarded(component, [&] { bender->BendMesh(drawn); });
  if (!drawn.DiffersInVerticesAlone(_mesh)) CanvasDrawing::MarkTriangles(Tf());
  ++_meshVersion;
  _mesh.Clear();
  MakeRoom(_mesh.Vertices, drawn.Vertices.size());
  MakeRoom(_mesh.Indices, drawn.Indices.size());
  _mesh = drawn;
  drawn.Clear();
  reused = std::move(drawn);
}

void UiGraphic::OnEnabled() {
  assert(As<UiRect>(&Tf()) && "what lies on a canvas has a UiRect for its transform");
  _meshNoted = false;
  MarkMesh();
  CanvasDrawing::MarkOrder(Tf());
}

void UiGraphic::OnDisabled() {
  _mesh.Clear();  // releases its textures; the mesh is built again when this is enabled
  CanvasDrawing::MarkOrder(Tf());
}
