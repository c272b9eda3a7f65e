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

    // Reads a PNG, a JPEG or a packed sheet, which it recognises by the first bytes. Returns nothing if the file is
    // damaged.
    static std::optional<Picture> decode(std::string_view bytes);
    // Reads only the size. The first bytes of the file are enough, so the rest may still be damaged.
    static std::optional<Picture> outline(std::string_view bytes);
    // Reads a portrait that another player has chosen. Returns nothing if it is damaged or too large for a portrait.
    static std::optional<Picture> portrait(std::string_view bytes);
    std::string toPng() const;
    // A packed sheet: "PSHT", width, height (32 bits each), then the pixels as a zlib stream.
    std::string toSheet() const;
};
