// The surface that a part of the interface is drawn on, and by which it is sorted.
#pragma once
#include <tuple>
#include <vector>

#include "engine/core/name.hpp"
#include "engine/ui/canvas_drawing.hpp"
#include "engine/ui/ui_rect.hpp"

enum class CanvasMode : uint8_t {
  Overlay,  // over everything; the world's units are pixels there, with the origin in the lower left corner
  Camera,   // fills the view of a camera, at some distance
  World,    // where its object stands
};

// Switched off, it is neither drawn nor hit, but what lies on it goes on working.
class UiCanvas : public Component {
 public:
  CanvasMode Mode() const { return _mode; }
  void SetMode(CanvasMode mode);
  Camera* ViewCamera() const;                           // that shows it; none for an overlay
  void ShowIn(Ref<Camera> camera, float distance = 1);  // in front of it, or in the world for its pointers

  // Later ones lie above earlier ones, and those on the layer "UI" above all others. A canvas inside another has its
  // place in the tree unless it sorts on its own.
  int Order() const { return _order; }
  void SetOrder(int order);
  Name SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(Name layer);
  bool SortsItself() const { return _sortsItself; }
  void SetSortsItself(bool sorts);

  bool CatchesHits() const { return _catchesHits; }  // else pointers pass through it
  void SetCatchesHits(bool catches) { _catchesHits = catches; }

  float ScaleFactor() const { return _scale; }  // pixels a unit; a scaler beside it sets it
  void SetScaleFactor(float scale);

  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  UiCanvas& Root() const;                           // the outermost above
  static UiCanvas* Of(const Transform& what);       // the nearest above, itself included
  static UiCanvas* DrawnOn(const Transform& what);  // the nearest that has its own place in the order
  CanvasDrawing& Drawing() { return _drawing; }

  static void FlushAll();                // all layout and meshes now, not only before the next drawing
  static void RebuildNow(UiRect& what);  // the layout of this one and of what lies below it

  using Height = std::tuple<bool, bool, int>;  // overlays lie over others, the layer "UI" over the rest, then by order
  Height HeightAt(int order) const { return {_mode == CanvasMode::Overlay, _sortingLayer == "UI", order}; }

  // Those that are drawn, the lowest first.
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
