// One round of a blur; several, into ever smaller pictures and back, make a wide one.
#ifdef VERTEX
out vec2 vUv;

void main() {
  vUv = vec2(float((gl_VertexID << 1) & 2), float(gl_VertexID & 2));
  gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 vUv;
out vec4 oColor;
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Radius;  // in pixels of the source

void main() {
  vec2 step = _Radius / vec2(textureSize(_MainTex, 0));
  vec4 sum = texture(_MainTex, vUv) * 0.25;
  for (int i = 0; i < 4; ++i) {
    vec2 side = vec2(float(i & 1), float(i >> 1)) * 2.0 - 1.0;
    sum += texture(_MainTex, vUv + side * step) * 0.125;
    sum += texture(_MainTex, vUv + vec2(side.x, side.y) * (side.x == side.y ? vec2(1.6, 0.0) : vec2(0.0, 1.6)) * step) * 0.0625;
  }
  oColor = sum * _Color;
}
#endif
