VARYING vec2 at;
VARYING vec2 texel;
VARYING vec4 color;
flat VARYING vec4 clip;
flat VARYING float page;
