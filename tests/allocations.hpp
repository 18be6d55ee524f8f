// How often this process has asked for memory: for tests that say "this allocates nothing".
#pragma once
long Allocations();
long OwnAllocations();  // of the asking thread alone, while others may save or load something

// Called at each of this thread, to find out where they come from. It may allocate itself.
extern thread_local void (*OnOwnAllocation)();
