#include "engine/core/spare_memory.hpp"

#include <malloc.h>

#include "engine/core/workers.hpp"

static constexpr int Kept = 16 << 20, Large = 256 << 10;

void SpareMemory::Limit() {
  mallopt(M_MMAP_THRESHOLD, Large);  // if a larger block needs new memory, freeing it returns that to the system
  mallopt(M_TRIM_THRESHOLD, Kept);
  mallopt(M_TOP_PAD, Large);  // small, since each of the many threads gets it
}

void SpareMemory::GiveBack() { malloc_trim(Kept); }

void SpareMemory::Prepare() {
  constexpr size_t Size = 12 << 20, Block = Large / 4, Page = 4 << 10;
  std::vector<std::unique_ptr<volatile std::byte[]>> blocks(Size / Block);
  for (auto& block : blocks) block = std::make_unique_for_overwrite<volatile std::byte[]>(Block);
  Workers::Run([blocks = std::move(blocks)] {
    for (auto& block : blocks)
      for (size_t at = 0; at < Block; at += Page) block[at] = {};
  }).Detach();
}
