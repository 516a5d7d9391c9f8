// The programs that draw meshes, see engine/card/Program.inl. With SIMPLE they do less work per pixel.
#define VARYINGS "engine/render/shaders/MeshVaryings.glsl"
#define VERTEX_SHADER "engine/render/shaders/MeshVertexShader.glsl"
#define FRAGMENT_SHADER "engine/render/shaders/MeshFragmentShader.glsl"
#define PROGRAM Solid
#define SOLID
#include "engine/card/Program.inl"
#undef SOLID
#define PROGRAM Skin
#define SKIN
#include "engine/card/Program.inl"
#undef SKIN
#define PROGRAM Ground
#define GROUND
#include "engine/card/Program.inl"
#undef GROUND
#define PROGRAM Water
#define WATER
#include "engine/card/Program.inl"
#undef WATER
#define PROGRAM Belt
#define BELT
#include "engine/card/Program.inl"
#undef BELT
#define PROGRAM Cut
#define CUT
#include "engine/card/Program.inl"
#undef CUT
#define PROGRAM Flat
#define FLAT
#include "engine/card/Program.inl"
#undef FLAT
#define PROGRAM Depth
#define DEPTH
#include "engine/card/Program.inl"
#undef DEPTH
#define PROGRAM SkinDepth
#define SKIN
#define DEPTH
#include "engine/card/Program.inl"
#undef SKIN
#undef DEPTH
#undef VARYINGS
#undef VERTEX_SHADER
#undef FRAGMENT_SHADER
