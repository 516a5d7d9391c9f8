#pragma once
#include <string>

// Registers what makes the scene "Showcase" move.
void RegisterShowcaseTypes();

// Shows a scene's template as it looks. Nothing of the game begins in it.
void ShowScene(const std::string& name);
