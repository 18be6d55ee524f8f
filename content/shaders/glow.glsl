// Marks things: over what is seen, and through walls. PASS 0 and 2 are seen, 1 and 3 are hidden.
#include "surface.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
out vec4 vTint;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
  vTint = aTint;
  gl_Position = uToClip * vec4(placed.Position, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in vec4 vTint;
out vec4 oColor;
uniform vec4 _HiddenColor;

void main() {
  float edge = 1.0 - clamp(dot(normalize(vNormal), -ViewTo(vWorld)), 0.0, 1.0);
  float pulse = 0.8 + 0.2 * sin(uEye.w * 4.0);
#if PASS == 0 || PASS == 2
  oColor = vec4(vTint.rgb, vTint.a * pulse * (0.5 + 0.7 * edge));
#else
  oColor = vec4(_HiddenColor.rgb, _HiddenColor.a * pulse * (0.55 + 0.45 * edge));
#endif
}
#endif
