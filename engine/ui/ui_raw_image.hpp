// Shows any texture, even one that a camera draws into.
#pragma once
#include "engine/ui/ui_graphic.hpp"

class UiRawImage : public UiGraphic {
 public:
  const Ptr<Texture>& Shown() const { return _picture; }
  void Show(Ptr<Texture> picture);
  const Rect& Uv() const { return _uv; }  // the part of the texture that is shown; beyond 0 to 1 it may repeat
  void SetUv(const Rect& uv);

  void BuildMesh(UiDrawing& mesh) override;
  void Describe(Fields& f) override;

 private:
  Ptr<Texture> _picture;
  Rect _uv{{0, 0}, {1, 1}};
};
