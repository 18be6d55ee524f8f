// A body of fire: it licks upwards, and is hottest at its foot and in its middle.
#include "surface.glsl"

#ifdef VERTEX
uniform float _Foot;    // where it begins in its mesh
uniform float _Height;
out vec3 vWorld;
out vec3 vNormal;
out float vRise;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vRise = clamp((aPosition.y - _Foot) / _Height, 0.0, 1.0);
  float time = uEye.w * 5.0 + aRow0.w * 1.3 + aRow2.w * 2.1;  // no two fires keep time
  float leap = 0.14 * sin(time * 1.7) + 0.08 * sin(time * 3.1);
  vec3 lick = vec3(0.15 * sin(time - vRise * 2.5), leap, 0.15 * cos(time * 0.8 - vRise * 2.0));
  vWorld = placed.Position + lick * (vRise * _Height);
  vNormal = placed.Normal;
  gl_Position = uToClip * vec4(vWorld, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in float vRise;
out vec4 oColor;

void main() {
  float middle = abs(dot(normalize(vNormal), ViewTo(vWorld)));
  float heat = clamp(0.35 + middle * 0.9 - vRise * 0.85, 0.0, 1.0);
  vec3 color = mix(vec3(0.93, 0.34, 0.13), vec3(1.0, 0.66, 0.2), min(heat * 2.0, 1.0));
  color = mix(color, vec3(1.0, 0.92, 0.58), max(heat * 2.0 - 1.0, 0.0));
  oColor = vec4(InFog(color, vWorld), 1.0);
}
#endif
