// A body of light: faint in the middle, bright towards its edges.
#include "surface.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
out vec4 vTint;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
  vTint = vec4(aTint.rgb * ToLinear(aColor.rgb), aTint.a);
  gl_Position = uToClip * vec4(placed.Position, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in vec4 vTint;
out vec4 oColor;
uniform vec4 _RimColor;
uniform vec4 _GhostEmission;

void main() {
  float edge = 1.0 - abs(dot(normalize(vNormal), -ViewTo(vWorld)));
  edge *= edge;
  float drift = 0.85 + 0.15 * sin(vWorld.y * 9.0 - uEye.w * 3.0);
  vec3 color = mix(vTint.rgb, _RimColor.rgb, edge) + _GhostEmission.rgb * _GhostEmission.a;
  oColor = vec4(InFog(color, vWorld), clamp(mix(vTint.a, _RimColor.a, edge) * drift, 0.0, 1.0));
}
#endif
