// Any texture, also one that a camera draws into.
#pragma once
#include "engine/ui/ui_graphic.hpp"

class UiRawImage : public UiGraphic {
 public:
  const Ptr<Texture>& Shown() const { return _picture; }
  void Show(Ptr<Texture> picture);
  const Rect& Uv() const { return _uv; }  // beyond 0 to 1 the texture repeats, if it is one that does
  void SetUv(const Rect& uv);

  void BuildMesh(UiDrawing& mesh) override;
  void Describe(Fields& f) override;

 private:
  Ptr<Texture> _picture;
  Rect _uv{{0, 0}, {1, 1}};
};
