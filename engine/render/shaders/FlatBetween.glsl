BETWEEN vec2 texel;
BETWEEN vec4 color;
