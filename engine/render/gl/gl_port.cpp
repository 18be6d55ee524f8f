#include "engine/render/gl/gl_port.hpp"

#include <fmt/format.h>

#include "engine/app/window.hpp"
#include "engine/camera/camera.hpp"
#include "engine/render/frame_timing.hpp"
#include "engine/render/gl/gl_canvas.hpp"
#include "engine/render/gl/gl_scene.hpp"
#include "engine/render/gl/gl_timer.hpp"
#include "engine/render/rendering.hpp"
#include "engine/render/screenshot.hpp"

namespace {
class GlPort final : public RenderPort {
 public:
  GlPort(Window& window, std::filesystem::path shaders)
      : _window(&window), _programs(std::move(shaders), window.IsEs() ? GlFlavour::Es3 : GlFlavour::Core33) {}
  ~GlPort() override { Select(); }

  void BeginFrame() override {
    Select();
    _hasWorld = _hasScreen = false;
    if (FrameTimings::GpuWatchers > 0) _timer.Begin();
  }

  void Draw(const CameraView& view) override {
    Select();
    _scene.Draw(view, view.Target ? _mirrors.SurfaceOf(*view.Target, _quality.Samples) : World(), _quality);
    if (!view.Target) _hasWorld = true;
  }

  void Draw(const CanvasView& canvas) override {
    Select();
    if (canvas.Target) {
      _mirrors.SurfaceOf(*canvas.Target, 1).BeginDrawing();
    } else if (canvas.BehindThings) {
      World().BeginDrawing();
      _hasWorld = true;
    } else {
      BeginScreen();
    }
    _canvas.Draw(canvas, Render::Globals());
  }

  void Copy(const Texture& from, Texture& to, const Material* through) override {
    Select();
    GLuint picture = _mirrors.Of(&from);
    _mirrors.SurfaceOf(to, 1).BeginCopying();
    _canvas.Copy(picture, through, Render::Globals());
  }

  void EndFrame() override {
    if (!Render::IsScreenLookedAt()) return;
    Select();
    BeginScreen();
    if (IsScaled()) {
      GLuint screen = _screen.Picture();
      glBindFramebuffer(GL_FRAMEBUFFER, 0);
      glViewport(0, 0, GLsizei(_window->Size().X), GLsizei(_window->Size().Y));
      _canvas.Copy(screen, nullptr, Render::Globals());
    }
    _timer.End();
    FrameTimings::Running.Gpu = _timer.Milliseconds();
    const auto done = std::chrono::steady_clock::now();
    _window->Show();
    FrameTimings::Running.CpuMainThread -= MillisecondsSince(done);
  }

  void SetQuality(const RenderQuality& quality) override {
    Select();
    _quality = quality;
    _mirrors.SkipMips(quality.SkippedMips);
  }

  bool WarmUp(Name shader, uint32_t variant) override {
    Select();
    auto* info = Shaders::Find(shader);
    for (size_t pass = 0; info && pass < info->Passes.size(); ++pass) _programs.Get(info->File, int(pass), variant);
    return info;
  }

  void Forget(uint64_t mirrorId) override {
    Select();
    _mirrors.Forget(mirrorId);
    _canvas.Forget(mirrorId);
  }

  std::vector<uint8_t> Read(const Texture* target) override {
    Select();
    int width = int(Screen::Size().X), height = int(Screen::Size().Y);
    if (target) {
      GlSurface& surface = _mirrors.SurfaceOf(*target, _quality.Samples);
      glBindFramebuffer(GL_FRAMEBUFFER, surface.PictureBuffer());
      width = surface.Width();
      height = surface.Height();
    } else
      BeginScreen();
    std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
  }

  std::string DeviceName() const override { return reinterpret_cast<const char*>(glGetString(GL_RENDERER)); }
  std::string ApiName() const override { return _window->IsEs() ? "OpenGLES3" : "OpenGLCore"; }

 private:
  void Select() { _window->SelectContext(); }

  // How many pictures a draw call may use. A software renderer reads all of them for every pixel, so there it is one.
  size_t PicturesInACall() {
    Select();
    return DeviceName().contains("llvmpipe") ? 1 : CanvasCall::MostPictures;
  }

  // Whether the game's resolution differs from the window's. The finished frame is then scaled to the window.
  bool IsScaled() const { return Screen::Size() != _window->Size(); }

  // The surface that cameras and canvases in the world draw into, with its own resolution. Canvases on the screen are
  // drawn over it, at the screen's resolution.
  GlSurface& World() {
    Vec2 size = Screen::Size() * _quality.RenderScale;
    _world.Resize(std::max(int(size.X), 1), std::max(int(size.Y), 1), _quality.Samples, PixelFormat::Rgba8, true);
    return _world;
  }
  void BeginScreen() {
    GLuint world = _hasWorld ? _world.Picture() : 0;
    if (IsScaled()) {
      _screen.Resize(int(Screen::Size().X), int(Screen::Size().Y), 1, PixelFormat::Rgba8, false);
      _screen.BeginCopying();
    } else {
      glBindFramebuffer(GL_FRAMEBUFFER, 0);
      glViewport(0, 0, GLsizei(_window->Size().X), GLsizei(_window->Size().Y));
    }
    if (_hasWorld) {
      _canvas.Copy(world, _quality.SmoothEdges && _quality.Samples == 1 ? _smooth.Get() : nullptr, Render::Globals());
    } else if (!_hasScreen) {
      glClearColor(0, 0, 0, 1);
      glClear(GL_COLOR_BUFFER_BIT);
    }
    _hasWorld = false;
    _hasScreen = true;
  }

  Window* _window;
  GlPrograms _programs;
  GlMirrors _mirrors;
  GlScene _scene{_programs, _mirrors};
  GlCanvas _canvas{_programs, _mirrors, PicturesInACall()};
  GlSurface _world, _screen;
  GlTimer _timer;
  Ptr<Material> _smooth = Material::Create("smooth", "smooth");
  RenderQuality _quality;
  bool _hasWorld = false;   // _world has something that isn't on the screen yet
  bool _hasScreen = false;  // something of this frame is on the screen
};
}  // namespace

std::unique_ptr<RenderPort> MakeGlPort(Window& window, std::filesystem::path shaders) {
  return std::make_unique<GlPort>(window, std::move(shaders));
}
