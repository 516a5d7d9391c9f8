// The programs that draw meshes, see engine/softgl/Program.inl. With SIMPLE they do less work per pixel.
#define VARYINGS "engine/render/shaders/MeshVaryings.glsl"
#define VERTEX_SHADER "engine/render/shaders/MeshVertexShader.glsl"
#define FRAGMENT_SHADER "engine/render/shaders/MeshFragmentShader.glsl"
#define PROGRAM Solid
#define SOLID
#include "engine/softgl/Program.inl"
#undef SOLID
#define PROGRAM Skin
#define SKIN
#include "engine/softgl/Program.inl"
#undef SKIN
#define PROGRAM Ground
#define GROUND
#include "engine/softgl/Program.inl"
#undef GROUND
#define PROGRAM Water
#define WATER
#include "engine/softgl/Program.inl"
#undef WATER
#define PROGRAM Belt
#define BELT
#include "engine/softgl/Program.inl"
#undef BELT
#define PROGRAM Cut
#define CUT
#include "engine/softgl/Program.inl"
#undef CUT
#define PROGRAM Flat
#define FLAT
#include "engine/softgl/Program.inl"
#undef FLAT
#define PROGRAM Depth
#define DEPTH
#include "engine/softgl/Program.inl"
#undef DEPTH
#define PROGRAM SkinDepth
#define SKIN
#define DEPTH
#include "engine/softgl/Program.inl"
#undef SKIN
#undef DEPTH
#undef VARYINGS
#undef VERTEX_SHADER
#undef FRAGMENT_SHADER
