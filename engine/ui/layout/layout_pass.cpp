#include "engine/ui/layout/layout_pass.hpp"

#include "engine/core/frame_loop.hpp"
#include "engine/core/log.hpp"
#include "engine/ui/layout/ui_fitter.hpp"
#include "engine/ui/layout/ui_layout_group.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_graphic.hpp"

namespace {
// The layout runs a second time in each frame, after routines that wait for the end of the frame and after the
// destruction of marked objects.
const FrameSystem layOut{Phase::Layout, 0, &UiCanvas::FlushAll},
    layOutAgain{Phase::Destruction, 100, &UiCanvas::FlushAll};

template <class T> T* Enabled(const UiRect& rect) {
  T* found = rect.Find<T>().Get();
  return found && found->Enabled() ? found : nullptr;
}

int DepthOf(const Ref<UiRect>& rect) {
  int depth = 0;
  for (const Transform* at = rect.Get(); at; at = at->Parent()) ++depth;
  return depth;
}

// Does what was noted before the call, not what is noted meanwhile.
template <class T, class F> void DoNoted(std::vector<Ref<T>>& notes, F act) {
  const size_t count = notes.size();
  for (size_t i = 0; i < count; ++i)
    if (Ref<T> what = notes[i]) act(*what);
  notes.erase(notes.begin(), notes.begin() + ptrdiff_t(count));
}

template <class T> void Merge(T& into, int& priority, float value, int from) {
  if (value < 0 || from < priority) return;
  into = from > priority ? value : std::max(into, value);
  priority = from;
}
}  // namespace

bool LayoutPass::HasGroup(const UiRect& rect) { return Enabled<UiLayoutGroup>(rect); }
bool LayoutPass::HasFitter(const UiRect& rect) { return Enabled<UiFitter>(rect); }

void LayoutPass::NoteSize(UiRect& rect) {
  if (rect.Running() && !std::exchange(rect._sizeNoted, true)) _sizes.push_back(&rect);
}

void LayoutPass::NoteOwnLength(UiRect& rect, Axis axis) {
  if (_isPlacing) return;
  On(axis, rect._ownSize) = -1;
  if (!rect.Running()) return;
  if (UiRect* above = rect.Above(); above && HasGroup(*above)) rect.MarkLayout();
}

void LayoutPass::NoteRoot(UiRect& rect) {
  if (rect.Running() && !std::exchange(rect._rootNoted, true)) _roots.push_back(&rect);
}

void LayoutPass::NoteMesh(UiGraphic& graphic) { _meshes.push_back(&graphic); }

void LayoutPass::Run() {
  if (std::exchange(_isRunning, true)) return;  // called from within: the outer call continues until nothing is left
  for (int round = 0; !_sizes.empty() || !_roots.empty() || !_meshes.empty(); ++round) {
    if (round == MostRounds) {
      ReportLoop();
      break;
    }
    DoNoted(_sizes, [](UiRect& rect) { TellSize(rect); });
    if (_roots.size() > 1) std::ranges::sort(_roots, {}, DepthOf);
    DoNoted(_roots, [](UiRect& rect) {
      rect._rootNoted = false;
      if (rect.Running()) LayOut(rect);
    });
    if (_sizes.empty() && _roots.empty())
      DoNoted(_meshes, [](UiGraphic& graphic) {
        if (graphic.Running()) {
          graphic.RebuildMesh();
          ++Meshes;
        }
      });
  }
  _isRunning = false;
}

// Logs that the layout doesn't settle. The remaining work waits for the next run.
void LayoutPass::ReportLoop() {
  static Ref<const Entity> reported;
  const Entity* who = !_sizes.empty() ? _sizes.front().Get() : !_roots.empty() ? _roots.front().Get() : nullptr;
  if (who && reported == who) return;
  reported = who;
  Log::Error(who, "the layout doesn't come to rest: something changes sizes whenever it hears of a new one");
}

void LayoutPass::Run(UiRect& what) {
  what.MarkLayout();
  LayOut(what);
}

void LayoutPass::TellSize(UiRect& rect) {
  rect._sizeNoted = false;
  const Vec2 size = rect.Size();
  if (!rect.Running() || size == rect._toldSize) return;
  rect._toldSize = size;
  auto& components = rect.Object().Components();
  for (size_t i = 0; i < components.size(); ++i) {
    Component& component = *components[i];
    if (!component.Running()) continue;
    if (auto* graphic = As<UiGraphic>(&component)) graphic->MarkMesh();
    if (auto* resized = As<IResized>(&component)) Guarded(&component, [&] { resized->OnResized(); });
  }
  if (HasGroup(rect)) NoteRoot(rect);
}

LayoutSize LayoutPass::Measure(UiRect& rect, Axis axis) {
  LayoutSize sum;
  // The priorities of the components whose values `sum` has so far.
  int min = INT_MIN, preferred = INT_MIN, max = INT_MIN, flexible = INT_MIN;
  for (Component* component : rect.Object().Components()) {
    auto* wish = component->Enabled() ? As<ILayoutWish>(component) : nullptr;
    if (!wish) continue;
    if (auto* group = axis == Axis::X ? As<UiLayoutGroup>(component) : nullptr) group->GatherItems();
    LayoutSize size;
    Guarded(component, [&] { size = axis == Axis::X ? wish->MeasureX() : wish->MeasureY(); });
    const int priority = wish->LayoutPriority();
    Merge(sum.Min, min, size.Min, priority);
    Merge(sum.Preferred, preferred, size.Preferred, priority);
    Merge(sum.Max, max, size.Max, priority);
    Merge(sum.Flexible, flexible, size.Flexible, priority);
  }
  return sum;
}

void LayoutPass::LayOut(UiRect& root) {
  const bool outer = std::exchange(_isPlacing, true);
  LayOut(root, Axis::X);
  LayOut(root, Axis::Y);
  _isPlacing = outer;
}

void LayoutPass::LayOut(UiRect& rect, Axis axis) {
  if (std::exchange(rect._isLaidOut[int(axis)], true)) return;
  // Heights depend on widths. A layout further up that changes only heights can get here before the widths are done.
  if (axis == Axis::Y) LayOut(rect, Axis::X);
  auto* group = Enabled<UiLayoutGroup>(rect);
  auto* fitter = Enabled<UiFitter>(rect);
  if (group || fitter) rect.Wishes(axis);  // makes groups measure before they place
  if (fitter) fitter->Apply(axis);
  if (group) {
    ++Layouts;
    Guarded(group, [&] {
      if (axis == Axis::X)
        group->PlaceX();
      else
        group->PlaceY();
    });
  }
  for (Transform* child : rect.Children())
    if (auto* below = As<UiRect>(child); below && below->Object().ActiveSelf()) LayOut(*below, axis);
}
