// What can be seen on a canvas: images, texts, shapes, and graphics of the game's own.
#pragma once
#include "engine/ui/ui_drawing.hpp"
#include "engine/ui/ui_rect.hpp"

class UiCanvas;

class UiGraphic : public Component {
 public:
  Color Tint() const { return _tint; }
  void SetTint(Color tint);
  bool CatchesHits() const { return _catchesHits; }  // with any tint, also an invisible one
  void SetCatchesHits(bool catches) { _catchesHits = catches; }
  Rect HitArea() const { return {Area().LocalRect().Min - _reach, Area().LocalRect().Max + _reach}; }
  const Ptr<Material>& Surface() const { return _surface; }  // none: picture times tint

  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  UiCanvas* Canvas() const;     // none outside of all
  float PixelsPerUnit() const;  // of its canvas: for fine edges and for the size of glyphs

  void MarkMesh();  // it is built again before it is drawn
  const UiDrawing& Mesh() const { return _mesh; }
  uint32_t MeshVersion() const { return _meshVersion; }  // grows whenever it has been built
  void RebuildMesh();                                    // now

  // Adds its triangles to an empty mesh, already tinted.
  virtual void BuildMesh(UiDrawing&) {}
  // Its mesh fits the pixels of the screen, as that of a text does: on overlays its pivot is moved onto them.
  virtual bool FitsPixels() const { return false; }
  // Whether a point of its rectangle counts as a hit.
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

// A component beside a graphic that bends its finished mesh. It calls the graphic's MarkMesh when it wants another one.
struct IMeshBender {
  virtual void BendMesh(UiDrawing& mesh) = 0;

 protected:
  ~IMeshBender() = default;
};
