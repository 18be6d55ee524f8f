// How much memory the game uses on the graphics card: the sum of the sizes of its objects there.
#pragma once
#include <array>
#include <cstddef>
#include <utility>

enum class CardUse { Textures, Surfaces, Buffers };  // surfaces are render targets

// Counts its bytes as used until it is destroyed. It is a member of the object that uses the memory.
class CardMemory {
 public:
  CardMemory() = default;
  CardMemory(CardUse use, size_t bytes) : _use(use), _bytes(bytes) { _held[size_t(use)] += bytes; }
  CardMemory(CardMemory&& other) noexcept : _use(other._use), _bytes(std::exchange(other._bytes, 0)) {}
  CardMemory& operator=(CardMemory&& other) noexcept {
    std::swap(_use, other._use);
    std::swap(_bytes, other._bytes);
    return *this;
  }
  ~CardMemory() { _held[size_t(_use)] -= _bytes; }
  static size_t Held(CardUse use) { return _held[size_t(use)]; }

 private:
  static inline std::array<size_t, 3> _held{};
  CardUse _use = CardUse::Textures;
  size_t _bytes = 0;
};
