#pragma once
#include "framework/ui/Panel.h"

// PANEL(OfflinePanel, int) declares Panels::OfflinePanel, which is opened with a number. Code that refers to a panel
// includes only the file of its area, so that a new panel recompiles few files. Its number is its position in UIID.
#ifndef PANEL
#define PANEL(name, ...) extern const Panel<__VA_ARGS__> name
#endif
