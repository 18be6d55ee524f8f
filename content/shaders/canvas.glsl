// What all shaders of the interface share: the corners of its triangles, and the mask that cuts them.
#ifdef VERTEX
layout(location = 0) in vec3 aPosition;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aColor;
layout(location = 4) in uint aPicture;
uniform mat4 uCanvasToClip;
out vec2 vPlace;
out vec2 vUv;
out vec4 vColor;
flat out int vPicture;

void main() {
  vPlace = aPosition.xy;
  vUv = aUv;
  vColor = aColor;
  vPicture = int(aPicture);
  gl_Position = uCanvasToClip * vec4(aPosition, 1.0);
}
#else
in vec2 vPlace;
in vec2 vUv;
in vec4 vColor;
out vec4 oColor;
uniform vec4 uClip;      // its lower left and upper right corner
uniform vec4 uSoftness;  // 1 / the width over which each edge fades
uniform sampler2D _MainTex;

void Show(vec4 color) {
  vec4 inside = clamp(vec4(vPlace - uClip.xy, uClip.zw - vPlace) * uSoftness, 0.0, 1.0);
  oColor = vec4(color.rgb, color.a * inside.x * inside.y * inside.z * inside.w);
}
#endif
