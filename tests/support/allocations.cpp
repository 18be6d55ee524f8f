#include "tests/allocations.hpp"

#include <atomic>
#include <cstdlib>
#include <new>
#include <utility>

static std::atomic<long> allocations;
static thread_local long ownAllocations;
long Allocations() { return allocations; }
long OwnAllocations() { return ownAllocations; }
thread_local void (*OnOwnAllocation)() = nullptr;

static void Note() {
  ++allocations;
  ++ownAllocations;
  if (!OnOwnAllocation) return;
  const auto listener = std::exchange(OnOwnAllocation, nullptr);
  listener();
  OnOwnAllocation = listener;
}

#if !__has_feature(thread_sanitizer)  // this sanitizer replaces the operators itself, so nothing is counted
void* operator new(size_t size) {
  Note();
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {  // some libraries use it, and free with our delete
  Note();
  return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif
