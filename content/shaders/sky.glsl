// Behind everything: haze at the horizon, clouds, and the glow around the sun.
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
uniform highp sampler2D uNoise;
uniform float _Clouds;

void main() {
  vec3 view = normalize(vView);
  float height = max(view.y, 0.0);
  vec3 color = mix(uHorizon.rgb, uZenith.rgb, 1.0 - exp(-height * 4.2));
  color = mix(FogColor(view), color, smoothstep(-0.01, 0.16, view.y));

  float towardsSun = max(dot(view, -uSunDirection.xyz), 0.0);
  color = mix(color, uSunGlow.rgb, 0.5 * pow(towardsSun, 10.0));
  color += uSunGlow.rgb * (smoothstep(0.9990, 0.9995, towardsSun) + 0.35 * pow(towardsSun, 220.0));

  // Clouds lie in a flat layer; their lower sides take the colour of the haze.
  vec2 at = view.xz / (height + 0.18) * 0.10 + uEye.w * 0.0011;
  float shape = texture(uNoise, at).r * 0.62 + texture(uNoise, at * 2.9 + 0.37).r * 0.27 + texture(uNoise, at * 7.3).g * 0.11;
  float lit = texture(uNoise, at - uSunDirection.xz * 0.02).r;
  float cloud = smoothstep(0.60 - 0.16 * _Clouds, 0.70, shape) * smoothstep(0.02, 0.16, height);
  vec3 white = mix(mix(uHorizon.rgb, uZenith.rgb, 0.25), vec3(1.0, 0.985, 0.95), smoothstep(0.75, 0.35, lit * shape + 0.12));
  oColor = vec4(mix(color, white, cloud * 0.85), 1.0);
}
#endif
