/*
 * Checks which settings file wins by giving each one a different `web_address` and then taking the
 * sources away in turn.
 */
#include "app/Settings.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/Files.h"

namespace {

// An app brings its settings along in its package. They must not be replaced by a file that a server has sent.
TEST(SettingsFile, ComesFromThePackageUnlessTheEnvironmentNamesAnother) {
    const std::string package = Files::package(), storage = Files::storage(), folder = testing::TempDir() + "settings/";
    const char* const named = std::getenv("GAME_SETTINGS");
    // A copy, because `setenv` and `unsetenv` may invalidate the pointer from `getenv`.
    const std::string before = named ? named : "";
    std::filesystem::create_directories(folder + "assets");
    Files::write(folder + "assets/settings.ini", "web_address = package");
    Files::write(folder + "settings.ini", "web_address = download");
    Files::write(folder + "named.ini", "web_address = environment");
    Files::setPackage(folder);
    Files::setStorage(folder);
    const auto address = [] {
        Settings::load();
        return Settings::get("web_address");
    };

    setenv("GAME_SETTINGS", (folder + "named.ini").c_str(), 1);
    EXPECT_EQ(address(), "environment");
    unsetenv("GAME_SETTINGS");
    EXPECT_EQ(address(), "package");
    std::filesystem::remove(folder + "assets/settings.ini");
    // The file in the storage folder still exists here, so the built-in default shows that it
    // isn't read.
    EXPECT_EQ(address(), "http://127.0.0.1:8118");

    if (named) setenv("GAME_SETTINGS", before.c_str(), 1);
    // The folders must be set back before `load` runs, because it reads from the package.
    Files::setPackage(package);
    Files::setStorage(storage);
    Settings::load();
}

}  // namespace
