// The way out to the graphics card. The simulation fills plain data and calls the port; without a window a port that
// only checks what it gets stands in for it.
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
  int SkippedMips = 0;                             // of the largest copies of textures
  float RenderScale = 1;                           // of the world, not of the interface: 0.2 to 1
  bool SmoothEdges = true;                         // by a look at the finished picture
  int Samples = 1;                                 // of each pixel: 4 look best, where the card is fast
  int FramesPerSecond = 60;                        // at most, in a window
  float TextureBudget = 120;                       // megabytes; kept for those who ask, since all textures fit so far
  float StreamedPerFrame = 10;                     // renderers whose textures are looked at, likewise
  friend bool operator==(const RenderQuality&, const RenderQuality&) = default;
};

class RenderPort {
 public:
  virtual ~RenderPort() = default;
  virtual void BeginFrame() = 0;
  virtual void Draw(const CameraView& view) = 0;  // at once
  virtual void Draw(const CanvasView& canvas) = 0;
  // The target gets the source as the material's shader changes it; none copies it plainly. Sizes may differ.
  virtual void Copy(const Texture& from, Texture& to, const Material* through) = 0;
  virtual void EndFrame() = 0;  // shows it

  virtual void SetQuality(const RenderQuality& quality) = 0;
  virtual bool WarmUp(Name shader, uint32_t variant) = 0;  // false if there is none; may take tens of milliseconds
  virtual void Forget(uint64_t mirrorId) = 0;              // the original has gone

  // Four bytes a pixel, the rows from below; of the screen without a target. Slow: for screenshots and tests.
  virtual std::vector<uint8_t> Read(const Texture* target) = 0;
  virtual std::string DeviceName() const = 0;  // empty without a graphics card
  virtual std::string ApiName() const = 0;     // how the card is spoken to, as "OpenGLES3"; empty without one
};

// Counts what it is asked for, and refuses what a card would choke on.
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
