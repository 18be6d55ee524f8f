// What stands between the camera and the hero opens around him.
uniform vec4 _ClearSight;             // where he stands, and how wide the opening in leaves is there
uniform float _ClearSightInScenery;  // the same in what is solid: 0 while he is in full view

bool HidesHero(vec3 world, float ragged, float radius) {
  vec3 toHero = _ClearSight.xyz + vec3(0.0, 1.0, 0.0) - uEye.xyz, toHere = world - uEye.xyz, off = world - _ClearSight.xyz;
  float isHigh = clamp((off.y - 1.3) * 2.0, 0.0, 1.0);                                 // bushes at his feet stay,
  float isBefore = clamp(-dot(off.xz, normalize(toHero.xz)) * 1.2 - 0.2, 0.0, 1.0);    // and so does a wall behind him
  float apart = length(toHere * dot(toHero, toHero) / dot(toHere, toHero) - toHero);
  return apart < radius * isHigh * isBefore * (0.75 + 0.5 * ragged);
}
