vec4 Effect(vec4 color, vec2 at) { return color; }
