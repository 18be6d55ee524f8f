// A print in the ground: shade in its dent, and light on the side of its rim that faces the sun.
// Its height map is dark in the dent, bright on the rim and clear around it.
#include "surface.glsl"

#ifdef VERTEX
uniform float _ViewBias;
uniform float _Frames;  // side by side in the height map; u counts them
out vec3 vWorld;
out vec2 vUv;
out vec4 vColor;
out vec4 vShape;

void main() {
  vWorld = PlaceVertex(aPosition, vec3(0.0)).Position;
  vUv = vec2(aUv.x / _Frames, aUv.y);
  vColor = aColor;
  vShape = aNormal;
  gl_Position = uToClip * vec4(vWorld - ViewTo(vWorld) * (0.03 + _ViewBias), 1.0);  // above the ground that it lies on
}
#else
in vec3 vWorld;
in vec2 vUv;
in vec4 vColor;  // the ground's, halved
in vec4 vShape;  // depth, rim, how hard the floor is trodden, how crumbly it is; of a stain only w, its strength
out vec4 oColor;
uniform float _Stain;
uniform float _Wet;
uniform vec4 _BitsScale;  // of the crumbs
uniform sampler2D _HeightMap;
uniform highp sampler2D uNoise;

float HeightOf(vec4 texel) { return texel.a * mix(-vShape.x, vShape.y * 0.5, texel.r); }

// How far the picture goes on where the ground goes on by a metre towards the sun.
vec2 TowardsSun() {
  vec3 alongX = dFdx(vWorld), alongY = dFdy(vWorld), normal = cross(alongX, alongY);
  vec2 onScreen = vec2(dot(cross(alongY, normal), uSunDirection.xyz), dot(cross(normal, alongX), uSunDirection.xyz));
  onScreen /= -max(dot(normal, normal), 1e-20);
  return dFdx(vUv) * onScreen.x + dFdy(vUv) * onScreen.y;
}

void main() {
  vec4 here = texture(_HeightMap, vUv);
  float crumbs = texture(uNoise, vUv * _BitsScale.rg + vWorld.xz * 0.13).r;
  float dent = here.a * (1.0 - here.r);
  float relief = HeightOf(here) - HeightOf(texture(_HeightMap, vUv + TowardsSun() * 0.03));
  relief *= min(here.a * 4.0, 1.0) * (1.0 - _Stain);

  float trodden = mix(vShape.z * (1.0 - vShape.w * crumbs), vShape.w * (0.6 + 0.8 * crumbs), _Stain);
  float dark = clamp(dent * trodden + max(-relief, 0.0) * 0.55, 0.0, 1.0);
  float bright = clamp(relief * mix(0.5, 0.7, _Wet), 0.0, 1.0);
  vec3 daylight = ToScreen(uSunPower.rgb * 0.45 + uSkyLight.rgb);
  vec3 lit = mix(vColor.rgb * 3.0, uHorizon.rgb * 0.7, _Wet * 0.6);  // wet mud reflects the sky
  vec3 color = mix(vColor.rgb * mix(1.0, 0.6, _Wet), lit, bright / max(bright + dark, 0.001)) * daylight;
  oColor = vec4(InFog(min(color, 1.0), vWorld), min(dark + bright, 1.0) * vColor.a);
}
#endif
