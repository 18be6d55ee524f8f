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
uniform float _Softness;
#ifdef TEXTURED
uniform sampler2D _BaseMap;
#endif

void main() {
#ifdef TEXTURED
  vec4 color = vColor * texture(_BaseMap, vUv);
#else
  // Without a picture: a round spot, from a hard disc to a soft puff.
  float far = length(vUv * 2.0 - 1.0);
  vec4 color = vec4(vColor.rgb, vColor.a * (1.0 - smoothstep(mix(0.86, 0.0, _Softness), 1.0, far)));
#endif
  oColor = vec4(InFog(color.rgb, vWorld), color.a * Masked(vWorld));
}
#endif
