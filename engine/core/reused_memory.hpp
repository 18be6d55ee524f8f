// Memory for containers and small objects that are made and freed many times in a frame: freed blocks are cached and
// handed out again.
//
//   std::vector<int, ReusedAllocator<int>> near;
#pragma once
#include <cstddef>

namespace ReusedMemory {
void* Take(size_t bytes);
void GiveBack(void* memory, size_t bytes);  // the calling thread caches it: that should be the one that took it
}  // namespace ReusedMemory

template <class T> struct ReusedAllocator {
  using value_type = T;
  ReusedAllocator() = default;
  template <class U> ReusedAllocator(const ReusedAllocator<U>&) {}
  T* allocate(size_t count) { return static_cast<T*>(ReusedMemory::Take(count * sizeof(T))); }
  void deallocate(T* memory, size_t count) { ReusedMemory::GiveBack(memory, count * sizeof(T)); }
  friend bool operator==(ReusedAllocator, ReusedAllocator) { return true; }
};
