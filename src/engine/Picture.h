// The pixels of a picture. The top row comes first, except after `Renderer::endPicture`.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Pixels.h"

struct Picture {
    int width = 0, height = 0;
    Pixels pixels;  // red, green, blue, alpha; only alpha in a texture for glyphs

    // Reads a PNG, a JPEG or a packed sheet, which it recognises by the first bytes. Returns nothing if the file is
    // damaged.
    static std::optional<Picture> decode(std::string_view bytes);
    // Reads only the size. The first bytes of the file are enough, so the rest may still be damaged.
    static std::optional<Picture> outline(std::string_view bytes);
    // Reads a friend's portrait. Returns nothing if it is damaged or too large for a portrait.
    static std::optional<Picture> portrait(std::string_view bytes);
    std::string toPng() const;
    // A packed sheet: "PSHT", width, height (32 bits each), then the pixels as a zlib stream.
    std::string toSheet() const;
};
