// How large the pixels of the display are.
#pragma once

namespace Screen {
inline float Dpi = 0;  // 0 where nobody knows; the window sets it

// The picture has this share of the window's pixels along each edge, and is shown enlarged. The window follows it.
inline float PictureScale = 1;
}  // namespace Screen
