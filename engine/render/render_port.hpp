// The interface to the graphics card: the simulation fills plain data and passes it to the port. Without a window the
// port is a NullPort, which only checks the data.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/name.hpp"
#include "engine/render/camera_view.hpp"
#include "engine/render/ui_mesh.hpp"

struct RenderQuality {
  int SunShadowSize = 512, OtherShadowSize = 512;  // of the shadow maps, in pixels
  float ShadowDistance = 45;                       // from the camera, in metres
  int SkippedMips = 0;                             // how many of the largest mip levels of textures aren't used
  float RenderScale = 1;                           // of the world, not of the interface: 0.2 to 1
  bool SmoothEdges = true;                         // antialiasing of the world's finished picture, if Samples is 1
  int Samples = 1;                                 // per pixel: 4 make edges smoother, but need a fast graphics card
  int FramesPerSecond = 60;                        // at most, in a window
  float TextureBudget = 120;                       // megabytes; has no effect yet
  float StreamedPerFrame = 10;                     // renderers whose textures are checked; no effect yet either
  friend bool operator==(const RenderQuality&, const RenderQuality&) = default;
};

class RenderPort {
 public:
  virtual ~RenderPort() = default;
  virtual void BeginFrame() = 0;
  virtual void Draw(const CameraView& view) = 0;  // reads all of the view's data before it returns
  virtual void Draw(const CanvasView& canvas) = 0;
  // Copies a texture into a target, through the material's shader unless it is null. Sizes may differ.
  virtual void Copy(const Texture& from, Texture& to, const Material* through) = 0;
  virtual void EndFrame() = 0;  // shows the frame

  virtual void SetQuality(const RenderQuality& quality) = 0;
  virtual bool WarmUp(Name shader, uint32_t variant) = 0;  // false for an unknown shader; may take tens of milliseconds
  virtual void Forget(uint64_t mirrorId) = 0;              // frees its copy of the texture, mesh or canvas with this id

  // Returns the pixels of a target, or of the screen if it is null: four bytes each, the bottom row first. Slow: for
  // screenshots and tests.
  virtual std::vector<uint8_t> Read(const Texture* target) = 0;
  virtual std::string DeviceName() const = 0;  // empty for a NullPort
  virtual std::string ApiName() const = 0;     // the graphics API, such as "OpenGLES3"; empty for a NullPort
};

// Draws nothing: counts the calls, and throws on data that a graphics card couldn't draw.
class NullPort : public RenderPort {
 public:
  int Frames = 0, Cameras = 0, Canvases = 0, Copies = 0, Items = 0;
  std::vector<uint64_t> Forgotten;

  void BeginFrame() override;
  void Draw(const CameraView& view) override;
  void Draw(const CanvasView& canvas) override;
  void Copy(const Texture& from, Texture& to, const Material* through) override;
  void EndFrame() override;
  void SetQuality(const RenderQuality&) override {}
  bool WarmUp(Name shader, uint32_t variant) override;
  void Forget(uint64_t mirrorId) override;
  std::vector<uint8_t> Read(const Texture* target) override;
  std::string DeviceName() const override { return {}; }
  std::string ApiName() const override { return {}; }
};

namespace Render {
RenderPort& Port();  // a NullPort until another is set
void SetPort(std::unique_ptr<RenderPort> port);

const RenderQuality& Quality();
void SetQuality(const RenderQuality& quality);  // clamps what is out of range
}  // namespace Render
