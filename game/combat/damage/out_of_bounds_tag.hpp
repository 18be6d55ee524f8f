// Marks the death of a dungeon's enemy that has fallen out of the level, or stands where nobody can walk.
#pragma once

struct OutOfBoundsTag {};
