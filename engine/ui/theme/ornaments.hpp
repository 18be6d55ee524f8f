// Patterns that the shapes of the theme are decorated with, drawn by the program itself.
#pragma once
#include "engine/core/shared.hpp"
#include "engine/ui/theme/shape_style.hpp"

class Texture;

// A tile that can be repeated side by side, white where the colour is to show. Null for None.
Ptr<Texture> TileOf(Ornament ornament);
float TileSizeOf(Ornament ornament);  // in units; along a frame, a tile's length divided by the frame's width
