// What throws shadows, as the light sees it.
#include "surface.glsl"

#ifdef VERTEX
void main() { gl_Position = uToClip * vec4(PlaceVertex(aPosition, vec3(0.0)).Position, 1.0); }
#else
void main() {}
#endif
