#include "engine/render/canvas_calls.hpp"

std::span<const CanvasCall> CanvasCalls::Of(const CanvasView& canvas) {
  _calls.clear();
  _shown.assign(canvas.Vertices.size(), NoPicture);
  for (const UiBatch& batch : canvas.Batches) {
    const uint8_t picture = Join(batch);
    _calls.back().IndexCount += batch.IndexCount;
    if (picture == NoPicture) continue;
    for (uint32_t vertex : canvas.Indices.subspan(batch.FirstIndex, batch.IndexCount)) _shown[vertex] = picture;
  }
  return _calls;
}

// Adds the batch to the last call, or begins a new one. Returns the index of its picture there, or NoPicture.
uint8_t CanvasCalls::Join(const UiBatch& batch) {
  const bool isPlain = !batch.Picture && !batch.Look;  // a material may have a picture of its own
  auto goesOn = [&](const UiBatch& first) {
    return !first.Look && !batch.Look && first.Clip == batch.Clip && first.Softness == batch.Softness &&
           first.FirstIndex + _calls.back().IndexCount == batch.FirstIndex;
  };
  if (!_calls.empty() && goesOn(_calls.back().First)) {
    if (isPlain) return NoPicture;
    auto& pictures = _calls.back().Pictures;
    for (size_t i = 0; i < _mostPictures; ++i) {
      if (!pictures[i]) pictures[i] = batch.Picture;
      if (pictures[i] == batch.Picture) return uint8_t(i);
    }
  }
  _calls.push_back({.First = batch, .Pictures = {batch.Picture}});
  return isPlain ? NoPicture : 0;
}
