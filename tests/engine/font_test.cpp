/*
 * Measures the same glyph in separate child processes, once with the system's font, once with a
 * package's own, and once with that file damaged. Each child passes the width back as its exit
 * status.
 */
#include "engine/Font.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/Files.h"

namespace {

// Returns the width of a W. Measures it in a new process, because the game opens its fonts only once.
int widthWith(const std::string& package) {
    int width = 0;
    const auto read = [&width](int status) { return (width = WEXITSTATUS(status)) > 0; };
    const auto measure = [&package] {
        Files::setPackage(package);
        // An exit status holds only eight bits, so the advance must stay between 1 and 255; `read`
        // takes 0 for a failure.
        _exit(int(Font::ofSize(100).glyph('W').advance));
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(measure(), read, "");
    return width;
}

TEST(Fonts, ThePackagesFontReplacesTheOneOfTheSystem) {
    const std::string folder = testing::TempDir() + "fonts_package/", fonts = folder + "assets/fonts/";
    std::filesystem::create_directories(fonts);
    std::filesystem::copy_file("/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf", fonts + "OpenSans-Bold.ttf",
                               std::filesystem::copy_options::overwrite_existing);
    const int ofSystem = widthWith("");
    EXPECT_NE(widthWith(folder), ofSystem);
    // An unreadable font file must lead back to the system's font.
    Files::write(fonts + "OpenSans-Bold.ttf", "damaged");
    EXPECT_EQ(widthWith(folder), ofSystem);
}

}  // namespace
