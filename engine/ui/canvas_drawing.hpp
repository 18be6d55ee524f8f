// What lies on a canvas, in the order in which it is drawn, and the triangles of all of it.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"
#include "engine/ui/ui_drawing.hpp"

class Transform;
class UiCanvas;
class UiGraphic;
class UiMask;

class CanvasDrawing {
 public:
  explicit CanvasDrawing(UiCanvas& canvas) : _canvas(canvas) {}

  // For the canvas on which `what` lies.
  static void MarkOrder(const Transform& what);  // something came, went or moved in the tree, or faded with its group
  static void MarkLook(const Transform& what);   // a mesh is another one

  struct Item {
    Ref<UiGraphic> Graphic;
    float Alpha;  // of all groups above
    int Clip;     // index of the nearest mask above, or -1
  };
  const std::vector<Item>& Items();  // the lowest first

  // Valid until something on the canvas changes. Nothing is done for what has neither changed nor moved.
  CanvasView View();

 private:
  struct Clip {
    Ref<UiMask> Mask;
    int Above;
    Rect Place;
    Vec4 Softness;
  };
  bool HasDead() const;
  void Gather(const Transform& at, float alpha, int clip);
  bool HasMoved();
  void PlaceClips(const Mat4& toCanvas);
  void AddPlaced(std::span<const UiVertex> vertices, const Mat4& place, float alpha);
  void ReserveMesh();
  void Build();

  UiCanvas& _canvas;
  std::vector<Item> _items;
  std::vector<Clip> _clips;
  std::vector<uint32_t> _places;  // as they were when the triangles were built
  UiMesh _mesh;
  std::vector<UiBatch> _batches;
  std::vector<Ptr<Texture>> _pictures;  // are there as long as the batches
  bool _orderKnown = false, _isBuilt = false;
};
