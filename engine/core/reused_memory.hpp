// Pieces of memory for what is made and forgotten many times in a frame: what was given back is handed out again.
//
//   std::vector<int, ReusedAllocator<int>> near;
#pragma once
#include <cstddef>

namespace ReusedMemory {
void* Take(size_t bytes);
void GiveBack(void* memory, size_t bytes);  // on the same thread
}  // namespace ReusedMemory

template <class T> struct ReusedAllocator {
  using value_type = T;
  ReusedAllocator() = default;
  template <class U> ReusedAllocator(const ReusedAllocator<U>&) {}
  T* allocate(size_t count) { return static_cast<T*>(ReusedMemory::Take(count * sizeof(T))); }
  void deallocate(T* memory, size_t count) { ReusedMemory::GiveBack(memory, count * sizeof(T)); }
  friend bool operator==(ReusedAllocator, ReusedAllocator) { return true; }
};
