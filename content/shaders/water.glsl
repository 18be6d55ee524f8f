// The sea. The alpha of the mesh's colours tells how deep it is: 0 at the shore, 1 where the ground is lost.
#include "lighting.glsl"

#ifdef VERTEX
out vec3 vWorld;
out float vDepth;
out vec3 vDeepColor;

void main() {
  vWorld = PlaceVertex(aPosition, vec3(0.0)).Position;
  vDepth = aColor.a;
  vDeepColor = aTint.rgb;
  gl_Position = uToClip * vec4(vWorld, 1.0);
}
#else
in vec3 vWorld;
in float vDepth;
in vec3 vDeepColor;
out vec4 oColor;
uniform vec4 _ShallowColor;
uniform float _WaveScale;
uniform float _Surf;  // how much foam it has
uniform float _Murk;  // how much it hides the ground where it is shallow

void main() {
  float time = uEye.w;
  vec2 at = vWorld.xz * _WaveScale;
  vec2 small = texture(uNoise, at * 0.11 + time * vec2(0.012, 0.017)).rg;
  vec2 large = texture(uNoise, at * 0.027 - time * vec2(0.006, 0.004)).rg;
  vec2 slope = ((small - 0.5) * 0.34 + (large - 0.5) * 0.22) / (1.0 + length(vWorld - uEye.xyz) * 0.006);
  vec3 normal = normalize(vec3(slope.x, 1.0, slope.y));
  vec3 view = ViewTo(vWorld);

  float depth = clamp(vDepth, 0.0, 1.0);
  vec3 body = ToLinear(mix(_ShallowColor.rgb, vDeepColor, smoothstep(0.05, 0.85, depth)));
  float sun = InSun(vWorld, vec3(0.0, 1.0, 0.0));
  vec3 light = body * (uSunPower.rgb * (0.3 + 0.4 * sun) + uSkyLight.rgb);

  // Sky in the water, more of it the flatter one looks; and the path of the sun.
  float flat1 = 1.0 - clamp(dot(normal, -view), 0.0, 1.0);
  float mirror = 0.03 + 0.42 * flat1 * flat1 * flat1 * flat1;
  vec3 up = reflect(view, normal);
  vec3 sky = ToLinear(mix(uHorizon.rgb, uZenith.rgb, smoothstep(0.0, 0.6, up.y)));
  light = mix(light, sky, mirror);
  float glitter = max(dot(up, -uSunDirection.xyz), 0.0);
  light += uSunPower.rgb * pow(glitter, 180.0) * 2.2 * sun;

  // Foam runs up the shore in bands.
  float run = depth * 26.0 - time * 0.55 + large.r * 5.0;
  float foam = smoothstep(0.62, 0.95, sin(run) * 0.5 + 0.5) * (1.0 - smoothstep(0.01, 0.06, depth)) * step(0.45, small.r + 0.12);
  foam = max(foam, 1.0 - smoothstep(0.0, 0.006, depth + (small.g - 0.5) * 0.01)) * _Surf;
  light = mix(light, uSunPower.rgb * (0.35 + 0.3 * sun) + uSkyLight.rgb * 0.6, foam * 0.85);
  float alpha = mix(_Murk, 0.97, smoothstep(0.0, 0.45, depth));
  oColor = vec4(InFog(ToneMapped(light), vWorld), max(max(alpha, mirror), foam * 0.9));
}
#endif
