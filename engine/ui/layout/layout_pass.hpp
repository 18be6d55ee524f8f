// Updates the sizes, positions and meshes of the interface before a frame is drawn, but only those that have changed.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/ui/ui_rect.hpp"

class UiGraphic;

// A run works in rounds. First IResized components are notified of new sizes; then marked groups measure and place
// their children, widths first. Changes that these make are handled in the next round. Once there are none, graphics
// build their meshes.
class LayoutPass {
 public:
  static void Run();
  static void Run(UiRect& what);  // see UiCanvas::RebuildNow

  // These note what the next run has to do.
  static void NoteSize(UiRect& rect);                  // it may have another size than before
  static void NoteOwnLength(UiRect& rect, Axis axis);  // its own size was set
  static void NoteRoot(UiRect& rect);                  // its layout has to be updated, with marked rectangles below it
  static void NoteMesh(UiGraphic& graphic);

  static LayoutSize Measure(UiRect& rect, Axis axis);
  static bool HasGroup(const UiRect& rect);  // whether a layout group places its children
  static bool HasFitter(const UiRect& rect);

  static constexpr int MostRounds = 8;

  // Counters since the start of the program: layouts of a group along one axis, and meshes built by Run().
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
