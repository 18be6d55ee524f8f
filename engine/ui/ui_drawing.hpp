// The triangles of one graphic.
#pragma once
#include "engine/core/shared.hpp"
#include "engine/render/ui_mesh.hpp"

// Positions are in the units of the graphic's rectangle: the pivot is the origin, y goes up. Later triangles are drawn
// over earlier ones.
class UiDrawing : public UiMesh {
 public:
  void Show(Ptr<Texture> picture);  // the texture for triangles added from now on; null (the default): plain colour
  void Clear();

  struct Run {
    Ptr<Texture> Picture;
    uint32_t FirstIndex;
    friend bool operator==(const Run&, const Run&) = default;
  };
  const std::vector<Run>& Runs() const { return _runs; }
  bool DiffersInVerticesAlone(const UiDrawing& other) const;  // and their number is the same

 private:
  std::vector<Run> _runs;
};
