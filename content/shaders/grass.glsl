// Blades in thousands: lit as the ground below them, bent by the wind and by whoever walks through.
#include "lighting.glsl"

#ifdef VERTEX
#include "bending.glsl"
out vec3 vWorld;
out vec3 vColor;
out vec2 vUv;

void main() {
  vec3 root = vec3(aRow0.w, aRow1.w, aRow2.w);
  vec3 world = PlaceVertex(aPosition, vec3(0.0)).Position;
  float high = max(world.y - root.y, 0.0);
  world = Bent(world, root, high);
  vWorld = world;
  vColor = ToLinear(aColor.rgb * aTint.rgb) * mix(0.62, 1.12, clamp(high * 3.0, 0.0, 1.0));
  vUv = aUv * aExtra.xy + aExtra.zw;
  gl_Position = uToClip * vec4(world, 1.0);
}
#else
in vec3 vWorld;
in vec3 vColor;
in vec2 vUv;
out vec4 oColor;
#ifdef TEXTURED
uniform sampler2D _BaseMap;
#endif

void main() {
  vec3 color = vColor;
#ifdef TEXTURED
  vec4 picture = texture(_BaseMap, vUv);
  if (picture.a < 0.5) discard;
  color *= ToLinear(picture.rgb);
#endif
  Surface s = Surface(color, vec3(0.0, 1.0, 0.0), 0.9, 0.0, vec4(0.0), 1.0);
  oColor = vec4(InFog(ToneMapped(Lit(s, vWorld)), vWorld), 1.0);
}
#endif
