/*
 * Joins the graphics below a canvas into one mesh with batches, and redoes only as much as a
 * change calls for. View first brings the lists up to date through Items, then either builds the
 * whole mesh again or just places the vertices of graphics that changed. _orderKnown stands for
 * the lists and _isBuilt for the mesh; gathering new lists also clears _isBuilt. _seen and _pieces
 * run parallel to _items, so they hold only until the items are gathered again.
 */
#include "engine/ui/canvas_drawing.hpp"

#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_mask.hpp"

void CanvasDrawing::MarkOrder(const Transform& what) {
  if (UiCanvas* canvas = UiCanvas::DrawnOn(what)) canvas->Drawing()._orderKnown = false;
  MarkTriangles(what);
}

void CanvasDrawing::MarkTriangles(const Transform& what) {
  UiCanvas* canvas = UiCanvas::DrawnOn(what);
  if (!canvas) return;
  // Goes together with the clearing below: the batches refer to these textures without keeping
  // them, so they must be rebuilt before View returns them again.
  canvas->Drawing()._isBuilt = false;
  // A canvas that is never drawn again would keep these textures, and some take megabytes.
  canvas->Drawing()._pictures.clear();
}

const std::vector<CanvasDrawing::Item>& CanvasDrawing::Items() {
  // Dead entries must go before anything else runs, because building and placing follow the
  // references in both lists without a check.
  if (!std::exchange(_orderKnown, true) || HasDead()) {
    _items.clear();
    _clips.clear();
    _isBuilt = false;
    Gather(_canvas.Tf(), 1, -1);
  }
  return _items;
}

// Whether a graphic or mask in the lists was destroyed. That can happen because the lists aren't updated when an object
// whose parent isn't a UiRect leaves the canvas.
bool CanvasDrawing::HasDead() const {
  return std::ranges::any_of(_items, [](auto& item) { return !item.Graphic; }) ||
         std::ranges::any_of(_clips, [](auto& clip) { return !clip.Mask; });
}

// Walks depth first and adds an object's graphics before those of its children, so children lie on
// top and later siblings cover earlier ones.
void CanvasDrawing::Gather(const Transform& at, float alpha, int clip) {
  SceneObject& object = at.Object();
  if (!object.ActiveInTree()) return;
  // An inner canvas that is disabled or sorts itself takes its whole branch out of this list. Any
  // other inner canvas is drawn as part of this one.
  if (&object != &_canvas.Object())
    if (auto inner = object.Find<UiCanvas>(); inner && (!inner->Enabled() || inner->SortsItself())) return;
  // Nested groups multiply: 0.5 inside 0.5 gives 0.25. A group that ignores its parents starts
  // afresh with its own alpha.
  if (auto group = object.Find<UiGroup>(); group && group->Enabled())
    alpha = group->IgnoresParents() ? group->Alpha() : alpha * group->Alpha();
  for (Component* component : object.Components())
    if (auto* graphic = component->Running() ? As<UiGraphic>(component) : nullptr)
      _items.push_back({graphic, alpha, clip});
  // Comes after the object's own graphics, so a mask clips its children but not the graphics
  // beside it on the same object.
  if (auto mask = object.Find<UiMask>(); mask && mask->Running()) {
    _clips.push_back({mask, clip});
    clip = int(_clips.size()) - 1;
  }
  for (Transform* child : at.Children()) Gather(*child, alpha, clip);
}

// Nothing notifies the drawing when its canvas or a mask moves, so each frame compares.
bool CanvasDrawing::HasFrameMoved() const {
  return _canvasChanges != _canvas.Tf().Changes() ||
         std::ranges::any_of(_clips, [](auto& clip) { return clip.MaskChanges != clip.Mask->Tf().Changes(); });
}

void CanvasDrawing::PlaceClips() {
  for (auto& clip : _clips) {
    clip.Mask->Place(_toCanvas, clip.Place, clip.Softness);
    clip.MaskChanges = clip.Mask->Tf().Changes();
    if (clip.Above < 0) continue;
    // Gather adds an outer mask before the masks inside it, so this one is already tightened by
    // all those above it, and one step up is enough.
    const Clip& above = _clips[size_t(clip.Above)];  // the tighter edge counts, with its own softness
    auto tighten = [](float& edge, float& softness, float other, float otherSoftness, bool lower) {
      // For a lower edge the larger value wins, for an upper edge the smaller. With Min.X at 10
      // here and 25 above, the result is 25.
      if (lower ? other > edge : other < edge) {
        edge = other;
        softness = otherSoftness;
      }
    };
    tighten(clip.Place.Min.X, clip.Softness.X, above.Place.Min.X, above.Softness.X, true);
    tighten(clip.Place.Min.Y, clip.Softness.Y, above.Place.Min.Y, above.Softness.Y, true);
    tighten(clip.Place.Max.X, clip.Softness.Z, above.Place.Max.X, above.Softness.Z, false);
    tighten(clip.Place.Max.Y, clip.Softness.W, above.Place.Max.Y, above.Softness.W, false);
  }
}

Mat4 CanvasDrawing::PlaceOf(const UiGraphic& graphic) const {
  Mat4 place = graphic.Tf().ToWorldMatrix();
  // Rounds the position in world space, before the change to canvas space, so an origin at 10.4
  // moves to 10. Rotation and scale stay as they are.
  if (graphic.FitsPixels() && _canvas.Root().Mode() == CanvasMode::Overlay) {
    Vec4& pivot = place.Columns[3];
    pivot.X = std::round(pivot.X);
    pivot.Y = std::round(pivot.Y);
  }
  return _toCanvas * place;
}

void CanvasDrawing::PlaceVertices(const Item& item, UiVertex* to) const {
  const Mat4 place = PlaceOf(*item.Graphic);
  const Vec4 x = place.Columns[0], y = place.Columns[1], z = place.Columns[2], origin = place.Columns[3];
  // Runs from 0 to 256 rather than 255, so that the shift by 8 leaves a full alpha unchanged: 255
  // * 256 >> 8 is 255. At an alpha of 0.5 it is 128, which turns 255 into 127.
  const auto opacity = uint32_t(Clamp01(item.Alpha) * 256 + 0.5f);
  for (const UiVertex& vertex : item.Graphic->Mesh().Vertices) {
    const Vec3 p = vertex.Position;
    *to = vertex;
    to->Position = {x.X * p.X + y.X * p.Y + z.X * p.Z + origin.X, x.Y * p.X + y.Y * p.Y + z.Y * p.Z + origin.Y,
                    x.Z * p.X + y.Z * p.Y + z.Z * p.Z + origin.Z};
    to->Tint.A = uint8_t(vertex.Tint.A * opacity >> 8);
    ++to;
  }
}

// Reserves all at once: growing step by step would copy the mesh of a large window several times.
void CanvasDrawing::ReserveMesh() {
  size_t vertices = 0, indices = 0;
  for (auto& item : _items) {
    vertices += item.Graphic->Mesh().Vertices.size();
    indices += item.Graphic->Mesh().Indices.size();
  }
  // Twice the need leaves room to grow, so a slowly growing canvas doesn't allocate at each build.
  if (vertices > _mesh.Vertices.capacity()) _mesh.Vertices.reserve(2 * vertices);
  if (indices > _mesh.Indices.capacity()) _mesh.Indices.reserve(2 * indices);
}

static bool IsDrawn(const CanvasDrawing::Item& item) { return item.Alpha > 0 && !item.Graphic->Mesh().Indices.empty(); }

void CanvasDrawing::Build() {
  Touch();
  _builtAt = Version();
  // Must be set before PlaceClips and PlaceVertices, which both convert with it.
  _toCanvas = Inverse(_canvas.Tf().ToWorldMatrix());
  _canvasChanges = _canvas.Tf().Changes();
  _mesh.Clear();
  _batches.clear();
  _pictures.clear();
  _seen.clear();
  _pieces.clear();
  ReserveMesh();
  PlaceClips();
  int lastClip = -1;
  auto batchFor = [&](const Ptr<Texture>& picture, const Ptr<Material>& look, int clip) -> UiBatch& {
    // Only the last batch can go on, since joining an earlier one would change what covers what.
    // Pictures A, B, A therefore make three batches.
    const bool goesOn = !_batches.empty() && _batches.back().Picture == picture.Get() &&
                        _batches.back().Look == look.Get() && lastClip == clip;
    if (goesOn) return _batches.back();
    UiBatch made{.Picture = picture.Get(), .Look = look.Get(), .FirstIndex = uint32_t(_mesh.Indices.size())};
    if (clip >= 0) {
      made.Clip = _clips[size_t(clip)].Place;
      made.Softness = _clips[size_t(clip)].Softness;
    }
    lastClip = clip;
    _pictures.push_back(picture);
    _batches.push_back(made);
    return _batches.back();
  };

  for (const Item& item : _items) {
    const UiGraphic& graphic = *item.Graphic;
    const auto first = uint32_t(_mesh.Vertices.size());
    _seen.push_back({graphic.Tf().Changes(), graphic.MeshVersion()});
    // Items that aren't drawn get their entries too, otherwise the indices in PlaceChanged would
    // no longer match.
    _pieces.push_back({first, _builtAt});
    if (!IsDrawn(item)) continue;
    const UiDrawing& mesh = graphic.Mesh();
    _mesh.Vertices.resize(first + mesh.Vertices.size());
    PlaceVertices(item, &_mesh.Vertices[first]);
    auto addRun = [&](const Ptr<Texture>& picture, size_t from, size_t to) {
      if (from == to) return;
      batchFor(picture, graphic.Surface(), item.Clip).IndexCount += uint32_t(to - from);
      for (size_t i = from; i < to; ++i) _mesh.Indices.push_back(first + mesh.Indices[i]);
    };
    const auto& runs = mesh.Runs();
    // Indices before the first run have no picture. With 12 indices and one run from 6, the first
    // six are drawn plain and the rest with that run's picture.
    addRun(nullptr, 0, runs.empty() ? mesh.Indices.size() : runs[0].FirstIndex);
    for (size_t i = 0; i < runs.size(); ++i)
      addRun(runs[i].Picture, runs[i].FirstIndex, i + 1 < runs.size() ? runs[i + 1].FirstIndex : mesh.Indices.size());
  }
}

// Overwrites vertices in place and leaves indices and batches alone. A graphic whose number of
// vertices or whose triangles change must therefore go through MarkTriangles, or it would write
// into its neighbour's vertices.
void CanvasDrawing::PlaceChanged() {
  bool isTouched = false;
  for (size_t i = 0; i < _items.size(); ++i) {
    const UiGraphic& graphic = *_items[i].Graphic;
    const Seen now{graphic.Tf().Changes(), graphic.MeshVersion()};
    if (now == _seen[i]) continue;
    _seen[i] = now;
    if (!IsDrawn(_items[i])) continue;
    if (!std::exchange(isTouched, true)) Touch();
    _pieces[i].Version = Version();
    PlaceVertices(_items[i], &_mesh.Vertices[_pieces[i].FirstVertex]);
  }
}

CanvasView CanvasDrawing::View() {
  // Has to come first, as it may clear _isBuilt and removes destroyed masks, which HasFrameMoved
  // would otherwise follow.
  Items();
  if (!std::exchange(_isBuilt, true) || HasFrameMoved())
    Build();
  else
    PlaceChanged();
  return {.Vertices = _mesh.Vertices,
          .Indices = _mesh.Indices,
          .Batches = _batches,
          .MirrorId = MirrorId(),
          .Version = Version(),
          .BuiltAt = _builtAt,
          .Pieces = _pieces};
}
