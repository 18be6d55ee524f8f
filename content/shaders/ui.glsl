// The interface: pictures and text, cut at the edges of their mask.
#include "canvas.glsl"
#ifndef VERTEX
uniform vec4 _Color;
flat in int vPicture;
#include "mask.glsl"

#ifdef PICTURES
uniform sampler2D uMorePictures[7];

vec4 Picture() {  // all pixels of a triangle take the same way
  switch (vPicture) {
    case 0: return texture(_MainTex, vUv);
    case 1: return texture(uMorePictures[0], vUv);
    case 2: return texture(uMorePictures[1], vUv);
    case 3: return texture(uMorePictures[2], vUv);
    case 4: return texture(uMorePictures[3], vUv);
    case 5: return texture(uMorePictures[4], vUv);
    case 6: return texture(uMorePictures[5], vUv);
    case 7: return texture(uMorePictures[6], vUv);
  }
  return vec4(1.0);
}
#else
vec4 Picture() { return vPicture == 0 ? texture(_MainTex, vUv) : vec4(1.0); }
#endif

void main() {
  vec4 color = vColor * _Color * Picture();
  Show(vec4(color.rgb, color.a * Masked(vec3(vPlace, 0.0))));
}
#endif
