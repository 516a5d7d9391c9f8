#pragma once

// Registers what makes the scene "Showcase" move.
void RegisterShowcaseTypes();
