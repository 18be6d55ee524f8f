// How few calls draw a canvas: batches that follow each other and differ in their pictures alone share one.
#pragma once
#include <array>

#include "engine/render/ui_mesh.hpp"

struct CanvasCall {
  static constexpr size_t MostPictures = 8;

  UiBatch First;  // the others have its mask
  std::array<const Texture*, MostPictures> Pictures{};
  uint32_t IndexCount = 0;
};

class CanvasCalls {
 public:
  static constexpr uint8_t NoPicture = 255;  // plain colour

  explicit CanvasCalls(size_t mostPictures = CanvasCall::MostPictures) : _mostPictures(mostPictures) {}

  std::span<const CanvasCall> Of(const CanvasView& canvas);     // until it is asked again
  std::span<const uint8_t> Pictures() const { return _shown; }  // which one of its call each vertex shows

 private:
  uint8_t Join(const UiBatch& batch);

  const size_t _mostPictures;
  std::vector<CanvasCall> _calls;
  std::vector<uint8_t> _shown;
};
