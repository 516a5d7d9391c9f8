BETWEEN vec2 at;
BETWEEN vec2 texel;
BETWEEN vec4 color;
flat BETWEEN vec4 clip;
flat BETWEEN float page;
