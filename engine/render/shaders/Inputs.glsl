// Inputs of the current pass for all programs, laid out like struct PassInputs.
mat4 camera;
mat4 sunMap;       // from the world to the static shadow map, which repeats after 1
vec4 sun;          // direction to the sun; w: seconds
vec4 floorMap;     // from world x and z to the maps from above: scale, offset
vec4 movingMap;    // the moving shadow map begins at xy in the static one and is zw times finer
vec4 unit;         // xy: size of a world unit in the static map; z: height of the ground; w: cloud cover, 0 to 1
vec4 staticLimits; // valid range of the static map: low corner, high corner
