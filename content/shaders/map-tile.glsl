// A picture of the map. Where the hero has not been in this session it has faded to the brown of old ink.
#include "canvas.glsl"
#ifndef VERTEX
uniform sampler2D _MapFog, _MapSessionFog;
uniform mat4 _MapSessionFogMatrix;  // from the canvas to these masks
uniform vec4 _Color;                // of what has faded; its alpha is how far

void main() {
  vec4 color = vColor * texture(_MainTex, vUv);
  vec2 at = (_MapSessionFogMatrix * vec4(vPlace, 0.0, 1.0)).xy;
  // Where map-fog.glsl is opaque, nothing is drawn: while the window fades, the fog is transparent, too.
  color.a *= 1.0 - smoothstep(0.94, 0.965, texture(_MapFog, at).a);
  float earlier = smoothstep(0.88, 0.995, texture(_MapSessionFog, at).a);
  vec3 faded = dot(color.rgb, vec3(0.3, 0.55, 0.15)) * _Color.rgb;
  Show(vec4(mix(color.rgb, faded, earlier * _Color.a), color.a));
}
#endif
