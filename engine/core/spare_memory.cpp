#include "engine/core/spare_memory.hpp"

#include <malloc.h>

static constexpr int Kept = 16 << 20;

void SpareMemory::Limit() {
  mallopt(M_MMAP_THRESHOLD, 256 << 10);  // larger blocks go back by themselves
  mallopt(M_TRIM_THRESHOLD, Kept);
  mallopt(M_TOP_PAD, 256 << 10);  // for each of the many threads
}

void SpareMemory::GiveBack() { malloc_trim(Kept); }
