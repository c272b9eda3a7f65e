// Pixels in memory, rows from the top.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Pixels.h"

struct Picture {
    int width = 0, height = 0;
    Pixels pixels;  // red, green, blue, alpha

    // Reads a PNG, a JPEG or a packed sheet by its first bytes. A damaged one is no picture.
    static std::optional<Picture> decode(std::string_view bytes);
    // Only the size, from the first bytes: no pixels, and no promise that the rest is whole.
    static std::optional<Picture> outline(std::string_view bytes);
    // One that another player shows of himself. Whatever is too large for that is no picture.
    static std::optional<Picture> portrait(std::string_view bytes);
    std::string toPng() const;
    // A packed sheet: "PSHT", width, height (32 bits each), then the pixels as a zlib stream.
    std::string toSheet() const;
};
