#include "engine/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Renderer.h"

namespace {

constexpr int pageSide = 1024;

// Each character is drawn by the first of these fonts that has it. The first has Latin characters, the second Chinese
// and Japanese ones, the third Korean ones and symbols.
//
// These are the paths on Debian. An app brings its own fonts along in its package, in the folder assets/fonts/. They
// must have the same file names there, like "OpenSans-Bold.ttf".
constexpr const char* faceFiles[] = {"/usr/share/fonts/truetype/open-sans/OpenSans-Bold.ttf",
                                     "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf",
                                     "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf"};

struct Faces {
    FT_Library library = nullptr;
    std::vector<FT_Face> faces;
    Faces() {
        FT_Init_FreeType(&library);
        for (const std::string file : faceFiles) {
            const std::string name = "fonts" + file.substr(file.rfind('/'));
            if (!open(Files::fullPath(name, Files::Order::PackageOnly)) && !open(file))
                logLine("no font in assets/%s of the package, and none in %s", name.c_str(), file.c_str());
        }
        if (faces.empty()) logLine("all texts are invisible, because there is no font");
    }
    bool open(const std::string& file) {
        FT_Face face;
        if (file.empty() || FT_New_Face(library, file.c_str(), 0, &face)) return false;
        faces.push_back(face);
        return true;
    }
    FT_Face of(char32_t character) const {
        for (FT_Face face : faces)
            if (FT_Get_Char_Index(face, character)) return face;
        return faces.empty() ? nullptr : faces.front();
    }
};

// Glyphs are placed in rows, from the top of the newest page down.
struct Pages {
    static constexpr size_t most = 16;
    struct Page {
        Ref<CCTexture> texture;
        std::vector<Glyph*> glyphs;
    };
    std::vector<Page> pages;
    Page* newest = nullptr;
    int x = 0, y = 0, rowHeight = 0;

    CCPoint place(Glyph& glyph, int width, int height) {
        if (x + width + 1 > pageSide) x = 0, y += rowHeight, rowHeight = 0;
        if (!newest || y + height + 1 > pageSide) {
            newest = pages.size() < most ? &pages.emplace_back(make<CCTexture>(pageSide, pageSide)) : giveUpOldest();
            x = y = rowHeight = 0;
        }
        newest->glyphs.push_back(&glyph);
        glyph.page = newest->texture;
        const CCPoint at{float(x), float(y)};
        x += width + 1;
        rowHeight = std::max(rowHeight, height + 1);
        return at;
    }
    Page* giveUpOldest() {
        Renderer::shared().flush();  // the quads that wait to be drawn may use the page that is cleared below
        const auto oldest =
            std::ranges::min_element(pages, {}, [](const Page& page) { return page.texture->lastUse(); });
        for (Glyph* glyph : oldest->glyphs) glyph->page = nullptr;
        oldest->glyphs.clear();
        std::memset(oldest->texture->alphaPixels(), 0, size_t(pageSide) * pageSide);
        return &*oldest;
    }
};

Faces& faces() {
    static Faces* all = new Faces;
    return *all;
}
Pages& pages() {
    static Pages* all = new Pages;
    return *all;
}

}  // namespace

CCPoint Font::s_pixelsPerPoint{1, 1};

namespace {
constexpr int smallest = 4, largest = 200;
using Sizes = std::array<const Font*, largest + 1>;
// The fonts for one screen scale, by size. They are never deleted, because labels keep pointers to their glyphs.
Sizes* sizesFor(CCPoint pixels) {
    static auto* all = new std::map<std::pair<float, float>, Sizes>;
    return &(*all)[{pixels.x, pixels.y}];
}
Sizes* sizes = sizesFor({1, 1});
}  // namespace

void Font::setPixelsPerPoint(CCPoint pixels) {
    s_pixelsPerPoint = pixels;
    sizes = sizesFor(pixels);
}
const Font& Font::ofSize(float size) {
    const int rounded = std::clamp(int(std::lround(size)), smallest, largest);
    const Font*& font = (*sizes)[size_t(rounded)];
    if (!font) font = new Font(rounded);
    return *font;
}

Font::Font(int size)
    : m_size(size), m_lineHeight(std::round(float(size) * 1.2f)), m_baseLine(std::round(float(size) * 0.27f)) {}

// Fonts that aren't bold are thickened, because they stand beside bold ones.
static bool rasterise(FT_Face face, char32_t character, int size, CCPoint scale) {
    const float width = float(size) * scale.x * 64, height = float(size) * scale.y * 64;
    if (FT_Set_Char_Size(face, FT_F26Dot6(width), FT_F26Dot6(height), 72, 72) ||
        FT_Load_Char(face, character, FT_LOAD_TARGET_LIGHT))
        return false;
    const FT_GlyphSlot slot = face->glyph;
    if (slot->format == FT_GLYPH_FORMAT_OUTLINE && !(face->style_flags & FT_STYLE_FLAG_BOLD)) {
        const auto more = FT_Pos(height / 28);
        FT_Outline_Embolden(&slot->outline, more);
        FT_Outline_Translate(&slot->outline, -more / 2, -more / 2);
    }
    return FT_Render_Glyph(slot, FT_RENDER_MODE_LIGHT) == 0;
}

static bool drawsNothing(const FT_GlyphSlotRec& shape) {
    return shape.format == FT_GLYPH_FORMAT_OUTLINE && shape.outline.n_points == 0;
}

Glyph& Font::slot(char32_t character) const {
    return character < m_common.size() ? m_common[character] : m_others[character];
}
const Glyph& Font::load(char32_t character) const {
    Glyph& glyph = slot(character);
    if (glyph.advance > 0) return glyph;
    FT_Face face = faces().of(character);
    // The width is measured in points, so that lines break at the same place on every screen.
    if (face) FT_Set_Pixel_Sizes(face, 0, FT_UInt(m_size));
    if (!face || FT_Load_Char(face, character, FT_LOAD_TARGET_LIGHT)) {
        glyph.advance = float(m_size) / 2;
        return glyph;
    }
    // Shows an invisible character as "?", unless it is a blank. Otherwise two different names could look the same.
    if (drawsNothing(*face->glyph) && !isBlank(character)) return load('?');
    glyph.advance = std::max(float(face->glyph->advance.x) / 64, 0.01f);
    glyph.character = character;
    putOnPage(glyph);
    return glyph;
}

bool Font::putBack(const Glyph& glyph) const {
    putOnPage(slot(glyph.character));
    return glyph.page;
}
void Font::putOnPage(Glyph& glyph) const {
    glyph.font = nullptr;
    const CCPoint scale = s_pixelsPerPoint;
    FT_Face face = faces().of(glyph.character);
    if (!rasterise(face, glyph.character, m_size, scale)) return;
    const FT_GlyphSlot slot = face->glyph;
    const int width = int(slot->bitmap.width), height = int(slot->bitmap.rows);
    if (width == 0 || height == 0 || width >= pageSide || height >= pageSide) return;
    glyph.font = this;
    const CCPoint at = pages().place(glyph, width, height);
    for (int row = 0; row < height; ++row)
        std::memcpy(glyph.page->alphaPixels() + (size_t(at.y) + size_t(row)) * pageSide + size_t(at.x),
                    slot->bitmap.buffer + row * slot->bitmap.pitch, size_t(width));
    glyph.page->changed();
    glyph.box = {float(slot->bitmap_left) / scale.x, float(slot->bitmap_top - height) / scale.y, float(width) / scale.x,
                 float(height) / scale.y};
    glyph.part = {at.x / pageSide, at.y / pageSide, (at.x + float(width)) / pageSide,
                  (at.y + float(height)) / pageSide};
}
size_t Font::pageCount() { return pages().pages.size(); }

char32_t nextWideCharacter(std::string_view& text) {
    const auto first = uint8_t(text[0]);
    const size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = length == 1 ? first : first & (0x7f >> length);
    bool good = length > 0 && length <= text.size();
    for (size_t i = 1; good && i < length; ++i) {
        good = (text[i] & 0xc0) == 0x80;
        character = character << 6 | (text[i] & 0x3f);
    }
    text.remove_prefix(good ? length : 1);
    return good ? character : U'\ufffd';
}
