// A page of the settings: a list of rows, and beside it a panel that explains the selected one.
#pragma once
#include <span>
#include <vector>

#include "engine/ui/widgets/ui_selectable.hpp"

class UISettingsRow;
class Window_Settings;

// The selection follows the focus. Up and Down lead from row to row, and Right into the panel, except from a slider.
// Overrides of OnEnabled and Describe must call those of this class.
class UISettingsRowsPage : public Component, public IResized {
 public:
  Window_Settings& Window() const { return *_window; }

  void Select(UISettingsRow& row);
  void Refresh();  // after a row was shown or hidden; done once, in the next frame
  void Layout();
  static UiSelectable& FirstInReadingOrder(std::span<const Ref<UiSelectable>> controls);  // `controls` can't be empty

  void OnEnabled() override {
    Layout();
    Refresh();
  }
  void OnFrame() override;
  void OnResized() override { Layout(); }
  void Describe(Fields& f) override;

 protected:
  virtual void OnRowSelected(UISettingsRow&) {}

 private:
  Task<> RefreshNextFrame();
  void RefreshNow();
  void BuildNavigation();

  Ref<Window_Settings> _window;
  int _tab = 0;
  Ref<UiRect> _list, _panel;
  std::vector<Ref<UISettingsRow>> _rows;
  float _panelWidth = 760, _narrowPanelWidth = 660, _panelGap = 50;
  float _wideCanvasWidth = 2100;  // a canvas at least this wide gets the wide panel, unless its rows are tall
  float _tallRowsAspect = 1.5f;   // rows are tall on screens that are narrower than this, such as tablets
  float _rowHeight = 92, _tallRowHeight = 104;

  Ref<UISettingsRow> _selected;
  Ref<SceneObject> _focused, _focusedInPanel;
  bool _refreshQueued = false;
  std::vector<Ref<UiSelectable>> _panelSelectables;
  std::vector<Ref<UISettingsRow>> _shownRows;
};
