// A print in the ground: darker where it is deep. Custom values: how wet it is, how fresh, and its frame.
#include "surface.glsl"

#ifdef VERTEX
uniform float _ViewBias;
uniform vec4 _Frames;  // columns and rows of the picture
out vec3 vWorld;
out vec2 vUv;
out vec4 vColor;
out vec2 vWetFresh;

void main() {
  vWorld = PlaceVertex(aPosition, vec3(0.0)).Position;
  float frame = floor(aNormal.z + 0.5);
  vec2 cell = vec2(mod(frame, max(_Frames.x, 1.0)), floor(frame / max(_Frames.x, 1.0)));
  vUv = (aUv + cell) / max(_Frames.xy, vec2(1.0));
  vColor = aColor * aTint;
  vWetFresh = aNormal.xy;
  gl_Position = uToClip * vec4(vWorld - ViewTo(vWorld) * _ViewBias, 1.0);  // above the ground that it lies on
}
#else
in vec3 vWorld;
in vec2 vUv;
in vec4 vColor;
in vec2 vWetFresh;
out vec4 oColor;
uniform vec4 _Stain;
uniform float _Wet;
uniform float _BitsScale;
uniform sampler2D _HeightMap;

void main() {
  float depth = texture(_HeightMap, vUv).a * _BitsScale;
  float wet = clamp(_Wet + vWetFresh.x, 0.0, 1.0);
  vec3 color = _Stain.rgb * mix(1.0, 0.55, wet);
  oColor = vec4(InFog(color, vWorld), clamp(depth * _Stain.a * vColor.a * (1.0 + 0.4 * wet), 0.0, 1.0));
}
#endif
