// How much a sprite's mask lets be seen of it there.
#ifdef MASKED
uniform sampler2D _MaskMap;
uniform vec4 _MaskMap_ST;
uniform mat4 _ToMask;     // from the world to shares of the mask
uniform float _MaskSide;  // 1: what it covers is seen, 0: the rest

float Masked(vec3 world) {
  vec2 at = (_ToMask * vec4(world, 1.0)).xy;
  vec2 within = step(abs(at - 0.5), vec2(0.5));
  float covered = within.x * within.y * texture(_MaskMap, at * _MaskMap_ST.xy + _MaskMap_ST.zw).a;
  return mix(1.0 - covered, covered, _MaskSide);
}
#else
float Masked(vec3 world) { return 1.0; }
#endif
