/*
 * Draws one quad over the whole rectangle, and marks its mesh only when the picture or its part
 * really changes.
 */
#include "engine/ui/ui_raw_image.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(UiRawImage);

void UiRawImage::Describe(Fields& f) {
  UiGraphic::Describe(f);
  f("picture", _picture);
  f("uvMin", _uv.Min);
  f("uvMax", _uv.Max);
}

void UiRawImage::Show(Ptr<Texture> picture) {
  if (picture == _picture) return;
  _picture = std::move(picture);
  MarkMesh();
}

void UiRawImage::SetUv(const Rect& uv) {
  if (uv == _uv) return;
  _uv = uv;
  MarkMesh();
}

void UiRawImage::BuildMesh(UiDrawing& mesh) {
  // Comes before the quad, because a picture applies to the triangles after it.
  if (_picture) mesh.Show(_picture);
  mesh.AddQuad(Area().LocalRect(), _uv, Tint());
}
