#pragma once

// Whether each configuration in content/config is JSON at all. If not, the log says where. It also names what any JSON file
// has twice.
bool AreListsWhole();

// The lists of offers, daily gifts and daily tasks, as the game reads them. Faults go to the log.
void CheckLists();
