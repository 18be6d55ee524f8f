// A long list that has cells only for its visible items, and reuses them.
#pragma once
#include <optional>

#include "engine/core/task.hpp"
#include "engine/ui/ui_rect.hpp"

class UiScroll;

struct IListSource {
  virtual int Count() = 0;
  virtual void Bind(SceneObject& cell, int index) = 0;  // the cell may have shown another item before

 protected:
  ~IListSource() = default;
};

// Belongs on the object of a vertical scroll view, and fills its content. The cells are copies of the prototype and
// have its size. The cell that has the focus isn't reused, even if it is scrolled out of sight.
class UiRecycler : public Component {
 public:
  static constexpr int FrameOrder = 1;  // after the scroll view has moved

  Ref<UiRect> Prototype;
  int Columns = 1;  // 0: as many as fit beside each other
  Vec2 Spacing;
  Vec4 Padding;  // left, lower, right, upper

  Task<> Initialise(Ref<IListSource> source);  // ends when the visible cells are bound
  Task<> Reload();                             // binds all cells again, and keeps the scroll position as far as it can
  void ScrollTo(int index);                    // brings the item into the middle
  void Reveal(int index);                      // scrolls the item into view; to the middle if it has no cell yet
  SceneObject* CellOf(int index) const;        // null while the item has no cell
  void Dispose();                              // destroys its cells; it may be initialised again
  bool IsDisposed() const { return _isDisposed; }

  void OnLateFrame() override;
  void OnDestroyed() override { Dispose(); }
  void Describe(Fields& f) override;

 private:
  struct Cell {
    Ref<UiRect> Area;
    int Index;  // -1: free
  };
  int ColumnsNow() const;
  void Arrange();
  void Show(int first, int last);
  void Bind(Cell& cell, int index);
  Cell& FreeCell();

  Ref<IListSource> _source;
  Ref<UiScroll> _scroll;
  std::vector<Cell> _cells;
  int _count = 0, _first = 0, _last = -1;  // the first and last that are shown
  Vec2 _viewSize;
  std::optional<int> _toReveal;
  bool _isDisposed = false, _isStale = false;
};
