#include "engine/ui/canvas_drawing.hpp"

#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_mask.hpp"

void CanvasDrawing::MarkOrder(const Transform& what) {
  if (UiCanvas* canvas = UiCanvas::DrawnOn(what)) canvas->Drawing()._orderKnown = canvas->Drawing()._isBuilt = false;
}

void CanvasDrawing::MarkLook(const Transform& what) {
  if (UiCanvas* canvas = UiCanvas::DrawnOn(what)) canvas->Drawing()._isBuilt = false;
}

const std::vector<CanvasDrawing::Item>& CanvasDrawing::Items() {
  if (!std::exchange(_orderKnown, true) || HasDead()) {
    _items.clear();
    _clips.clear();
    _isBuilt = false;
    Gather(_canvas.Tf(), 1, -1);
  }
  return _items;
}

bool CanvasDrawing::HasDead() const {  // that left unnoticed, with a parent that is no rectangle
  return std::ranges::any_of(_items, [](auto& item) { return !item.Graphic; }) ||
         std::ranges::any_of(_clips, [](auto& clip) { return !clip.Mask; });
}

void CanvasDrawing::Gather(const Transform& at, float alpha, int clip) {
  SceneObject& object = at.Object();
  if (!object.ActiveInTree()) return;
  if (&object != &_canvas.Object())
    if (auto inner = object.Find<UiCanvas>(); inner && (!inner->Enabled() || inner->SortsItself())) return;
  if (auto group = object.Find<UiGroup>(); group && group->Enabled())
    alpha = group->IgnoresParents() ? group->Alpha() : alpha * group->Alpha();
  for (Component* component : object.Components())
    if (auto* graphic = component->Running() ? As<UiGraphic>(component) : nullptr)
      _items.push_back({graphic, alpha, clip});
  if (auto mask = object.Find<UiMask>(); mask && mask->Running()) {
    _clips.push_back({mask, clip});
    clip = int(_clips.size()) - 1;
  }
  for (Transform* child : at.Children()) Gather(*child, alpha, clip);
}

bool CanvasDrawing::HasMoved() {
  size_t i = 0;
  bool moved = _places.size() != _items.size() + _clips.size() + 1;
  auto check = [&](const Transform& place) {
    if (moved || _places[i++] == place.Changes()) return;
    moved = true;
  };
  check(_canvas.Tf());
  for (auto& item : _items) check(item.Graphic->Tf());
  for (auto& clip : _clips) check(clip.Mask->Tf());
  return moved;
}

void CanvasDrawing::PlaceClips(const Mat4& toCanvas) {
  for (auto& clip : _clips) {
    clip.Mask->Place(toCanvas, clip.Place, clip.Softness);
    if (clip.Above < 0) continue;
    const Clip& above = _clips[size_t(clip.Above)];  // the tighter edge counts, with its own softness
    auto tighten = [](float& edge, float& softness, float other, float otherSoftness, bool lower) {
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

void CanvasDrawing::AddPlaced(std::span<const UiVertex> vertices, const Mat4& place, float alpha) {
  const size_t first = _mesh.Vertices.size();
  _mesh.Vertices.insert(_mesh.Vertices.end(), vertices.begin(), vertices.end());
  const Vec4 x = place.Columns[0], y = place.Columns[1], z = place.Columns[2], origin = place.Columns[3];
  const auto opacity = uint32_t(Clamp01(alpha) * 256 + 0.5f);
  for (UiVertex& vertex : std::span(_mesh.Vertices).subspan(first)) {
    const Vec3 p = vertex.Position;
    vertex.Position = {x.X * p.X + y.X * p.Y + z.X * p.Z + origin.X, x.Y * p.X + y.Y * p.Y + z.Y * p.Z + origin.Y,
                       x.Z * p.X + y.Z * p.Y + z.Z * p.Z + origin.Z};
    vertex.Tint.A = uint8_t(vertex.Tint.A * opacity >> 8);
  }
}

// At once: a large window's mesh has a megabyte or two, and growing into them step by step touches twice as much.
void CanvasDrawing::ReserveMesh() {
  size_t vertices = 0, indices = 0;
  for (auto& item : _items) {
    vertices += item.Graphic->Mesh().Vertices.size();
    indices += item.Graphic->Mesh().Indices.size();
  }
  if (vertices > _mesh.Vertices.capacity()) _mesh.Vertices.reserve(2 * vertices);
  if (indices > _mesh.Indices.capacity()) _mesh.Indices.reserve(2 * indices);
}

namespace {
// Where something lies, in a grid over the canvas. What shares no cell may be drawn in any order.
class Cells {
 public:
  Cells() = default;
  Cells(std::span<const UiVertex> vertices, const Rect& canvas) {
    Vec2 low{Infinity, Infinity}, high{-Infinity, -Infinity};
    for (const UiVertex& vertex : vertices) {
      const Vec3 at = vertex.Position;
      low = {std::min(low.X, at.X), std::min(low.Y, at.Y)};
      high = {std::max(high.X, at.X), std::max(high.Y, at.Y)};
    }
    constexpr float Edge = 1;  // in units: smooth edges reach a little farther
    const int left = CellAt(low.X - Edge - canvas.Min.X, canvas.Width()),
              right = CellAt(high.X + Edge - canvas.Min.X, canvas.Width()),
              upper = CellAt(high.Y + Edge - canvas.Min.Y, canvas.Height());
    const auto columns = uint32_t((uint64_t(2) << right) - (uint64_t(1) << left));
    for (int row = CellAt(low.Y - Edge - canvas.Min.Y, canvas.Height()); row <= upper; ++row) _rows[row] = columns;
  }
  static Cells All() {
    Cells all;
    std::ranges::fill(all._rows, ~0u);
    return all;
  }
  bool Meet(const Cells& other) const {
    uint32_t shared = 0;
    for (int row = 0; row < Count; ++row) shared |= _rows[row] & other._rows[row];
    return shared;
  }
  void Add(const Cells& other) {
    for (int row = 0; row < Count; ++row) _rows[row] |= other._rows[row];
  }

 private:
  static constexpr int Count = 32;
  static int CellAt(float at, float length) {
    return at > 0 ? int(std::min(at / std::max(length, 1e-3f), 0.999f) * Count) : 0;
  }
  uint32_t _rows[Count]{};  // a bit for each column
};

// Triangles that look alike join the same batch, past others that they don't touch.
struct JoiningBatch {
  Cells Taken;
  int Clip;
  uint32_t NextIndex = 0;
};
struct JoiningRun {
  size_t Batch;
  uint32_t First, Count;  // of the indices, as they came
};
}  // namespace

void CanvasDrawing::Build() {
  static std::vector<JoiningBatch> joining;
  static std::vector<JoiningRun> joined;
  static std::vector<uint32_t> indices;
  joining.clear();
  joined.clear();
  indices.clear();
  const Mat4 toCanvas = Inverse(_canvas.Tf().ToWorldMatrix());
  const Rect area = _canvas.Area().LocalRect();
  _mesh.Clear();
  _batches.clear();
  _pictures.clear();
  _places.clear();
  ReserveMesh();
  PlaceClips(toCanvas);
  auto batchFor = [&](const Ptr<Texture>& picture, const Ptr<Material>& look, int clip, const Cells& taken) {
    constexpr size_t Farthest = 32;
    for (size_t i = _batches.size(); i > 0 && _batches.size() - i < Farthest; --i) {
      const UiBatch& other = _batches[i - 1];
      if (other.Picture == picture.Get() && other.Look == look.Get() && joining[i - 1].Clip == clip) return i - 1;
      if (joining[i - 1].Taken.Meet(taken)) break;
    }
    UiBatch made{.Picture = picture.Get(), .Look = look.Get()};
    if (clip >= 0) {
      made.Clip = _clips[size_t(clip)].Place;
      made.Softness = _clips[size_t(clip)].Softness;
    }
    _pictures.push_back(picture);
    _batches.push_back(made);
    joining.push_back({.Clip = clip});
    return _batches.size() - 1;
  };

  _places.push_back(_canvas.Tf().Changes());
  for (auto& item : _items) {
    const UiGraphic& graphic = *item.Graphic;
    Mat4 place = graphic.Tf().ToWorldMatrix();
    if (graphic.FitsPixels() && _canvas.Root().Mode() == CanvasMode::Overlay) {
      Vec4& pivot = place.Columns[3];
      pivot.X = std::round(pivot.X);
      pivot.Y = std::round(pivot.Y);
    }
    place = toCanvas * place;
    _places.push_back(graphic.Tf().Changes());
    const UiDrawing& mesh = graphic.Mesh();
    if (mesh.Indices.empty() || item.Alpha <= 0) continue;
    const auto first = uint32_t(_mesh.Vertices.size());
    AddPlaced(mesh.Vertices, place, item.Alpha);
    // What a material of its own makes of its neighbours isn't known.
    const Cells taken = graphic.Surface() ? Cells::All() : Cells(std::span(_mesh.Vertices).subspan(first), area);
    auto addRun = [&](const Ptr<Texture>& picture, size_t from, size_t to) {
      if (from == to) return;
      const size_t batch = batchFor(picture, graphic.Surface(), item.Clip, taken);
      joining[batch].Taken.Add(taken);
      joined.push_back({batch, uint32_t(indices.size()), uint32_t(to - from)});
      _batches[batch].IndexCount += uint32_t(to - from);
      for (size_t i = from; i < to; ++i) indices.push_back(first + mesh.Indices[i]);
    };
    const auto& runs = mesh.Runs();
    addRun(nullptr, 0, runs.empty() ? mesh.Indices.size() : runs[0].FirstIndex);
    for (size_t i = 0; i < runs.size(); ++i)
      addRun(runs[i].Picture, runs[i].FirstIndex, i + 1 < runs.size() ? runs[i + 1].FirstIndex : mesh.Indices.size());
  }
  for (auto& one : _clips) _places.push_back(one.Mask->Tf().Changes());

  uint32_t next = 0;
  for (size_t i = 0; i < _batches.size(); ++i) {
    _batches[i].FirstIndex = joining[i].NextIndex = next;
    next += _batches[i].IndexCount;
  }
  _mesh.Indices.resize(indices.size());
  for (const JoiningRun& run : joined) {
    uint32_t& to = joining[run.Batch].NextIndex;
    std::copy_n(&indices[run.First], run.Count, &_mesh.Indices[to]);
    to += run.Count;
  }
}

CanvasView CanvasDrawing::View() {
  Items();
  if (!_isBuilt || HasMoved()) Build();
  _isBuilt = true;
  return {.Vertices = _mesh.Vertices, .Indices = _mesh.Indices, .Batches = _batches};
}
