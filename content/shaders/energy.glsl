// Lines of light that a puzzle fades in by _alpha. Pulses run along them.
#include "surface.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec4 vColor;

void main() {
  vWorld = PlaceVertex(aPosition, vec3(0.0)).Position;
  vColor = aColor * aTint;
  gl_Position = uToClip * vec4(vWorld, 1.0);
}
#else
in vec3 vWorld;
in vec4 vColor;
out vec4 oColor;
uniform float _alpha;

void main() {
  float pulse = 0.8 + 0.2 * sin((vWorld.x + vWorld.z) * 4.0 - uEye.w * 6.0);
  oColor = vec4(InFog(vColor.rgb, vWorld), vColor.a * _alpha * pulse);
}
#endif
