// Patterns that the shapes of the theme are decorated with, drawn by the program itself.
#pragma once
#include "engine/core/shared.hpp"
#include "engine/ui/theme/shape_style.hpp"

class Texture;

// Each is a tile that can be put beside itself, white where its colour is to show.
Ptr<Texture> TileOf(Ornament ornament);
float TileSizeOf(Ornament ornament);  // in units; of a frame's ornaments the length against the width of the frame
