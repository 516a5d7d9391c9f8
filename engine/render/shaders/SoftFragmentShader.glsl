// Shadows on the ground. The further away the caster, the softer they are.
uniform vec2 disc[16];
uniform int count;
uniform sampler2DDepth depths;
uniform sampler2DShadow casters;
uniform sampler2D floorLight;
uniform mat3 mapToGround;  // from static map coordinates to x, z and depth on the ground
uniform vec4 place;        // this map within the static one: corner, size
uniform vec2 size, metre;  // texels of this map; size of a world unit in it
uniform vec3 darkSpot;     // x, z and size of the dark spot below a figure; size 0: static objects, -1: none
uniform float depthRange;  // world units between depth 0 and 1

void main() {
    vec2 uv = vec2(gl_FragCoord) / size;
    vec3 ground = mapToGround * vec3(vec2(place) + uv * vec2(place.z, place.w), 1);
    float z = ground.z - .02 / depthRange, gap = 0., hits = 0.;
    for (int i = 0; i < count; i++) {
        float depth = texture(depths, uv + disc[i] * metre * .17).x;
        gap += max(z - depth, 0.), hits += mix(0., 1., depth < z);
    }
    float light = 1.;
    if (hits > 0.) {
        float blur = max(min(gap / max(hits, 1.) * depthRange * .03, .2), 1.5 / (metre.x * size.x)), sum = 0.;
        for (int i = 0; i < count; i++)
            sum += texture(casters, vec3(uv + disc[i] * metre * blur, z));
        light = mix(1., sum / float(count), hits > 0.);
    }
    vec2 fromSpot = (vec2(ground) - vec2(darkSpot)) / max(darkSpot.z, .01);
    float sky = 1.;
    if (darkSpot.z > 0.)
        sky = 1. - .5 * exp(-dot(fromSpot, fromSpot));
    if (darkSpot.z == 0.) {
        sky = 0.;
        for (int i = 0; i < count; i++)
            sky += texture(floorLight, (vec2(ground) + disc[i] * .7) * vec2(floorMap) + vec2(floorMap.z, floorMap.w)).w;
        sky /= float(count);
    }
    result = vec4(light, sky, 0, 1);
}
