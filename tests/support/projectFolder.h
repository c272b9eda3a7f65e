// The folder of the project, for tests that read its files.
#pragma once
#include <filesystem>

std::filesystem::path projectFolder();
