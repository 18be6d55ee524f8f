// A picture of the map. Where the hero has not been in this session it has faded to the brown of old ink.
#include "canvas.glsl"
#ifndef VERTEX
uniform sampler2D _MapSessionFog;
uniform mat4 _MapSessionFogMatrix;  // from the canvas to that mask
uniform vec4 _Color;                // of what has faded; its alpha is how far

void main() {
  vec4 color = vColor * texture(_MainTex, vUv);
  float earlier = smoothstep(0.88, 0.995, texture(_MapSessionFog, (_MapSessionFogMatrix * vec4(vPlace, 0.0, 1.0)).xy).a);
  vec3 faded = dot(color.rgb, vec3(0.3, 0.55, 0.15)) * _Color.rgb;
  Show(vec4(mix(color.rgb, faded, earlier * _Color.a), color.a));
}
#endif
