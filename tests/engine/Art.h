// Helpers for tests of drawing. `Art` writes files that the game finds like downloaded ones. The functions paint
// pictures, and read what is on the screen.
#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/CCSprite.h"
#include "engine/Files.h"
#include "engine/Picture.h"

class Art {
public:
    Art() {
        std::filesystem::create_directories(m_folder);
        Files::setStorage(m_folder);
    }
    ~Art() {
        Files::setStorage(m_before);
        std::filesystem::remove_all(m_folder);
        TextureCache::shared().removeUnused();
    }
    void write(const std::string& name, const std::string& bytes) {
        EXPECT_TRUE(Files::write(m_folder + name, bytes)) << name;
    }

private:
    std::string m_before = Files::storage(), m_folder = testing::TempDir() + "art" + std::to_string(getpid()) + "/";
};

// Makes a picture from rows of letters, beginning with the top row. The letters r, g, b, w and k stand for red, green,
// blue, white and black, and "." for a transparent pixel.
inline Picture paint(const std::vector<std::string>& rows) {
    Picture picture{int(rows[0].size()), int(rows.size()), {}};
    for (const std::string& row : rows)
        for (char c : row) {
            const bool white = c == 'w';
            for (bool on : {c == 'r' || white, c == 'g' || white, c == 'b' || white, c != '.'})
                picture.pixels.push_back(on ? 255 : 0);
        }
    return picture;
}
// Returns a part of the screen as rows of the letters that `paint` uses. `x` and `y` are the part's lower left corner.
// Other colours become "?".
inline std::vector<std::string> look(const Picture& screen, int x, int y, int width, int height) {
    std::vector<std::string> rows;
    for (int row = screen.height - y - height; row < screen.height - y; ++row) {
        std::string& letters = rows.emplace_back();
        for (int column = x; column < x + width; ++column) {
            const uint8_t* pixel = &screen.pixels[(size_t(row) * size_t(screen.width) + size_t(column)) * 4];
            const auto is = [&](int r, int g, int b) {
                return std::abs(pixel[0] - r) < 9 && std::abs(pixel[1] - g) < 9 && std::abs(pixel[2] - b) < 9;
            };
            letters += is(255, 0, 0)       ? 'r'
                       : is(0, 255, 0)     ? 'g'
                       : is(0, 0, 255)     ? 'b'
                       : is(255, 255, 255) ? 'w'
                       : is(0, 0, 0)       ? 'k'
                                           : '?';
        }
    }
    return rows;
}
// Returns the smallest rectangle with all pixels that aren't black or nearly black, measured from the lower left corner
// of the screen.
inline CCRect ink(const Picture& screen) {
    int left = screen.width, right = 0, top = screen.height, low = 0;
    for (int y = 0; y < screen.height; ++y)
        for (int x = 0; x < screen.width; ++x) {
            const uint8_t* pixel = &screen.pixels[(size_t(y) * size_t(screen.width) + size_t(x)) * 4];
            if (pixel[0] + pixel[1] + pixel[2] < 60) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), low = std::max(low, y + 1);
        }
    return {float(left), float(screen.height - low), float(right - left), float(low - top)};
}
