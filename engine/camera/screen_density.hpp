// How large the pixels of the display are.
#pragma once

namespace Screen {
inline float Dpi = 0;  // 0 where nobody knows; the window sets it
}
