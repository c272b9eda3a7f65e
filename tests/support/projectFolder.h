// Where the sources lie, for tests that read them.
#pragma once
#include <filesystem>

std::filesystem::path projectFolder();
