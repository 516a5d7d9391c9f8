#pragma once

// Loads every template, and looks up the texts and offers that its components name.
void CheckTemplates();
