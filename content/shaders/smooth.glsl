// The world onto the screen, with the steps of its edges blended away: where the picture changes sharply, colours are
// taken from along the edge.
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

float Bright(vec2 at) { return texture(_MainTex, at).g; }  // near enough

void main() {
  vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
  float a = Bright(vUv + pixel * vec2(-0.5, -0.5)), b = Bright(vUv + pixel * vec2(0.5, -0.5));
  float c = Bright(vUv + pixel * vec2(-0.5, 0.5)), d = Bright(vUv + pixel * vec2(0.5, 0.5));
  vec2 along = vec2(c + d - a - b, a + c - b - d);
  float contrast = max(max(a, b), max(c, d)) - min(min(a, b), min(c, d));
  along *= 1.0 / (min(abs(along.x), abs(along.y)) + 0.02);
  along = clamp(along, -2.0, 2.0) * pixel * (0.4 * smoothstep(0.03, 0.1, contrast));
  oColor = (texture(_MainTex, vUv - along) + texture(_MainTex, vUv + along)) * 0.5;
}
#endif
