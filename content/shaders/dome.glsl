// A shield of light around somebody.
#include "surface.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
out float vHeight;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
  vHeight = aPosition.y;
  gl_Position = uToClip * vec4(placed.Position, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in float vHeight;
out vec4 oColor;
uniform vec4 _ShieldColor;
uniform vec4 _FresnelColor2;
uniform vec4 _IntersectionColor;
uniform float _FresnelScale2;

// Each colour has a place of its own: the shell, its rim, and the line around its middle, where it meets the ground.
void main() {
  float rim = 1.0 - abs(dot(normalize(vNormal), -ViewTo(vWorld)));
  float foot = 1.0 - smoothstep(0.0, 0.035, abs(vHeight));
  float wave = 0.85 + 0.15 * sin(vHeight * 14.0 - uEye.w * 2.5);
  vec3 shares = vec3(0.13, 0.55 * rim * rim * rim, 0.6 * foot) * wave;
  shares *= vec3(_ShieldColor.a, _FresnelColor2.a, _IntersectionColor.a);
  float alpha = shares.x + shares.y + shares.z;
  vec3 color = _ShieldColor.rgb * shares.x + _FresnelColor2.rgb * shares.y + _IntersectionColor.rgb * shares.z;
  oColor = vec4(InFog(color / max(alpha, 0.001), vWorld), min(alpha * _FresnelScale2, 1.0));
}
#endif
