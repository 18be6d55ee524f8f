// Brings sizes, places and meshes up to date, once a frame and only what has changed.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/ui/ui_rect.hpp"

class UiGraphic;

// In each round, those who want to hear of new sizes do; then every group that is due measures and places what it
// holds, widths first; then graphics build their meshes. What these change is due in the next round.
class LayoutPass {
 public:
  static void Run();
  static void Run(UiRect& what);  // the layout of this one and of what lies below it

  // Who notes something lets it be done in the next run. Notes cost little and may come in any number.
  static void NoteSize(UiRect& rect);                  // it may have another size than before
  static void NoteOwnLength(UiRect& rect, Axis axis);  // its own size was set
  static void NoteRoot(UiRect& rect);                  // to be laid out, with all that is due below it
  static void NoteMesh(UiGraphic& graphic);

  static LayoutSize Measure(UiRect& rect, Axis axis);
  static bool HasGroup(const UiRect& rect);  // that places its children
  static bool HasFitter(const UiRect& rect);

  static constexpr int MostRounds = 8;

  // Done since the start: groups that were placed along an axis, and meshes.
  static inline uint64_t Layouts = 0, Meshes = 0;

 private:
  static void TellSize(UiRect& rect);
  static void LayOut(UiRect& root);
  static void LayOut(UiRect& rect, Axis axis);
  static void ReportLoop();

  static inline std::vector<Ref<UiRect>> _sizes, _roots;
  static inline std::vector<Ref<UiGraphic>> _meshes;
  static inline bool _isRunning = false, _isPlacing = false;
};
