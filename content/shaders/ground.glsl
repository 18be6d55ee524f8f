// The land. x of the texture coordinates is the weight of a cover, which shows above a half; y is its GroundPattern.
#include "lighting.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
out vec4 vColor;
out float vWeight;
flat out int vPattern;

void main() {
  vWorld = PlaceVertex(aPosition, vec3(0.0)).Position;
  vNormal = aNormal.xyz;
  vColor = vec4(ToLinear(aColor.rgb), aColor.a);
  vWeight = aUv.x;
  vPattern = int(aUv.y + 0.5);
  gl_Position = uToClip * vec4(vWorld, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in vec4 vColor;
in float vWeight;
flat in int vPattern;
out vec4 oColor;

const int Turf = 0, Earth = 1, Sand = 2, Furrows = 3, Cobbles = 4, Slabs = 5;

vec2 Chance(vec2 cell) {
  vec3 p = fract(cell.xyx * vec3(0.1031, 0.103, 0.0973));
  p += dot(p, p.yzx + 33.33);
  return fract((p.xx + p.yz) * p.zy);
}

// Stones in rows, each of them shifted. x: metres to the nearest joint; y and z: chance, for each stone its own.
vec3 Masonry(vec2 at, vec2 size, float rounding, out vec2 toMiddle) {
  vec2 place = at / size;
  place.x += Chance(vec2(floor(place.y), 7.0)).x;
  toMiddle = (0.5 - fract(place)) * size;
  vec2 corner = (abs(fract(place) - 0.5) - 0.5) * size + rounding;
  return vec3(rounding - length(max(corner, 0.0)) - min(max(corner.x, corner.y), 0.0), Chance(floor(place)));
}

float Pebbles(vec2 at, float share) {  // light on top, dark at the side that looks away from the sun
  vec2 chance = Chance(floor(at));
  vec2 off = fract(at) - 0.3 - 0.4 * chance.yx;
  float inside = 1.0 - smoothstep(0.0, 0.05, length(off * vec2(1.0, 1.25)) - 0.07 - 0.13 * chance.y);
  return inside * step(chance.x, share) * (0.1 + dot(off, vec2(2.6, -1.6)));
}

void main() {
  vec2 at = vWorld.xz;
  vec2 large = textureLod(uNoise, at * 0.043, 0.0).rg - 0.5;
  vec2 small = textureLod(uNoise, at * 0.19 + vWorld.y * 0.05, 0.0).rg - 0.5;
  vec3 facet = normalize(cross(dFdy(vWorld), dFdx(vWorld)));
  vec2 weightSlope = vec2(dFdx(vWeight), dFdy(vWeight)) * inverse(mat2(dFdx(at), dFdy(at)));  // by metres
  vec3 normal = normalize(vNormal);
  float edge = vWeight + clamp(large.y * 0.55 + small.y * 0.3, -0.28, 0.28);
  float shade = 1.0 + large.x * 0.16;

  if (vPattern == Turf) {
    shade += 0.11 * smoothstep(-0.02, 0.02, large.y + small.y * 0.35) + small.y * 0.22 - 0.05;
  } else if (vPattern == Earth) {
    shade += large.y * 0.24 + small.y * 0.14 + Pebbles(at * 2.3, 0.22);
  } else if (vPattern == Sand) {
    float ripple = sin(at.y * 7.0 + at.x * 2.5 + large.y * 9.0 + large.x * 26.0);
    shade += ripple * (0.035 + large.x * 0.1) + small.y * 0.07 + Pebbles(at * 1.7, 0.05);
  } else if (vPattern == Furrows) {
    float furrow = at.y * 6.283 + large.y * 1.5;
    shade += sin(furrow) * 0.16 + small.y * 0.25;
    normal = normalize(normal + vec3(0.0, 0.0, cos(furrow) * 0.3));
  } else if (vPattern == Cobbles || vPattern == Slabs) {
    vec2 toMiddle;
    vec3 stone = vPattern == Cobbles ? Masonry(at + small.xx * 0.3, vec2(0.62, 0.46), 0.17, toMiddle)
                                     : Masonry(at + small.xx * 0.05, vec2(1.25, 0.8), 0.07, toMiddle);
    shade *= (0.88 + 0.22 * stone.y + small.y * 0.12) * mix(0.58, 1.0, smoothstep(0.005, 0.045, stone.x));
    // At its edge whole stones are there or missing.
    edge = step(0.5, vWeight + clamp(dot(weightSlope, toMiddle) + (stone.z - 0.5) * 0.25, -0.34, 0.34));
  } else {
    float layer = vWorld.y * 1.15 + large.x * 1.6 + small.x * 0.25;
    float steepness = 1.0 - smoothstep(0.75, 0.95, normal.y);
    shade += steepness * ((Chance(vec2(floor(layer), 3.0)).x - 0.5) * 0.3 + smoothstep(0.0, 0.2, fract(layer)) * 0.2 - 0.16);
    shade += small.y * 0.16 + (1.0 - steepness) * Pebbles(at * 1.9, 0.3);
    normal = normalize(mix(normal, facet * sign(facet.y), 0.85));
  }

  float alpha = smoothstep(0.47, 0.53, edge);
  shade *= mix(0.86, 1.0, smoothstep(0.5, 0.66, edge));  // a darker seam, as where turf overhangs a road
  Surface s = Surface(vColor.rgb * shade, normal, vColor.a, 0.0, vec4(0.0), 1.0);
  oColor = vec4(InFog(ToneMapped(Lit(s, vWorld)), vWorld), alpha);
}
#endif
