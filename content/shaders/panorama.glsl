// Copies one side of a cube to its place in a panorama, and leaves the rest of that as it is.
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
uniform mat4 _ToSide;  // from the world to the camera that saw the side

void main() {
  vec2 angles = (vUv - 0.5) * vec2(6.2831853, 3.1415927);
  vec3 way = mat3(_ToSide) * vec3(sin(angles.x) * cos(angles.y), sin(angles.y), cos(angles.x) * cos(angles.y));
  if (max(abs(way.x), abs(way.y)) > way.z * 1.001) discard;
  oColor = vec4(textureLod(_MainTex, way.xy / way.z * 0.5 + 0.5, 0.0).rgb, 1.0);
}
#endif
