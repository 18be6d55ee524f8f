/*
 * Keeps freed blocks in one list per size and thread, so that taking one again needs neither a
 * lock nor the heap. Larger blocks go straight to the heap.
 */
#include "engine/core/reused_memory.hpp"

#include <algorithm>
#include <bit>
#include <new>

namespace {
constexpr size_t Smallest = 16, Kinds = 12;  // block sizes from 16 bytes to 32 KB
#if __has_feature(address_sanitizer)
constexpr bool IsOn = false;  // the sanitizer would miss the use of freed memory
#else
constexpr bool IsOn = true;
#endif

struct Unused {
  Unused* Next;
};
thread_local Unused* unused[Kinds];

// Rounds up to a power of two: 16 bytes give kind 0, 17 give 1 (32 bytes), 100 give 3 (128 bytes).
size_t KindOf(size_t bytes) { return size_t(std::bit_width((std::max(bytes, size_t(1)) - 1) / Smallest)); }
}  // namespace

void* ReusedMemory::Take(size_t bytes) {
  const size_t kind = KindOf(bytes);
  if (!IsOn || kind >= Kinds) return ::operator new(bytes);
  if (Unused* piece = unused[kind]) {
    unused[kind] = piece->Next;
    return piece;
  }
  return ::operator new(Smallest << kind);
}

void ReusedMemory::GiveBack(void* memory, size_t bytes) {
  // Must be the kind that Take chose, so callers pass the same size.
  const size_t kind = KindOf(bytes);
  if (!IsOn || kind >= Kinds)
    ::operator delete(memory);
  else
    unused[kind] = new (memory) Unused{unused[kind]};
}
