#pragma once

// The lists of offers, daily gifts and daily tasks, as the game reads them. Faults go to the log.
void CheckLists();
