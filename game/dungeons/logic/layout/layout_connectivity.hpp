// Checks that a layout is connected: every block is attached to its parent, exit to entrance, no connector is used
// twice, and all blocks can be reached from the start. It doesn't look for overlaps.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"

namespace LayoutConnectivity {
// Returns one line for each problem. Accepts any layout, however broken.
std::vector<std::string> Check(const Layout& layout, int toleranceMm);
bool IsConnected(const Layout& layout, int toleranceMm);

// Whether two connectors of blocks at these offsets meet: at the same point, facing each other.
bool Matches(const LayoutConnector& a, Int3 offsetA, const LayoutConnector& b, Int3 offsetB, int toleranceMm);
}  // namespace LayoutConnectivity
