// How large the pixels are.
#pragma once

namespace Screen {
inline float Dpi = 0;  // pixels of the picture per inch, set by the window; 0: unknown

// The picture has this share of the window's pixels along each edge, and is enlarged to fill the window. The window
// applies changes.
inline float PictureScale = 1;
}  // namespace Screen
