// Behind everything: haze at the horizon, and the glow around the sun.
#include "frame.glsl"

#ifdef VERTEX
uniform mat4 uClipToWorld;
out vec3 vView;

void main() {  // one triangle over the whole view
  vec2 corner = vec2(float((gl_VertexID << 1) & 2), float(gl_VertexID & 2)) * 2.0 - 1.0;
  vec4 far = uClipToWorld * vec4(corner, 1.0, 1.0);
  vec4 near = uClipToWorld * vec4(corner, -1.0, 1.0);
  vView = far.xyz / far.w - near.xyz / near.w;
  gl_Position = vec4(corner, 1.0, 1.0);
}
#else
in vec3 vView;
out vec4 oColor;

void main() {
  vec3 view = normalize(vView);
  float height = max(view.y, 0.0);
  vec3 color = mix(uHorizon.rgb, uZenith.rgb, 1.0 - exp(-height * 4.2));
  color = mix(FogColor(view), color, smoothstep(-0.01, 0.16, view.y));

  float towardsSun = max(dot(view, -uSunDirection.xyz), 0.0);
  color = mix(color, uSunGlow.rgb, 0.5 * pow(towardsSun, 10.0));
  color += uSunGlow.rgb * (smoothstep(0.9990, 0.9995, towardsSun) + 0.35 * pow(towardsSun, 220.0));
  oColor = vec4(color, 1.0);
}
#endif
