#pragma once
#include "framework/ui/Panel.h"

// PANEL(OfflinePanel, int) declares Panels::OfflinePanel, which opens with a number. Who wants to name a panel includes
// the file of its area only, so that a new one concerns few. Its number is its place in UIID.
#ifndef PANEL
#define PANEL(name, ...) extern const Panel<__VA_ARGS__> name
#endif
