// Marks the damage that kills whoever has fallen out of the level.
#pragma once

struct OutOfBoundsTag {};
