// Sun, sky and lamps on a surface. Includes surface.glsl.
#include "surface.glsl"

#ifndef VERTEX
uniform highp sampler2DShadow uSunShadow;
uniform highp sampler2DShadow uSkyShadow;
uniform highp sampler2D uNoise;

float InSun(vec3 world, vec3 normal) {
#ifdef SUN_SHADOWS
  // A little way along the normal, else faces that the sun only grazes are striped.
  vec3 at = (uToSunShadow * vec4(world + normal * (uShadowPixel.y * 1.4 + 0.02), 1.0)).xyz * 0.5 + 0.5;
  at.z -= 0.0006;
#ifdef SOFT_SHADOWS
  float step = uShadowPixel.x;
  float lit = texture(uSunShadow, vec3(at.xy + vec2(-0.4, -1.3) * step, at.z)) +
              texture(uSunShadow, vec3(at.xy + vec2(1.3, -0.4) * step, at.z)) +
              texture(uSunShadow, vec3(at.xy + vec2(0.4, 1.3) * step, at.z)) +
              texture(uSunShadow, vec3(at.xy + vec2(-1.3, 0.4) * step, at.z));
  lit *= 0.25;
#else
  float lit = texture(uSunShadow, at);
#endif
  vec2 edge = abs(at.xy * 2.0 - 1.0);
  float inside = clamp((1.0 - max(edge.x, edge.y)) * 8.0, 0.0, 1.0);
  return mix(1.0, lit, inside * uSunDirection.w);
#else
  return 1.0;
#endif
}

// How much of the sky's light reaches a point: things darken the ground under and around them.
float OpenToSky(vec3 world, vec3 normal) {
#ifdef SUN_SHADOWS
  vec3 at = (uToSkyShadow * vec4(world + normal * 0.35 + vec3(0.0, 0.12, 0.0), 1.0)).xyz * 0.5 + 0.5;
  float step = uShadowPixel.z * 0.6 / uShadowPixel.w;  // 0.6 metres
  float lit = texture(uSkyShadow, vec3(at.xy + vec2(-0.35, -0.95) * step, at.z)) +
              texture(uSkyShadow, vec3(at.xy + vec2(0.95, -0.35) * step, at.z)) +
              texture(uSkyShadow, vec3(at.xy + vec2(0.35, 0.95) * step, at.z)) +
              texture(uSkyShadow, vec3(at.xy + vec2(-0.95, 0.35) * step, at.z));
  vec2 edge = abs(at.xy * 2.0 - 1.0);
  float inside = clamp((1.0 - max(edge.x, edge.y)) * 4.0, 0.0, 1.0);
  return mix(1.0, lit * 0.25, inside);
#else
  return 1.0;
#endif
}

vec3 FromLamps(vec3 world, vec3 normal) {
  vec3 sum = vec3(0.0);
#ifdef LAMPS
  for (int i = 0; i < int(uLightCount.x); ++i) {
    vec3 way = uLightPlaces[i].xyz - world;
    float far = length(way) * uLightPlaces[i].w;
    way = normalize(way);
    float near = clamp(1.0 - far * far, 0.0, 1.0);
    float cone = clamp((dot(-way, uLightDirections[i].xyz) - uLightPowers[i].w) * uLightDirections[i].w, 0.0, 1.0);
    sum += uLightPowers[i].rgb * (near * near * cone * max(dot(normal, way) * 0.8 + 0.2, 0.0));
  }
#endif
  return sum;
}

struct Surface {
  vec3 Color;      // linear
  vec3 Normal;
  float Open;      // to the sky, as its mesh tells
  float Smooth;
  vec4 Rim;        // linear; alpha: how strong
  float Shadowed;  // whether it takes shadows
};

vec3 Lit(Surface s, vec3 world) {
  vec3 view = ViewTo(world);
  float facing = dot(s.Normal, -uSunDirection.xyz);
  float sun = mix(1.0, InSun(world, s.Normal), s.Shadowed);
  float open = s.Open * mix(1.0, OpenToSky(world, s.Normal), 0.62 * s.Shadowed);

  // Like clay: light creeps a little around the edge of the day side.
  float day = clamp(facing * 0.88 + 0.12, 0.0, 1.0) * sun;
  float up = s.Normal.y * 0.5 + 0.5;
  vec3 light = uSunPower.rgb * day + mix(uGroundLight.rgb, uSkyLight.rgb, up) * open + FromLamps(world, s.Normal);
  vec3 result = s.Color * light;

  // The sky shines past the edges, most where the sun stands behind them: figures part from what is behind.
  float edge = 1.0 - clamp(dot(s.Normal, -view), 0.0, 1.0);
  edge *= edge * edge;
  float behind = clamp(dot(view, -uSunDirection.xyz) * 0.5 + 0.5, 0.0, 1.0);
  result += s.Rim.rgb * (uSkyLight.rgb * 0.9 + uSunPower.rgb * (0.35 * behind * sun)) * (edge * s.Rim.a * open);

  vec3 halfway = normalize(-uSunDirection.xyz - view);
  float shine = max(dot(s.Normal, halfway), 0.0);
  shine = pow(shine, 6.0 + 90.0 * s.Smooth) * s.Smooth * sun;
  return result + uSunPower.rgb * mix(vec3(0.6), s.Color * 2.0, 0.7) * shine;
}
#endif
