// The triangles of one graphic.
#pragma once
#include "engine/core/shared.hpp"
#include "engine/render/ui_mesh.hpp"

// In the units of its rectangle: the pivot is the origin, y goes up. Later triangles lie over earlier ones.
class UiDrawing : public UiMesh {
 public:
  void Show(Ptr<Texture> picture);  // what is added from now on shows it; at first there is none but plain colour
  void Clear();

  struct Run {
    Ptr<Texture> Picture;
    uint32_t FirstIndex;
    friend bool operator==(const Run&, const Run&) = default;
  };
  const std::vector<Run>& Runs() const { return _runs; }
  bool DiffersInVerticesAlone(const UiDrawing& other) const;  // and has as many

 private:
  std::vector<Run> _runs;
};
