uniform vec3 _Position; // centre of the hole
uniform vec3 _Size;     // half its width and height, and the radius of its corners

vec4 Effect(vec4 color, vec2 at) {
    float across = max(abs(at.x - _Position.x) - _Size.x + _Size.z, 0.), up = max(abs(at.y - _Position.y) - _Size.y + _Size.z, 0.);
    float beyond = length(vec2(across, up)) - _Size.z;
    float rim = smoothstep(-1.5, 1.5, beyond) - smoothstep(9.5, 12.5, beyond);
    return vec4(mix(vec3(color), vec3(1.), rim), mix(color.w * smoothstep(-1.5, 1.5, beyond), 1., rim));
}
