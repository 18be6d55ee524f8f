// Collects the graphics on a canvas in drawing order, and joins their triangles into one mesh.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"
#include "engine/render/gpu_mirrored.hpp"
#include "engine/ui/ui_drawing.hpp"

class Transform;
class UiCanvas;
class UiGraphic;
class UiMask;

class CanvasDrawing : public GpuMirrored {
 public:
  explicit CanvasDrawing(UiCanvas& canvas) : _canvas(canvas) {}

  // Mark the canvas of `what` after a change, so that its mesh is updated.
  static void MarkOrder(const Transform& what);      // something was added, removed, moved in the tree or faded
  static void MarkTriangles(const Transform& what);  // the triangles, surface or mask of a graphic have changed

  struct Item {
    Ref<UiGraphic> Graphic;
    float Alpha;  // the product of the groups that fade it
    int Clip;     // index of the nearest mask above, or -1
  };
  const std::vector<Item>& Items();  // the lowest first

  // Returns the mesh of the canvas, which is valid until something on it changes. Costs little if nothing has changed
  // or moved.
  CanvasView View();
  using GpuMirrored::DropCopies;

 private:
  struct Clip {
    Ref<UiMask> Mask;
    int Above;
    Rect Place;
    Vec4 Softness;
    uint32_t MaskChanges = 0;  // the mask's Tf().Changes() when Place was computed
  };
  struct Seen {  // the versions of a graphic when its vertices were last placed
    uint32_t PlaceChanges, MeshVersion;
    friend bool operator==(const Seen&, const Seen&) = default;
  };
  bool HasDead() const;
  void Gather(const Transform& at, float alpha, int clip);
  bool HasFrameMoved() const;
  void PlaceClips();
  Mat4 PlaceOf(const UiGraphic& graphic) const;
  void PlaceVertices(const Item& item, UiVertex* to) const;
  void ReserveMesh();
  void Build();
  void PlaceChanged();

  UiCanvas& _canvas;
  std::vector<Item> _items;
  std::vector<Clip> _clips;
  std::vector<Seen> _seen;       // one for each item
  std::vector<UiPiece> _pieces;  // one for each item
  Mat4 _toCanvas;
  uint32_t _canvasChanges = 0, _builtAt = 0;
  UiMesh _mesh;
  std::vector<UiBatch> _batches;
  std::vector<Ptr<Texture>> _pictures;  // keeps the textures of the batches alive
  bool _orderKnown = false, _isBuilt = false;
};
