// Leaves: they sway, and the sun shines through them.
#include "lighting.glsl"
#include "clear_sight.glsl"

#ifdef VERTEX
uniform float _Sway;
out vec3 vWorld;
out vec3 vNormal;
out vec4 vColor;
out float vOpening;  // a crown over the hero opens wide, so that he sees who is near; one beside him hardly does

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vec3 world = placed.Position;
  float wind = uEye.w * 1.3 + world.x * 0.21 + world.z * 0.17;
  world.xz += vec2(sin(wind), cos(wind * 0.8 + world.y * 0.4)) * _Sway * max(aPosition.y, 0.0) * 0.3;
  vWorld = placed.Position;  // their shadows stand still
  vNormal = placed.Normal;
  vColor = vec4(ToLinear(aColor.rgb * aTint.rgb), aColor.a);
  vec2 fromHero = vec2(aRow0.w, aRow2.w) - _ClearSight.xz, view = normalize(_ClearSight.xz - uEye.xz);
  float beside = abs(fromHero.x * view.y - fromHero.y * view.x);
  vOpening = _ClearSight.w * mix(1.0, 0.5, smoothstep(1.2, 2.8, beside));
  gl_Position = uToClip * vec4(world, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in vec4 vColor;
in float vOpening;
out vec4 oColor;

void main() {
  vec3 normal = normalize(vNormal);
  vec2 strokes = textureLod(uNoise, vWorld.xz * 0.23 + vWorld.y * 0.17, 1.0).rg;
  if (HidesFight(vWorld, strokes.g, vOpening)) discard;
  Surface s = Surface(vColor.rgb * (0.82 + 0.36 * strokes.g), normal, vColor.a, 0.0, vec4(1.0, 1.0, 0.8, 0.35), 1.0);
  vec3 through = uSunPower.rgb * vColor.rgb * vec3(1.1, 1.25, 0.45) * max(dot(ViewTo(vWorld), -uSunDirection.xyz), 0.0);
  oColor = vec4(InFog(ToneMapped(Lit(s, OutOfOpenedLeaves(vWorld)) + through * 0.22 * vColor.a), vWorld), 1.0);
}
#endif
