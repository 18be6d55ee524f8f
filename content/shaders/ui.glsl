// The interface: pictures and text, cut at the edges of their mask.
#include "canvas.glsl"
#ifndef VERTEX
uniform vec4 _Color;
#include "mask.glsl"

void main() {
  vec4 color = vColor * _Color * texture(_MainTex, vUv);
  Show(vec4(color.rgb, color.a * Masked(vec3(vPlace, 0.0))));
}
#endif
