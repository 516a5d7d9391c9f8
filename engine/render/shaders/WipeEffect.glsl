uniform vec3 _Radium;  // 0.46 reaches the corners of a phone, below 0 it is closed

vec4 Effect(vec4 color, vec2 at) {
    return vec4(vec3(color), color.w * smoothstep(-1.5, 1.5, length(at) - _Radium.x * 2000.));
}
