#pragma once

// Whether all configuration files in content/config are valid JSON. Logs where they aren't, and also duplicate names in
// any JSON file.
bool AreConfigFilesValid();

// Checks the lists of offers, daily gifts and daily tasks as the game reads them. Faults are logged.
void CheckLists();
