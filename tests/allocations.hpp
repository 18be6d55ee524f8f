// Counts the allocations that this process makes with `new`, for tests that check that some code allocates nothing.
#pragma once
long Allocations();
long OwnAllocations();  // only those of the calling thread, since others may allocate meanwhile

// Called for each allocation of this thread, to find out where they come from. It may allocate too.
extern thread_local void (*OnOwnAllocation)();
