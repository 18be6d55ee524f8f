#include "game/app/startup/game_icon.hpp"

#include "engine/math/color.hpp"
#include "engine/ui/theme/vector_path.hpp"

namespace {
struct IconLayer {
  const char* Path;
  float Line;  // width of the line; 0: the outline is filled
  Color Paint;
};
constexpr Color Sea = Color::FromBytes(0x1d, 0x3f, 0x66), Gold = Color::FromBytes(0xe0, 0xb0, 0x4a),
                Olive = Color::FromBytes(0x8f, 0xb0, 0x4e), Bronze = Color::FromBytes(0xf1, 0xe9, 0xd9);
constexpr IconLayer IconLayers[]{
    {"M12 0.5 C18.4 0.5 23.5 5.6 23.5 12 C23.5 18.4 18.4 23.5 12 23.5 C5.6 23.5 0.5 18.4 0.5 12 C0.5 5.6 5.6 0.5 12 "
     "0.5 Z",
     0, Gold},
    {"M12 2 C17.5 2 22 6.5 22 12 C22 17.5 17.5 22 12 22 C6.5 22 2 17.5 2 12 C2 6.5 6.5 2 12 2 Z", 0, Sea},
    {"M6.5 17.5 L15 9", 1.5f, Bronze},
    {"M18.8 5.2 L17.6 10.2 L13.8 6.4 Z", 0, Bronze},
    {"M5.5 8.5 Q12 10 17.5 17.5", 0.9f, Olive},
    {"M8 9.4 Q8.2 5.4 11.6 5 Q11.6 8.6 8 9.4 Z M7.4 9.4 Q5.4 12.4 7.4 15 Q9.8 12.4 7.4 9.4 Z"
     " M13.8 13 Q17 10.4 19.6 12.6 Q17.2 15.2 13.8 13 Z M13 12.8 Q10.4 15.8 12.4 19.2 Q15.2 16.4 13 12.8 Z",
     0, Olive}};
}  // namespace

std::vector<uint8_t> GameIcon(int size) {
  std::vector<uint8_t> pixels(size_t(size * size * 4));
  for (auto& layer : IconLayers) {
    const auto coverage = VectorPath(layer.Path).Draw(24, size, layer.Line);
    const float paint[]{layer.Paint.R, layer.Paint.G, layer.Paint.B, 1};
    for (size_t i = 0; i < coverage.size(); ++i)
      for (size_t channel = 0; channel < 4; ++channel) {
        uint8_t& value = pixels[i * 4 + channel];
        value = uint8_t(std::lerp(float(value), paint[channel] * 255, float(coverage[i]) / 255) + 0.5f);
      }
  }
  return pixels;
}
