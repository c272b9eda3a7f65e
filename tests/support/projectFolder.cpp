/*
 * Turns the build's `PROJECT_FOLDER` definition into a path for tests.
 */
#include "support/projectFolder.h"

std::filesystem::path projectFolder() { return PROJECT_FOLDER; }
