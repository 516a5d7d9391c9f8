vec4 Effect(vec4 color, vec2 at) { return vec4(vec3(dot(vec3(color), vec3(.3, .59, .11))), color.w); }
