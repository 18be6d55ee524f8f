// How large the pixels are.
#pragma once

namespace Screen {
inline float Dpi = 0;  // of the picture; 0 where nobody knows. The window sets it

// The picture has this share of the window's pixels along each edge, and is shown enlarged. The window follows it.
inline float PictureScale = 1;
}  // namespace Screen
