// Proves that a layout hangs together: every block on its parent, exit to entrance, no connector used twice, and all of
// them within reach of the start. Overlaps are not its business.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"

namespace LayoutConnectivity {
// One line for each problem. Takes any layout, however broken.
std::vector<std::string> Check(const Layout& layout, int toleranceMm);
bool IsConnected(const Layout& layout, int toleranceMm);

// Whether two connectors of blocks at these offsets meet: at the same point, facing each other.
bool Matches(const LayoutConnector& a, Int3 offsetA, const LayoutConnector& b, Int3 offsetB, int toleranceMm);
}  // namespace LayoutConnectivity
