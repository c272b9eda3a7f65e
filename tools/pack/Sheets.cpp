/*
 * Turns descriptions of pictures into files of the package. Each function computes a recipe at
 * once, but leaves the painting to a function that `Package::write` may call later on another
 * thread, so these functions hold copies of all they need. Sheets and fonts consist of two files,
 * a description and a picture, and both are derived from the same positions, which are fixed
 * before either file is added.
 */
#include "Sheets.h"

#include <jpeglib.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <sstream>

// Has to contain each field of `Art` that can change a picture. If a new field is left out here, a
// change of its value alone doesn't cause the picture to be made again.
static std::string recipeOf(const Art& art) {
    std::ostringstream out;
    out << art.name << '|' << art.kind << '|' << art.width << 'x' << art.height << '|' << art.tint << '|' << art.words
        << '|' << art.isNamed << art.look << '|' << art.phase << '|' << art.sheet;
    for (const Art::Part& part : {art.within, art.lit})
        out << '|' << part.width << 'x' << part.height << '+' << part.left << '+' << part.top;
    return out.str();
}

// The pixels have four bytes each, with alpha as the last, so this looks at the bytes 3, 7, 11 and
// so on.
static bool isOpaque(const Picture& picture) {
    for (size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4)
        if (picture.pixels[alpha] != 255) return false;
    return true;
}

// Takes a copy of the picture, because libjpeg wants pointers to rows that aren't const.
static std::string toJpeg(Picture picture) {
    jpeg_compress_struct writer{};
    jpeg_error_mgr error;
    writer.err = jpeg_std_error(&error);
    jpeg_create_compress(&writer);
    uint8_t* made = nullptr;
    unsigned long size = 0;
    // As `made` is null, libjpeg allocates the buffer itself. `made` and `size` are only valid
    // after `jpeg_finish_compress`, and the buffer has to be freed here once its bytes are copied.
    jpeg_mem_dest(&writer, &made, &size);
    writer.image_width = JDIMENSION(picture.width), writer.image_height = JDIMENSION(picture.height);
    // The fourth byte of each pixel is skipped, as JPEG has no transparency. The colour space must
    // be set before `jpeg_set_defaults`, which depends on it.
    writer.input_components = 4, writer.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&writer);
    jpeg_set_quality(&writer, 90, TRUE);
    jpeg_start_compress(&writer, TRUE);
    while (writer.next_scanline < writer.image_height) {
        JSAMPROW row = &picture.pixels[size_t(writer.next_scanline) * size_t(picture.width) * 4];
        jpeg_write_scanlines(&writer, &row, 1);
    }
    jpeg_finish_compress(&writer);
    const std::string bytes(reinterpret_cast<char*>(made), size);
    jpeg_destroy_compress(&writer);
    std::free(made);
    return bytes;
}

void addPicture(Package& package, const std::string& name, const Art& art) {
    package.add(name, recipeOf(art), [art, name] {
        // The name chooses the format, but a picture with transparent pixels becomes a PNG even if
        // its name ends in .jpg.
        const Picture picture = paint(art);
        if (name.ends_with(".ccz")) return picture.toSheet();
        return name.ends_with(".jpg") && isOpaque(picture) ? toJpeg(picture) : picture.toPng();
    });
}

namespace {
struct Place {
    int x, y;
};
// `places[i]` is the upper left corner of the frame `i`, so the frames must keep their order after
// the layout is made. Even without frames the size is 2x2.
struct Layout {
    std::vector<Place> places;
    int width = 2, height = 2;
};
}  // namespace

// Places the frames in rows. The caller sorts them by height, so that the rows waste little space.
static Layout layOut(const std::vector<Art>& frames) {
    constexpr int gap = 2;
    double area = 0;
    int widest = 2;
    for (const Art& art : frames) area += (art.width + gap) * (art.height + gap), widest = std::max(widest, art.width);
    Layout layout;
    // The sheet gets roughly square, with a tenth more area than the frames and gaps need, but it
    // is at least wide enough for the widest frame. For example, ten frames of 64x64 have an area
    // of 10 * 66 * 66 = 43560, which gives a width of 218. Three frames fit in a row, so there are
    // four rows, and the height is 3 * 66 + 64 = 262.
    layout.width = std::max(widest + gap, int(std::sqrt(area * 1.1)));
    int x = 0, y = 0, row = 0;
    for (const Art& art : frames) {
        if (x + art.width > layout.width) x = 0, y += row + gap, row = 0;
        layout.places.push_back({x, y});
        x += art.width + gap;
        row = std::max(row, art.height);
    }
    layout.height = std::max(2, y + row);
    return layout;
}

// The frames are neither trimmed nor turned in the texture, so the offset is zero and the source
// size equals the frame's size.
static std::string propertyList(const std::vector<Art>& frames, const Layout& layout) {
    std::ostringstream out;
    out << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n<dict>\n<key>frames</key>\n<dict>\n";
    for (size_t i = 0; i < frames.size(); ++i) {
        const Art& art = frames[i];
        const Place at = layout.places[i];
        out << "<key>" << art.name << "</key><dict><key>frame</key><string>{{" << at.x << ',' << at.y << "},{"
            << art.width << ',' << art.height
            << "}}</string><key>offset</key><string>{0,0}</string><key>rotated</key><false/>"
            << "<key>sourceSize</key><string>{" << art.width << ',' << art.height << "}</string></dict>\n";
    }
    out << "</dict>\n<key>metadata</key><dict><key>format</key><integer>2</integer></dict>\n</dict>\n</plist>\n";
    return out.str();
}

void addSheet(Package& package, const std::string& plist, std::vector<Art> frames) {
    // Sorts by falling height, then by rising width and by name. The names settle ties, so the
    // recipe and the layout don't depend on the order in which the caller found the frames.
    std::ranges::sort(frames, [](const Art& a, const Art& b) {
        return std::tie(b.height, a.width, a.name) < std::tie(a.height, b.width, b.name);
    });
    // The layout needn't be in the recipe, because it follows from the sizes that are.
    std::string recipe;
    for (const Art& art : frames) recipe += recipeOf(art) + '\n';
    const Layout layout = layOut(frames);
    package.add(plist, recipe, [frames, layout] { return propertyList(frames, layout); });
    package.add(plist.substr(0, plist.rfind('.')) + ".pvr.ccz", recipe, [frames, layout] {
        Picture sheet{layout.width, layout.height, Pixels(size_t(layout.width) * size_t(layout.height) * 4)};
        for (size_t i = 0; i < frames.size(); ++i) {
            const Picture one = paint(frames[i]);
            // Copies row by row, since the rows of the sheet are longer than those of the frame.
            // The picture must have the size given in its `Art`, for which the layout has reserved
            // the room.
            for (int y = 0; y < one.height; ++y)
                std::memcpy(
                    &sheet.pixels[(size_t(layout.places[i].y + y) * size_t(sheet.width) + size_t(layout.places[i].x)) *
                                  4],
                    &one.pixels[size_t(y) * size_t(one.width) * 4], size_t(one.width) * 4);
        }
        return sheet.toSheet();
    });
}

void addFont(Package& package, const std::string& descriptor, const Art& art) {
    const std::string picture = descriptor.substr(0, descriptor.rfind('.')) + ".png";
    const double size = art.height;
    // For example, a size of 32 gives lines of 40 pixels and cells 45 pixels wide. The letter A
    // has the code 65, so it is number 33 and lies in column 1 of row 2, at x = 45 and y = 80.
    const int line = int(std::ceil(size * 1.25)), perRow = 16;
    // Each printable ASCII character gets a cell of its own.
    struct Cell {
        // `width` is how far the pen advances after the letter, not the width of the cell.
        int code, x, y, width;
    };
    std::vector<Cell> cells;
    // This canvas only serves to measure. Its font and size must be the same as those that draw
    // the letters below, or the widths in the descriptor are wrong.
    Canvas measure(1, 1);
    cairo_set_font_face(measure.pen, gameFont());
    cairo_set_font_size(measure.pen, size);
    const int cellWidth = int(size * 1.3) + 4;
    for (int code = 32; code < 127; ++code) {
        const char letter[] = {char(code), 0};
        cairo_text_extents_t extents;
        cairo_text_extents(measure.pen, letter, &extents);
        cells.push_back(
            {code, (code - 32) % perRow * cellWidth, (code - 32) / perRow * line, int(std::lround(extents.x_advance))});
    }
    std::ostringstream text;
    // Names the picture without its folder. The output of a `fs::path` adds the quotation marks.
    text << "common lineHeight=" << line << "\npage id=0 file=" << fs::path(picture).filename() << '\n';
    // The letters are drawn one pixel to the right in their cells, which the offset of -1 undoes.
    // The extra 3 pixels leave room for the outline, but a letter never reaches into the next
    // cell's area.
    for (const Cell& cell : cells)
        text << "char id=" << cell.code << " x=" << cell.x << " y=" << cell.y
             << " width=" << std::min(cell.width + 3, cellWidth) << " height=" << line
             << " xoffset=-1 yoffset=0 xadvance=" << cell.width << '\n';
    package.add(descriptor, text.str(), [whole = text.str()] { return whole; });
    package.add(picture, recipeOf(art), [=] {
        // The 95 characters from 32 to 126 need six rows of 16.
        Canvas canvas(cellWidth * perRow, line * 6);
        cairo_set_font_face(canvas.pen, gameFont());
        cairo_set_font_size(canvas.pen, size);
        for (const Cell& cell : cells) {
            const char letter[] = {char(cell.code), 0};
            cairo_move_to(canvas.pen, cell.x + 1, cell.y + size);
            cairo_text_path(canvas.pen, letter);
            canvas.line({0x140b06, 0.8}, size / 9).fill(art.colour(0xffffff).lighter(0.25));
        }
        return canvas.picture().toPng();
    });
}
