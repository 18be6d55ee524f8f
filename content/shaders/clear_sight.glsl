// What stands between the camera and the hero opens around him.
uniform vec4 _ClearSight;             // where he stands, and how wide the opening in leaves is there
uniform float _ClearSightInScenery;  // the same in what is solid: 0 while he is in full view

float ApartFromHero(vec3 world) {  // as the camera sees it, in metres where he stands
  vec3 toHero = _ClearSight.xyz + vec3(0.0, 1.0, 0.0) - uEye.xyz, toHere = world - uEye.xyz;
  return length(toHere * dot(toHero, toHero) / dot(toHere, toHero) - toHero);
}

bool HidesHero(vec3 world, float ragged, float radius) {
  vec3 off = world - _ClearSight.xyz;
  float isHigh = clamp((off.y - 1.3) * 2.0, 0.0, 1.0);  // bushes at his feet stay, and so does a wall behind him
  float isBefore = clamp(-dot(off.xz, normalize(_ClearSight.xz - uEye.xz)) * 1.2 - 0.2, 0.0, 1.0);
  return ApartFromHero(world) < radius * isHigh * isBefore * (0.75 + 0.5 * ragged);
}
