// The interface: pictures and text, cut at the edges of their mask.
#include "canvas.glsl"
#ifndef VERTEX
uniform vec4 _Color;

void main() { Show(vColor * _Color * texture(_MainTex, vUv)); }
#endif
