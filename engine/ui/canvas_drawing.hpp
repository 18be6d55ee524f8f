// What lies on a canvas, in the order in which it is drawn, and the triangles of all of it.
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

  // For the canvas on which `what` lies.
  static void MarkOrder(const Transform& what);  // something came, went or moved in the tree, or faded with its group
  static void MarkTriangles(const Transform& what);  // they aren't the same any more, or have another surface or mask

  struct Item {
    Ref<UiGraphic> Graphic;
    float Alpha;  // of all groups above
    int Clip;     // index of the nearest mask above, or -1
  };
  const std::vector<Item>& Items();  // the lowest first

  // Valid until something on the canvas changes. Nothing is done for what has neither changed nor moved.
  CanvasView View();
  using GpuMirrored::DropCopies;

 private:
  struct Clip {
    Ref<UiMask> Mask;
    int Above;
    Rect Place;
    Vec4 Softness;
    uint32_t MaskChanges = 0;  // up to which the place is right
  };
  struct Seen {  // of a graphic, when its vertices were placed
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
  std::vector<Seen> _seen;       // of the items
  std::vector<UiPiece> _pieces;  // likewise
  Mat4 _toCanvas;
  uint32_t _canvasChanges = 0, _builtAt = 0;
  UiMesh _mesh;
  std::vector<UiBatch> _batches;
  std::vector<Ptr<Texture>> _pictures;  // are there as long as the batches
  bool _orderKnown = false, _isBuilt = false;
};
