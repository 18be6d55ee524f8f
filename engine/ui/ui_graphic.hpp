// The base class of everything that is drawn on a canvas: images, texts, shapes, and the game's own graphics.
#pragma once
#include "engine/ui/ui_drawing.hpp"
#include "engine/ui/ui_rect.hpp"

class UiCanvas;

class UiGraphic : public Component {
 public:
  Color Tint() const { return _tint; }
  void SetTint(Color tint);
  bool CatchesHits() const { return _catchesHits; }  // even with an invisible tint
  void SetCatchesHits(bool catches) { _catchesHits = catches; }
  Rect HitArea() const { return {Area().LocalRect().Min - _reach, Area().LocalRect().Max + _reach}; }
  const Ptr<Material>& Surface() const { return _surface; }  // null: picture times tint

  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  UiCanvas* Canvas() const;     // null if there is none above
  float PixelsPerUnit() const;  // the scale of its canvas, for fine edges and glyphs

  void MarkMesh();  // call it when the mesh has to change; it is rebuilt before the next drawing
  const UiDrawing& Mesh() const { return _mesh; }
  uint32_t MeshVersion() const { return _meshVersion; }  // grows whenever it has been built
  void RebuildMesh();                                    // now

  // Adds its triangles to an empty mesh, already tinted.
  virtual void BuildMesh(UiDrawing&) {}
  // Whether the mesh is made for whole pixels, as that of a text. If so, overlays draw its pivot at a whole pixel.
  virtual bool FitsPixels() const { return false; }
  // Whether a point of HitArea() counts as a hit. It can lie outside the rectangle.
  virtual bool IsHit(Vec2) const { return true; }

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  Color _tint;
  Vec2 _reach;  // how far beyond its edges it is still hit: fingers need more than eyes
  bool _catchesHits = true, _meshNoted = false;
  Ptr<Material> _surface;
  UiDrawing _mesh;
  uint32_t _meshVersion = 0;
};

// A component on a graphic's object that changes the finished mesh. When its effect changes, it has to call the
// graphic's MarkMesh.
struct IMeshBender {
  virtual void BendMesh(UiDrawing& mesh) = 0;

 protected:
  ~IMeshBender() = default;
};
