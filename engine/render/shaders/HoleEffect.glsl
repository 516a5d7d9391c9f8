uniform vec3 _Radius;
uniform vec3 _Position;

vec4 Effect(vec4 color, vec2 at) {
    return vec4(vec3(color), color.w * smoothstep(-1.5, 1.5, distance(at, vec2(_Position)) - _Radius.x));
}
