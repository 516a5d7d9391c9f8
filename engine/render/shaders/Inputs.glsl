// What all programs know of the present pass: struct PassInputs.
mat4 camera;
mat4 sunMap;    // a place in the world to the map of still shadows, which repeats after 1
vec4 sun;       // the way to it; w: seconds
vec4 plot;      // x and z to the pictures from above
vec4 near;      // the map of moving shadows lies at xy in the still one, zw times finer
vec4 unit;      // xy: a unit of length in the still map; z: height of the ground; w: clouds before the sun, up to 1
vec4 rim;       // the first and the last place of the still map
