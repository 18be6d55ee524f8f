// One picture into another.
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

void main() { oColor = texture(_MainTex, vUv) * _Color; }
#endif
