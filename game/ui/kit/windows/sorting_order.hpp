// Moves the sorting orders of everything that a window draws up or down together.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"

class Renderer;
class SceneObject;
class UiCanvas;

// The constructor searches the tree for its canvas, for inner canvases with an order of their own, and for renderers.
// From then on, the differences between their orders are kept. The canvases are moved to the sorting layer "UI".
class SortingOrder {
 public:
  explicit SortingOrder(SceneObject& root);

  int LowerSortingOrder() const { return _lastMinSortingOrder; }
  int UpperSortingOrder() const { return _lastMaxSortingOrder; }
  void UpdateSortingOrder(int minSortingOrder);  // moves all orders so that this is the lowest
  void RecalculateCurrentOrders();

  // Renumbers the distinct orders with this spacing. Restore and UpdateSortingOrder bring the old differences back.
  void Compress(int minSortingOrder, int sortingOrderSpacing);
  void Restore();

 private:
  struct Target {
    Ref<UiCanvas> Canvas;  // either Canvas or Drawn is set
    Ref<Renderer> Drawn;
    int Order;  // unchanged by Compress

    bool Exists() const { return Canvas || Drawn; }
    int Read() const;
    void Write(int order) const;
  };
  std::vector<Target> _targets;
  int _lastMinSortingOrder = 0, _lastMaxSortingOrder = 0;
};
