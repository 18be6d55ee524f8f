// What stands between the camera and the hero opens around him, and around those who fight him.
uniform vec4 _ClearSight;             // where he stands, and how wide the opening in leaves is there
uniform float _ClearSightInScenery;  // the same in scenery: wider while something solid hides him
uniform vec4 _FoesInSight[4];        // where they stand, and how wide the opening is there; 0: nobody

float Apart(vec3 place, vec3 world) {  // as the camera sees it, in metres at that place
  vec3 toPlace = place + vec3(0.0, 1.0, 0.0) - uEye.xyz, toHere = world - uEye.xyz;
  return length(toHere * dot(toPlace, toPlace) / dot(toHere, toPlace) - toPlace);
}

bool Hides(vec3 place, vec3 world, float ragged, float radius) {
  vec3 off = world - place;
  float isHigh = clamp((off.y - 1.3) * 2.0, 0.0, 1.0);  // bushes at his feet stay, and so does a wall behind him
  float isBefore = clamp(-dot(off.xz, normalize(place.xz - uEye.xz)) * 1.2 - 0.2, 0.0, 1.0);
  return Apart(place, world) < radius * isHigh * isBefore * (0.75 + 0.5 * ragged);
}

bool HidesFight(vec3 world, float ragged, float radius) {
  if (Hides(_ClearSight.xyz, world, ragged, radius)) return true;
  for (int i = 0; i < 4; ++i)
    if (_FoesInSight[i].w > 0.0 && Hides(_FoesInSight[i].xyz, world, ragged, _FoesInSight[i].w)) return true;
  return false;
}

// Leaves that aren't drawn would still shade what is seen between them: there the sun reaches it as if it stood outside.
vec3 OutOfOpenedLeaves(vec3 world) {
  return world - uSunDirection.xyz * 8.0 * min(_ClearSight.w, 1.0) * smoothstep(5.0, 3.0, Apart(_ClearSight.xyz, world));
}
