// Eaten away by embers, from 0 to 1; _NoiseStep does the same for what turns into stone.
#include "lighting.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
out vec3 vPattern;
out vec4 vColor;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
  vPattern = aPosition;  // it stays on the body
  vColor = vec4(ToLinear(aColor.rgb * aTint.rgb), aColor.a);
  gl_Position = uToClip * vec4(placed.Position, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in vec3 vPattern;
in vec4 vColor;
out vec4 oColor;
uniform vec4 _EmissionColor;
uniform float _dissolve;
uniform float _NoiseStep;

void main() {
  vec2 at = vPattern.xy * vec2(0.31, 0.23) + vPattern.z * 0.27;
  float grain = texture(uNoise, at).r * 0.65 + texture(uNoise, at * 3.7).g * 0.35;
  float gone = max(_dissolve, _NoiseStep) * 1.12 - 0.06;
  if (grain < gone) discard;
  float ember = 1.0 - smoothstep(0.0, 0.09, grain - gone);
  Surface s = Surface(vColor.rgb * (1.0 - 0.7 * ember), normalize(vNormal), vColor.a, 0.0, vec4(1.0, 1.0, 1.0, 0.3), 1.0);
  vec3 light = Lit(s, vWorld) + ToLinear(_EmissionColor.rgb) * (ember * 3.0 * step(0.001, gone + 0.06));
  oColor = vec4(InFog(ToneMapped(light), vWorld), 1.0);
}
#endif
