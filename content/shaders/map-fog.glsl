// What the hero hasn't seen is parchment that nobody has drawn on yet: stained, ruled, and ragged where the drawing ends.
#include "canvas.glsl"
#ifndef VERTEX
float Grain(vec2 corner) {
  vec3 mixed = fract(corner.xyx * 0.1031);
  mixed += dot(mixed, mixed.yzx + 33.33);
  return fract((mixed.x + mixed.y) * mixed.z);
}

float Soft(vec2 at) {
  vec2 corner = floor(at), share = smoothstep(0.0, 1.0, at - corner);
  return mix(mix(Grain(corner), Grain(corner + vec2(1, 0)), share.x),
             mix(Grain(corner + vec2(0, 1)), Grain(corner + vec2(1, 1)), share.x), share.y);
}

void main() {
  vec2 at = vUv * vec2(textureSize(_MainTex, 0));
  float stains = Soft(at * 0.035) * 0.6 + Soft(at * 0.13) * 0.4, fibres = Soft(at * mat2(0.3, 0.2, -0.2, 0.3)) * 0.65 + Soft(at * mat2(0.7, -0.6, 0.6, 0.7)) * 0.35;
  float mask = texture(_MainTex, vUv).a;
  float ragged = mask + (stains * 0.5 + fibres * 0.5 - 0.5) * 2.2 * (1.0 - mask) * mask;
  float fog = smoothstep(0.8, 0.95, ragged);

  vec2 toRule = abs(fract(at / 64.0 + 0.5) - 0.5) * 64.0 / fwidth(at);
  float rule = clamp(1.1 - min(toRule.x, toRule.y), 0.0, 1.0);
  vec2 fromMiddle = abs(vUv - 0.5) * 2.0;
  float handled = smoothstep(0.75, 1.15, max(fromMiddle.x, fromMiddle.y) + stains * 0.12);
  float brown = 0.16 * stains + 0.035 * fibres + 0.2 * rule + 0.35 * handled + 0.9 * fog * (1.0 - fog);
  Show(vec4(vColor.rgb * mix(vec3(1.0), vec3(0.72, 0.6, 0.45), brown), vColor.a * fog));
}
#endif
