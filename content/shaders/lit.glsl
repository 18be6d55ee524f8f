#include "lighting.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
#ifdef TEXTURED
out vec2 vUv;
#endif
out vec4 vColor;
out vec2 vAlphaShadow;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
#ifdef TEXTURED
  vUv = aUv;
#endif
  vColor = vec4(ToLinear(aColor.rgb * aTint.rgb), aColor.a);
  vAlphaShadow = vec2(aTint.a, aExtra.y);
  gl_Position = uToClip * vec4(placed.Position, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
#ifdef TEXTURED
in vec2 vUv;
#endif
in vec4 vColor;
in vec2 vAlphaShadow;
out vec4 oColor;
uniform vec4 _EmissionColor;
uniform vec4 _RimColor;
uniform vec4 _Coat;  // a colour in place of the paint, as far as its alpha says
uniform float _Smoothness;
uniform float _Haze;  // how much of the fog it takes
#ifdef TEXTURED
uniform sampler2D _BaseMap;
uniform vec4 _BaseMap_ST;
#endif
#ifdef OPENS_FOR_HERO
#include "clear_sight.glsl"
uniform float _UnderLeaves;  // 1 for trunks
#endif

void main() {
  vec3 normal = normalize(vNormal);
  vec3 color = vColor.rgb;
  float alpha = vAlphaShadow.x;
#ifdef TEXTURED
  vec4 picture = texture(_BaseMap, vUv * _BaseMap_ST.xy + _BaseMap_ST.zw);
  color *= ToLinear(picture.rgb);
  alpha *= picture.a;
#endif
  color = mix(color, ToLinear(_Coat.rgb), _Coat.a);
  // Faint brush strokes, larger and smaller ones, so that wide plain faces live.
  vec2 strokes = textureLod(uNoise, (vWorld.xz + vWorld.y * vec2(0.6, -0.35)) * 0.085, 1.0).rg;
  color *= 0.84 + 0.19 * strokes.x + 0.13 * strokes.y;
#ifdef OF_ROCK
  vec3 facet = normalize(cross(dFdx(vWorld), dFdy(vWorld)));
  normal = facet * sign(dot(facet, normal));
  float layer = fract(vWorld.y * 1.15 + strokes.x * 2.4);
  color *= 0.93 + 0.14 * smoothstep(0.0, 0.25, layer) * (1.0 - 0.5 * layer);
#endif
#ifdef OPENS_FOR_HERO
  if (HidesFight(vWorld, strokes.y, _ClearSightInScenery)) discard;
  vec3 lit = mix(vWorld, OutOfOpenedLeaves(vWorld), _UnderLeaves);
#else
  vec3 lit = vWorld;
#endif

  Surface s = Surface(color, normal, vColor.a, _Smoothness, vec4(ToLinear(_RimColor.rgb), _RimColor.a), vAlphaShadow.y);
  vec3 light = Lit(s, lit) + ToLinear(_EmissionColor.rgb) * _EmissionColor.a;
  vec3 clear = ToneMapped(light);
  oColor = vec4(mix(clear, InFog(clear, vWorld), _Haze), alpha);
}
#endif
