// Moves all that a window draws up or down together.
#pragma once
#include <vector>

#include "engine/core/ref.hpp"

class Renderer;
class SceneObject;
class UiCanvas;

// The tree is searched once, for its canvas, those that sort themselves, and renderers. They keep the distances that
// they had then. The canvases go to the layer "UI".
class SortingOrder {
 public:
  explicit SortingOrder(SceneObject& root);

  int LowerSortingOrder() const { return _lastMinSortingOrder; }
  int UpperSortingOrder() const { return _lastMaxSortingOrder; }
  void UpdateSortingOrder(int minSortingOrder);  // makes this the lowest
  void RecalculateCurrentOrders();

  // Numbers the distinct orders anew, so far apart. Restore and the next move bring the old distances back.
  void Compress(int minSortingOrder, int sortingOrderSpacing);
  void Restore();

 private:
  struct Target {
    Ref<UiCanvas> Canvas;  // the one or the other
    Ref<Renderer> Drawn;
    int Order;  // as it was last moved

    bool Exists() const { return Canvas || Drawn; }
    int Read() const;
    void Write(int order) const;
  };
  std::vector<Target> _targets;
  int _lastMinSortingOrder = 0, _lastMaxSortingOrder = 0;
};
