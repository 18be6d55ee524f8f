// The vertices of meshes and of what is made for one camera. Includes frame.glsl.
#include "frame.glsl"

#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aNormal;  // custom values of what is made for one camera
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
#ifdef SKINNED
layout(location = 4) in uvec4 aBones;
layout(location = 5) in vec4 aWeights;
uniform highp sampler2D uBones;  // three pixels a bone: the rows of its matrix
#endif
layout(location = 6) in vec4 aRow0;
layout(location = 7) in vec4 aRow1;
layout(location = 8) in vec4 aRow2;
layout(location = 9) in vec4 aTint;    // _BaseColor
layout(location = 10) in vec4 aExtra;  // first bone, receives shadows; of grass its tiling and offset

struct Placed {
  vec3 Position, Normal;
};

#ifdef SKINNED
void AddBone(uint bone, float weight, inout vec4 row0, inout vec4 row1, inout vec4 row2) {
  int at = (int(aExtra.x) + int(bone)) * 3;
  ivec2 pixel = ivec2(at % 768, at / 768);
  row0 += texelFetch(uBones, pixel, 0) * weight;
  row1 += texelFetch(uBones, pixel + ivec2(1, 0), 0) * weight;
  row2 += texelFetch(uBones, pixel + ivec2(2, 0), 0) * weight;
}
#endif

Placed PlaceVertex(vec3 position, vec3 normal) {
#ifdef SKINNED
  vec4 row0 = vec4(0.0), row1 = vec4(0.0), row2 = vec4(0.0);
  AddBone(aBones.x, aWeights.x, row0, row1, row2);
#ifdef SMOOTH_SKIN
  AddBone(aBones.y, aWeights.y, row0, row1, row2);
  AddBone(aBones.z, aWeights.z, row0, row1, row2);
  AddBone(aBones.w, aWeights.w, row0, row1, row2);
#endif
#else
  vec4 row0 = aRow0, row1 = aRow1, row2 = aRow2;
#endif
  vec4 p = vec4(position, 1.0);
  return Placed(vec3(dot(row0, p), dot(row1, p), dot(row2, p)),
                vec3(dot(row0.xyz, normal), dot(row1.xyz, normal), dot(row2.xyz, normal)));
}
#endif
