// The floor plan of a dungeon: the silhouette of its rooms, with a drawn edge.
#include "canvas.glsl"
#ifndef VERTEX
uniform vec4 _EdgeColor;
uniform float _EdgeWidth;  // in pixels of the silhouette

// How much of the silhouette lies around a place: a half at a straight edge.
float Covered(float reach) {
  vec2 pixel = reach / vec2(textureSize(_MainTex, 0));
  float sum = 0.0;
  for (int i = 0; i < 16; ++i) {
    float turn = float(i) * 0.3927, far = (i & 1) == 0 ? 1.0 : 0.55;
    sum += texture(_MainTex, vUv + vec2(cos(turn), sin(turn)) * pixel * far).a;
  }
  return sum / 16.0;
}

void main() {
  float near = Covered(1.4), wide = Covered(_EdgeWidth);
  float soft = max(fwidth(near), 0.02);
  float shape = smoothstep(0.5 - soft, 0.5 + soft, near);
  Show(vec4(mix(_EdgeColor.rgb, vColor.rgb, smoothstep(0.72, 0.92, wide)), vColor.a * shape));
}
#endif
