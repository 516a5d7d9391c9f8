VARYING vec2 texel;
VARYING vec4 color;
