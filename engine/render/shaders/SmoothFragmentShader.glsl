// Smooths edges: blends each pixel with its neighbours along the edge, from further away the flatter the steps are. It
// costs a third of 4x multisampling, and no memory.
#define FARTHEST .5  // texels
#define FAINT .5     // contrast below which edges are smoothed less and less
#define NONE .03     // contrast below which they aren't smoothed at all
uniform sampler2D picture;
uniform vec2 window;

float light(ivec2 at) {
    vec4 c = texelFetch(picture, at, 0);
    return c.x + c.y;
}

void main() {
    vec2 size = vec2(textureSize(picture, 0)), at = vec2(gl_FragCoord) / window;
    ivec2 here = ivec2(at * size), x = ivec2(1, 0), y = ivec2(0, 1);
    vec2 gradient = vec2(light(here + x) - light(here - x), light(here + y) - light(here - y));
    result = texelFetch(picture, here, 0);
    if (max(abs(gradient.x), abs(gradient.y)) > NONE || size.x != window.x) {
        vec2 steps = vec2(-gradient.y, gradient.x) / max(4. * min(abs(gradient.x), abs(gradient.y)), FAINT);
        vec2 along = clamp(steps, -FARTHEST, FARTHEST) / size;
        result = .5 * (texture(picture, at + along) + texture(picture, at - along));
    }
}
