// How blades give way to the wind, and to whoever walks through them.
uniform vec4 _GrassBenders[10];  // their places; w is 0 in a slot that nobody has

vec3 Bent(vec3 world, vec3 root, float high) {
  const float Reach = 1.1;
  float wind = uEye.w * 1.7 + root.x * 0.35 + root.z * 0.27;
  vec2 push = vec2(sin(wind) + 0.4 * sin(wind * 2.3), cos(wind * 0.7)) * 0.13;
  for (int i = 0; i < 10; ++i) {
    vec3 away = root - _GrassBenders[i].xyz;
    push += normalize(away.xz + 0.0001) * clamp(1.0 - length(away) / Reach, 0.0, 1.0) * 1.5 * _GrassBenders[i].w;
  }
  push /= max(length(push), 1.0);
  return world + vec3(push.x, -0.5 * dot(push, push), push.y) * high;
}
