// A browser's own OpenGL ES, under the name that the engine asks for.
#pragma once
#include <GLES3/gl3.h>
