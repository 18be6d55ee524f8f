// The icon that window lists show for the game.
#pragma once
#include <cstdint>
#include <vector>

std::vector<uint8_t> GameIcon(int size);  // a square in RGBA, the top row first
