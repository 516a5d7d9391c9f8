layout(location = 0) in vec3 at;
layout(location = 1) in vec2 texelPlace;
layout(location = 2) in vec4 tint;
uniform mat4 toClip;

void main() { texel = texelPlace, color = tint, gl_Position = toClip * vec4(at, 1); }
