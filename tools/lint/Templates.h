#pragma once

// Loads every template and checks the texts and offers that its components refer to. Adds the file name to faults that
// don't mention it. Returns false if a template can't be read.
bool CheckTemplates();
