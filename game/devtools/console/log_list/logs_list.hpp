// The log on the screen. Only the records that can be seen have a row, however many there are.
#pragma once
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

class CustomScrollBar;
class LogsContainer;
class SearchInputField;
class UIMessageTypeToggle;
class UILogPresenter;
class UITheme;
class UiButton;
struct LogRecord;

// Rows have different heights, so the list doesn't know the position of a record, only the order of the records. It
// follows the newest record until it is scrolled, and again after ScrollToBot or a drag beyond that record.
class UILogsList : public Component, public IDragBegin, public IDrag, public IDragEnd, public IScroll {
 public:
  static constexpr int FrameOrder = 100;  // updated after the rest of the console

  void Expand(bool expand);
  void FilterItems(std::string search, bool excludeInfo, bool excludeWarning, bool excludeError, bool inverseFlags);
  void AutoScroll(bool disable);
  void ScrollNormalize(float position);  // 0: the oldest record, 1: the newest
  void ScrollToBot();
  const std::vector<UILogPresenter*>& Rows() const { return _rows; }  // the visible rows, from the top

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  float Height() const { return static_cast<UiRect&>(Tf()).Length(Axis::Y); }
  float SpaceAbove() const;  // between the top of the list and its first row; negative if the row is cut off
  float SpaceBelow() const;
  LogRecord* Next(const UILogPresenter& row, int step) const;

  UILogPresenter& SpawnPresenter(LogRecord& log, bool isFirst);
  void Release(size_t row);
  void ReleaseAll();
  void CloseGaps();
  void ReleaseHidden();
  void Fill();
  void SpawnIfNoItems();
  void SkipFlood();
  void CalculateClampVelocity();
  void MoveRows(float up);
  void Pull(float up);
  void ShowScrollBar();

  void UpdateFilter();
  void UpdateFilterCounts();
  void UpdateTheme(const UITheme* theme);

  Ref<UILogPresenter> _template;
  Ref<UiRect> _content;
  Ref<CustomScrollBar> _scrollbar;
  Ref<SearchInputField> _searchInput;
  Ref<UIMessageTypeToggle> _logs, _warnings, _errors;
  Ref<UiButton> _scrollToEnd;
  float _elasticity = 0.1f, _elasticityVelocity = 10, _decelerationRate = 0.135f, _wheelStep = 120;
  bool _inertia = true;

  std::vector<UILogPresenter*> _rows, _logsPool;  // the visible rows, and hidden ones to be reused
  float _velocity = 0;                            // upwards, in units per second
  float _lastPull = 0;
  uint64_t _lastPullFrame = 0;
  bool _drag = false, _scrollToEndEnabled = true;
  bool _isOnItsWay = false;  // scrolls to newer records, to stay at the end
};
