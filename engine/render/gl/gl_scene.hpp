// Draws what a camera sees: shadow maps first, then the things, then the extra passes over them.
#pragma once
#include "engine/render/camera_view.hpp"
#include "engine/render/gl/gl_programs.hpp"
#include "engine/render/gl/gl_stills.hpp"
#include "engine/render/render_port.hpp"

class GlScene {
 public:
  GlScene(GlPrograms& programs, GlMirrors& mirrors) : _programs(programs), _mirrors(mirrors) {}
  void Draw(const CameraView& view, GlSurface& onto, const RenderQuality& quality);

  static void SetPass(const ShaderPass& pass);

 private:
  struct Instance {  // as content/shaders/surface.glsl reads it
    Vec4 Rows[3], Tint, Extra;
  };
  struct Run {  // things that are drawn in one call
    const DrawItem* First;
    uint32_t FirstInstance = 0, Count = 0;
    uint32_t FirstIndex = 0, IndexCount = 0;  // if IndexCount > 0: in the index list of GlStills or in _streamed
  };

  void FillFrame(const CameraView& view, const RenderQuality& quality);
  void FillStreams(const CameraView& view);
  void FillBones(std::span<const Mat4> bones);
  void LineUp(const CameraView& view, std::span<const uint32_t> order, bool forDepth, std::vector<Run>& runs);
  static Instance InstanceOf(const DrawItem& item, const Mat4& place);

  void DrawShadows(const RenderQuality& quality);
  void DrawRun(const Run& run, const GlProgram& program, bool roughly = false);
  void DrawThings(const CameraView& view);
  void DrawInstanced(const CameraView& view);
  void DrawSky(const CameraView& view);
  void DrawPass(const CameraView& view, const OverridePass& pass, std::span<const uint32_t> order);
  void Fill(GlBuffer& buffer, const std::vector<Instance>& instances);
  void PointAtInstances(size_t first);
  uint32_t VariantOf(const DrawItem& item, const Material& look, const PropertySet* overrides);

  GlPrograms& _programs;
  GlMirrors& _mirrors;
  GlTexture _shadows;  // all shadow maps, side by side
  GlFramebuffer _shadowBuffer;
  int _shadowSize = 0, _shadowWidth = 0;
  GlBuffer _frame, _things, _extras, _streamVertices, _streamIndices;
  GlStills _stills;
  GlBuffer* _placed = &_things;  // the buffer of the instances that are being drawn
  GlVertexArray _streamLayout, _nothing;
  GlTexture _bones;
  int _bonesHeight = 0;
  std::vector<uint32_t> _streamed;  // the vertex indices of streams, in their order of drawing
  std::vector<Instance> _instances;
  std::vector<Run> _runs, _casters[ShadowMaps];
  uint32_t _variant = 0;  // the ShaderVariant bits that apply to the whole view
};
