#include "surface.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec2 vUv;
out vec4 vColor;

void main() {
  vWorld = PlaceVertex(aPosition, vec3(0.0)).Position;
  vUv = aUv;
  vColor = aColor * aTint;
  gl_Position = uToClip * vec4(vWorld, 1.0);
}
#else
in vec3 vWorld;
in vec2 vUv;
in vec4 vColor;
out vec4 oColor;
#include "mask.glsl"
#ifdef TEXTURED
uniform sampler2D _BaseMap;
uniform vec4 _BaseMap_ST;
#endif

void main() {
  vec4 color = vColor;
#ifdef TEXTURED
  color *= texture(_BaseMap, vUv * _BaseMap_ST.xy + _BaseMap_ST.zw);
#endif
  oColor = vec4(InFog(color.rgb, vWorld), color.a * Masked(vWorld));
}
#endif
