// A figure behind things: PASS 0 only marks where it is seen, PASS 1 shows the rest of it through what hides it.
#include "surface.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;

uniform float _SeenOver;  // how far before him that lies which doesn't hide him: grass, or a man with his bar

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
  gl_Position = uToClip * vec4(placed.Position - ViewTo(placed.Position) * _SeenOver, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
out vec4 oColor;
uniform vec4 _HiddenColor;

void main() {
#if PASS == 0
  oColor = vec4(0.0);
#else
  float edge = 1.0 - clamp(dot(normalize(vNormal), -ViewTo(vWorld)), 0.0, 1.0);
  oColor = vec4(_HiddenColor.rgb * (0.75 + 0.25 * edge), _HiddenColor.a * (0.8 + 0.2 * edge));
#endif
}
#endif
