// What grows on the land, all of a chunk in one mesh. x of the texture coordinates is the height above the root.
#include "lighting.glsl"

#ifdef VERTEX
#include "bending.glsl"
out vec3 vWorld;
out vec3 vColor;

void main() {
  vec3 world = PlaceVertex(aPosition, vec3(0.0)).Position;
  vWorld = Bent(world, world - vec3(0.0, aUv.x, 0.0), aUv.x);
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
