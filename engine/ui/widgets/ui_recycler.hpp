// A long list of which only the visible cells exist.
#pragma once
#include "engine/core/task.hpp"
#include "engine/ui/ui_rect.hpp"

class UiScroll;

struct IListSource {
  virtual int Count() = 0;
  virtual void Bind(SceneObject& cell, int index) = 0;  // the cell may have shown another item before

 protected:
  ~IListSource() = default;
};

// Stands beside a scroll view. Its cells are copies of the prototype and keep its size.
class UiRecycler : public Component {
 public:
  Ref<UiRect> Prototype;
  int Columns = 1;  // 0: as many as fit beside each other
  Vec2 Spacing;
  Vec4 Padding;  // left, lower, right, upper

  Task<> Initialise(Ref<IListSource> source);  // ends when the visible cells are bound
  Task<> Reload();                             // binds all anew; the position stays where it can
  void ScrollTo(int index);
  SceneObject* CellOf(int index) const;  // none while it isn't visible
  void Dispose();                        // its cells go
  bool IsDisposed() const { return _isDisposed; }

  void OnLateFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  struct Cell {
    Ref<UiRect> Place;
    int Index = -1;
  };
  void Arrange(bool anew);
  Ref<IListSource> _source;
  Ref<UiScroll> _scroll;
  std::vector<Cell> _cells;
  int _count = 0;
  bool _isDisposed = false;
};
