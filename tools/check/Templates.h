#pragma once

// Loads every template, and looks up the texts and offers that its components name. Of faults that don't say so it tells the
// file. False when one can't be read.
bool CheckTemplates();
