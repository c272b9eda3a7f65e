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

    // Reads a PNG, a JPEG or a packed sheet. Returns nothing if that fails.
    static std::optional<Picture> decode(std::string_view bytes);
    // Tells for the log why `decode` can't read this file, for example "is damaged".
    static const char* faultOf(std::string_view bytes);
    // Reads only the size, from the start of the file. The pixels may still be damaged.
    static std::optional<Picture> outline(std::string_view bytes);
    // Reads a player's portrait. Returns nothing if it is too large or can't be read.
    static std::optional<Picture> portrait(std::string_view bytes);
    std::string toPng() const;
    // A packed sheet: "PSHT", width, height (32 bits each), then the pixels as a zlib stream.
    std::string toSheet() const;
};
