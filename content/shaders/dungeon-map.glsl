// The floor plan of a dungeon: the silhouette of its rooms, with a drawn edge.
#include "canvas.glsl"
#ifndef VERTEX
uniform vec4 _EdgeColor;
uniform float _EdgeWidth;  // in pixels of the silhouette

void main() {
  vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
  float inside = texture(_MainTex, vUv).a, open = inside;
  for (int i = 0; i < 8; ++i) {
    float turn = float(i) * 0.785398;
    open = min(open, texture(_MainTex, vUv + vec2(cos(turn), sin(turn)) * pixel * _EdgeWidth).a);
  }
  float blur = max(fwidth(inside), 0.05);
  float shape = smoothstep(0.5 - blur, 0.5 + blur, inside);
  Show(vec4(mix(_EdgeColor.rgb, vColor.rgb, smoothstep(0.2, 0.8, open)), vColor.a * shape));
}
#endif
