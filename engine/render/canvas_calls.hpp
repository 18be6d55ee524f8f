// Lists the draw calls for a canvas. Consecutive batches without a material share a call if they differ only in their
// pictures, and the call has room for these.
#pragma once
#include <array>

#include "engine/render/ui_mesh.hpp"

struct CanvasCall {
  static constexpr size_t MostPictures = 8;

  UiBatch First;  // the call's other batches have the same clip and softness
  std::array<const Texture*, MostPictures> Pictures{};
  uint32_t IndexCount = 0;
};

class CanvasCalls {
 public:
  static constexpr uint8_t NoPicture = 255;  // plain colour

  explicit CanvasCalls(size_t mostPictures = CanvasCall::MostPictures) : _mostPictures(mostPictures) {}

  std::span<const CanvasCall> Of(const CanvasView& canvas);     // valid until Of() is called again
  std::span<const uint8_t> Pictures() const { return _shown; }  // for each vertex, the index of its picture in its call

 private:
  uint8_t Join(const UiBatch& batch);

  const size_t _mostPictures;
  std::vector<CanvasCall> _calls;
  std::vector<uint8_t> _shown;
};
