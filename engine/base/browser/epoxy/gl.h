// Provides the browser's OpenGL ES under the header name that the engine includes.
#pragma once
#include <GLES3/gl3.h>
