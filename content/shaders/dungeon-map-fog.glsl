// Covers what the hero hasn't seen with the very picture that lies behind the map.
#include "canvas.glsl"
#ifndef VERTEX
uniform sampler2D _Bg;  // as large as the screen
uniform mat4 uCanvasToClip;

void main() {
  vec2 onScreen = (uCanvasToClip * vec4(vPlace, 0.0, 1.0)).xy * 0.5 + 0.5;
  float seen = texture(_MainTex, vUv).r;
  Show(vec4(vColor.rgb * texture(_Bg, onScreen).rgb, vColor.a * (1.0 - seen)));
}
#endif
