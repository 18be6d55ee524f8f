// A surface that a part of the interface is drawn on. Canvases are drawn in a given order.
#pragma once
#include <tuple>
#include <vector>

#include "engine/core/name.hpp"
#include "engine/ui/canvas_drawing.hpp"
#include "engine/ui/ui_rect.hpp"

enum class CanvasMode : uint8_t {
  Overlay,  // on top of everything; its world units are pixels, with the origin in the lower left corner
  Camera,   // fills the view of a camera, at some distance
  World,    // in the scene, at the position of its object
};

// A disabled canvas is neither drawn nor hit, but the components on it keep running.
class UiCanvas : public Component {
 public:
  CanvasMode Mode() const { return _mode; }
  void SetMode(CanvasMode mode);
  Camera* ViewCamera() const;  // the camera that shows this canvas; null for an overlay
  // Places the canvas in front of the camera. A World canvas isn't moved.
  void ShowIn(Ref<Camera> camera, float distance = 1);

  // Overlays are drawn above all other canvases. Within both kinds, canvases on the sorting layer "UI" are drawn above
  // the rest, then those with a higher order. A canvas inside another one is drawn with it, at its place in the tree,
  // unless SortsItself() is true.
  int Order() const { return _order; }
  void SetOrder(int order);
  Name SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(Name layer);
  bool SortsItself() const { return _sortsItself; }
  void SetSortsItself(bool sorts);

  bool CatchesHits() const { return _catchesHits; }  // if not, pointers pass through it
  void SetCatchesHits(bool catches) { _catchesHits = catches; }

  // Pixels per unit, set by a UiScaler on its object. Only the outermost canvas knows it: use Root().ScaleFactor().
  float ScaleFactor() const { return _scale; }
  void SetScaleFactor(float scale);

  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  UiCanvas& Root() const;                           // the outermost canvas at or above this one
  static UiCanvas* Of(const Transform& what);       // the nearest canvas at or above `what`, or null
  static UiCanvas* DrawnOn(const Transform& what);  // the same, but skips canvases that are drawn with the one above
  CanvasDrawing& Drawing() { return _drawing; }

  static void FlushAll();  // updates all layout and meshes now, instead of before the next drawing
  // Updates the layout of a rectangle now. A changed group below it is certain to be included only if all rectangles
  // between the two have layout groups as well; FlushAll always includes it.
  static void RebuildNow(UiRect& what);

  using Height = std::tuple<bool, bool, int>;  // the sort key: is an overlay, is on layer "UI", order
  Height HeightAt(int order) const { return {_mode == CanvasMode::Overlay, _sortingLayer == "UI", order}; }

  // The enabled canvases that have their own place in the drawing order, the lowest first.
  static const std::vector<UiCanvas*>& Shown();
  CanvasView View();  // valid until something on it changes

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  static void MarkShown();
  void Fit();
  CanvasMode _mode = CanvasMode::Overlay;
  int _order = 0;
  Name _sortingLayer;
  bool _sortsItself = false, _catchesHits = true;
  float _scale = 1, _distance = 1;
  Ref<Camera> _camera;
  CanvasDrawing _drawing{*this};
};
