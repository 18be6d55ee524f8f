// Polished: shows the sky, or the picture that was baked for it as a panorama.
#include "lighting.glsl"

#ifdef VERTEX
out vec3 vWorld;
out vec3 vNormal;
out vec4 vColor;

void main() {
  Placed placed = PlaceVertex(aPosition, aNormal.xyz);
  vWorld = placed.Position;
  vNormal = placed.Normal;
  vColor = vec4(ToLinear(aColor.rgb * aTint.rgb), aColor.a);
  gl_Position = uToClip * vec4(placed.Position, 1.0);
}
#else
in vec3 vWorld;
in vec3 vNormal;
in vec4 vColor;
out vec4 oColor;
uniform sampler2D _MirrorCube;
uniform vec4 _MirrorCube_HDR;
uniform float _UseMirrorCube;

void main() {
  vec3 normal = normalize(vNormal), view = ViewTo(vWorld), back = reflect(view, normal);
  vec3 sky = ToLinear(mix(mix(uFogColor.rgb, uHorizon.rgb, 0.5), uZenith.rgb, smoothstep(0.0, 0.7, back.y)));
  vec2 around = vec2(atan(back.x, back.z) * 0.15915494 + 0.5, asin(clamp(back.y, -1.0, 1.0)) * 0.31830989 + 0.5);
  vec3 baked = ToLinear(textureLod(_MirrorCube, around, 0.0).rgb) * _MirrorCube_HDR.x;
  Surface s = Surface(vColor.rgb * 0.25, normal, vColor.a, 0.8, vec4(1.0, 1.0, 1.0, 0.5), 1.0);
  vec3 light = Lit(s, vWorld) + mix(sky, baked, step(0.5, _UseMirrorCube)) * vColor.rgb * 0.85;
  oColor = vec4(InFog(ToneMapped(light), vWorld), 1.0);
}
#endif
