// How often this process has asked for memory: for tests that say "this allocates nothing".
#pragma once
long Allocations();
