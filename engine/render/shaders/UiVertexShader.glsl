layout(location = 0) in vec2 corner;
layout(location = 1) in vec2 texelPlace;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec4 clipPlace;
layout(location = 4) in float pageNumber;
uniform mat4 toClip;

void main() {
    at = corner;
    texel = texelPlace;
    color = tint;
    clip = clipPlace * .25;
    page = pageNumber;
    gl_Position = toClip * vec4(corner, 0, 1);
}
