// Light reflected by the ground onto objects above it, and how much sky is visible at each place. The number of steps
// is an input, so that compilers don't unroll the loops: that compiles in a fraction of the time.
uniform vec2 disc[16];
uniform int count;
uniform sampler2DDepth heights;
uniform sampler2D groundColours;

float height(vec2 uv) { return 7.5 - 8. * texture(heights, uv).x; }

void main() {
    vec2 uv = vec2(gl_FragCoord) / 512.;
    vec3 light = vec3(0);
    float sky = 0.;
    for (int i = 0; i < count; i++) {
        vec3 c = vec3(texture(groundColours, uv + disc[i] * 1.2 * vec2(floorMap)));
        vec2 direction = normalize(disc[i]) * vec2(floorMap);
        float steep = 0.;
        for (float reach = .4; reach < float(count) * .25; reach *= 2.)
            steep = max(steep, height(uv + direction * reach) / max(reach, .5));
        steep = min(steep, 1.6);
        light += c * c, sky += 1. / (1. + steep * steep);
    }
    result = vec4(sqrt(light / float(count)), mix(1., sky / float(count), .7));
}
