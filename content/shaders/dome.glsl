// A shield of light around somebody.
#include "surface.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
out float vHeight;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
  vHeight = aPosition.y;
  gl_Position = uToClip * vec4(placed.Position, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in float vHeight;
out vec4 oColor;
uniform vec4 _ShieldColor;
uniform vec4 _FresnelColor2;
uniform vec4 _IntersectionColor;
uniform float _FresnelScale2;

void main() {
  float edge = pow(1.0 - abs(dot(normalize(vNormal), -ViewTo(vWorld))), max(_FresnelScale2, 0.1));
  float foot = 1.0 - smoothstep(0.0, 0.12, abs(vHeight));  // where it meets the ground
  float wave = 0.85 + 0.15 * sin(vHeight * 14.0 - uEye.w * 2.5);
  vec4 color = mix(_ShieldColor, _FresnelColor2, edge);
  color = mix(color, _IntersectionColor, foot * 0.6);
  oColor = vec4(InFog(color.rgb, vWorld), color.a * wave);
}
#endif
