// Pictures: read from files, written by code, or drawn by the graphics card.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/color.hpp"
#include "engine/render/gpu_mirrored.hpp"

enum class PixelFormat : uint8_t {
  Rgba8,
  R8,  // drawn as white with this alpha, but targets of this format as red
};

class Texture : public Asset, public GpuMirrored {
 public:
  int Width() const { return _width; }
  int Height() const { return _height; }
  PixelFormat Format() const { return _format; }

  bool Clamp = true, Smooth = true;  // without Clamp the picture repeats; without Smooth its pixels are visible
  bool Mips = true;                  // smaller copies for what is far away

  // The bottom row first. After writing them call Changed(), or Finished() if no code will need them again: they are
  // freed once the graphics card has its copy; Pixels() and At() then throw std::logic_error. Empty for targets, and
  // until the picture has been read or painted.
  std::vector<uint8_t>& Pixels();
  const std::vector<uint8_t>& Pixels() const;
  Color At(int x, int y) const;  // outside the picture, the nearest pixel; transparent until it has pixels
  void Changed() { Touch(); }
  void Finished();

  bool HasPixels() const { return !_pixels.empty(); }
  bool IsThere() const { return HasPixels() || _isGivenAway; }  // whether it has been read or painted
  void GiveAway();  // call it after copying the pixels: frees them if the texture is finished

  void Resize(int width, int height, PixelFormat format = PixelFormat::Rgba8);  // clears it; throws for invalid sizes
  static Ptr<Texture> Create(int width, int height, PixelFormat format = PixelFormat::Rgba8);
  void Take(int width, int height, std::vector<uint8_t> pixels);  // a finished picture, four bytes a pixel

  // Cameras and RenderPort::Copy() draw into a target. It has no pixels here: only the graphics card has them.
  bool IsTarget() const { return _isTarget; }
  bool HasDepth() const { return _hasDepth; }
  static Ptr<Texture> CreateTarget(int width, int height, PixelFormat format = PixelFormat::Rgba8, bool depth = true);

  static Ptr<Texture> White();

  // The file that the picture is read from when the texture is loaded or first drawn. Empty for other pictures.
  std::string File;     // in the content folder
  virtual void Want();  // reads or paints the missing pixels, if that is possible
  Task<> LoadContent() override;
  void FreeContent() override;

  void Describe(Fields& f) override;
  static Ptr<Texture> StandIn(std::string_view key);

 protected:
  void SetSize(int width, int height, PixelFormat format);  // of pixels that are still to come
  void Free();  // frees the pixels and their copies, until the texture is needed again

 private:
  int _width = 0, _height = 0;
  PixelFormat _format = PixelFormat::Rgba8;
  std::vector<uint8_t> _pixels;
  bool _isTarget = false, _hasDepth = false, _isWanted = false, _isFinished = false, _isGivenAway = false;
  Task<> ReadFile();
};
