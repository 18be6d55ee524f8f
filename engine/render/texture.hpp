// Pictures: read from files, written by code, or drawn into by cameras.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/color.hpp"
#include "engine/render/gpu_mirrored.hpp"

enum class PixelFormat : uint8_t {
  Rgba8,
  R8,  // drawn as white with this alpha
};

class Texture : public Asset, public GpuMirrored {
 public:
  int Width() const { return _width; }
  int Height() const { return _height; }
  PixelFormat Format() const { return _format; }

  bool Clamp = true, Smooth = true;  // else it repeats, or shows its pixels
  bool Mips = true;                  // smaller copies for what is far away

  // The rows from below. Whoever writes them calls Changed() when he is done, or Finished() if nobody will need them
  // again: they go once the graphics card has its copy, and who asks for them then gets a std::logic_error. Empty for
  // what cameras draw into, and before they are wanted.
  std::vector<uint8_t>& Pixels();
  const std::vector<uint8_t>& Pixels() const;
  Color At(int x, int y) const;  // of the nearest pixel that there is; clear without pixels
  void Changed() { Touch(); }
  void Finished();

  bool HasPixels() const { return !_pixels.empty(); }
  bool IsThere() const { return HasPixels() || _isGivenAway; }  // else it is still to be read or painted
  void GiveAway();  // to be called by those who have copied them: no pixels stay of what is finished

  void Resize(int width, int height, PixelFormat format = PixelFormat::Rgba8);  // empties it; throws for no size
  static Ptr<Texture> Create(int width, int height, PixelFormat format = PixelFormat::Rgba8);
  void Take(int width, int height, std::vector<uint8_t> pixels);  // a finished picture, four bytes a pixel

  // A target has no pixels here: only renderers know what was drawn.
  bool IsTarget() const { return _isTarget; }
  bool HasDepth() const { return _hasDepth; }
  static Ptr<Texture> CreateTarget(int width, int height, PixelFormat format = PixelFormat::Rgba8, bool depth = true);

  static Ptr<Texture> White();

  // Of pictures that have a file, which is read when somebody loads the texture or draws with it.
  std::string File;  // in the content folder
  virtual void Want();  // its pixels, which aren't here, if they can be made
  Task<> LoadContent() override;
  void FreeContent() override;

  void Describe(Fields& f) override;
  static Ptr<Texture> StandIn(std::string_view key);

 protected:
  void SetSize(int width, int height, PixelFormat format);  // of pixels that are still to come
  void Free();  // the pixels and the copies of them, until it is wanted again

 private:
  int _width = 0, _height = 0;
  PixelFormat _format = PixelFormat::Rgba8;
  std::vector<uint8_t> _pixels;
  bool _isTarget = false, _hasDepth = false, _isWanted = false, _isFinished = false, _isGivenAway = false;
  Task<> ReadFile();
};
