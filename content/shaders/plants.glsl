// What grows on the land, all of a chunk in one mesh. A tuft bends as one: its texture coordinates tell how far each corner is from
// the root, x how high, y both ways aside (the whole part in millimetres to the east, the rest from -2 to 2 m to the north).
#include "lighting.glsl"

#ifdef VERTEX
#include "bending.glsl"
out vec3 vWorld;
out vec3 vColor;

void main() {
  vec3 world = PlaceVertex(aPosition, vec3(0.0)).Position;
  vec3 fromRoot = vec3(floor(aUv.y) / 1000.0, aUv.x, fract(aUv.y) * 4.0 - 2.0);
  vWorld = Bent(world, world - fromRoot, aUv.x);
  vColor = ToLinear(aColor.rgb);
  gl_Position = uToClip * vec4(vWorld, 1.0);
}
#else
in vec3 vWorld;
in vec3 vColor;
out vec4 oColor;

void main() {
  Surface s = Surface(vColor, vec3(0.0, 1.0, 0.0), 1.0, 0.0, vec4(0.0), 1.0);  // lit as the ground below them
  oColor = vec4(InFog(ToneMapped(Lit(s, vWorld)), vWorld), 1.0);
}
#endif
