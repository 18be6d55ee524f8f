// A band along the shore. x of the texture coordinates runs from 0 at the land to 1 out on the water.
#include "lighting.glsl"

#ifdef VERTEX
out vec3 vWorld;
out float vOut;

void main() {
  vWorld = PlaceVertex(aPosition, vec3(0.0)).Position;
  vOut = aUv.x;
  gl_Position = uToClip * vec4(vWorld, 1.0);
}
#else
in vec3 vWorld;
in float vOut;
out vec4 oColor;

void main() {
  vec2 noise = textureLod(uNoise, vWorld.xz * 0.07 + uEye.w * 0.008, 0.0).rg;
  float swell = sin(uEye.w * 0.9 + noise.r * 9.0);
  float reach = vOut + (noise.g - 0.5) * 0.45;
  float rim = 1.0 - smoothstep(0.16, 0.22, reach - swell * 0.08);
  float wave = (1.0 - smoothstep(0.03, 0.07, abs(reach - 0.58 - swell * 0.2))) * (0.55 - 0.35 * swell);
  vec3 light = uSunPower.rgb * (0.3 + 0.35 * InSun(vWorld, vec3(0.0, 1.0, 0.0))) + uSkyLight.rgb;
  oColor = vec4(InFog(ToneMapped(light), vWorld), max(rim * 0.85, wave) * (1.0 - smoothstep(0.85, 1.0, vOut)));
}
#endif
