#include "engine/CCLabelBMFont.h"

#include <cstdlib>
#include <iomanip>
#include <map>
#include <sstream>

#include "engine/Files.h"
#include "engine/Log.h"

// Fonts are never deleted, because labels keep pointers to their glyphs.
static std::unordered_map<std::string, BitmapFont>& fonts() {
    static auto* all = new std::unordered_map<std::string, BitmapFont>;
    return *all;
}

static Glyph glyphOf(CCTexture* picture, CCRect part, CCPoint corner, float advance) {
    const CCSize whole = picture->size();
    return {picture,
            {corner, part.size},
            {part.origin.x / whole.width, part.origin.y / whole.height, part.right() / whole.width,
             part.top() / whole.height},
            advance};
}

// Returns what is wrong with the descriptor, or an empty text.
static std::string parse(const std::string& text, const std::string& folder, BitmapFont& font) {
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string kind, name, value;
        std::map<std::string, std::string> values;
        words >> kind;
        // `std::quoted` also reads values without quotes. A backslash has no meaning in this format.
        while (std::getline(words >> std::ws, name, '=') && words >> std::quoted(value, '"', '\0'))
            values[name] = value;
        const auto number = [&](const char* key) { return std::strtof(values[key].c_str(), nullptr); };
        if (kind == "common") {
            font.lineHeight = number("lineHeight");
        } else if (kind == "page") {
            if (font.picture) return "has several pages. Export it with one page";
            const std::string picture = folder + values["file"];
            font.picture = TextureCache::shared().add(picture);
            if (!font.picture) return "needs the picture " + picture;
        } else if (kind == "char" && font.picture) {
            const CCRect part{number("x"), number("y"), number("width"), number("height")};
            const CCRect whole{CCPointZero, font.picture->size()};
            if (!whole.contains(part.origin) || !whole.contains({part.right(), part.top()}))
                return "has characters outside of its picture";
            const CCPoint corner{number("xoffset"), font.lineHeight - number("yoffset") - part.size.height};
            font.glyphs[char32_t(std::atoi(values["id"].c_str()))] =
                glyphOf(font.picture, part, corner, number("xadvance"));
        }
    }
    return font.glyphs.empty() ? "has an unknown format. Export it as text" : "";
}

const BitmapFont* BitmapFont::load(const std::string& descriptor) {
    const auto known = fonts().find(descriptor);
    if (known != fonts().end()) return &known->second;
    const auto text = Files::read(descriptor);
    BitmapFont font;
    const std::string fault = text ? parse(*text, descriptor.substr(0, descriptor.rfind('/') + 1), font) : "is missing";
    if (fault.empty()) return &(fonts()[descriptor] = std::move(font));
    if (noteState(descriptor, fault)) logLine("font %s %s", descriptor.c_str(), fault.c_str());
    return nullptr;
}

const BitmapFont* BitmapFont::strip(const std::string& picture, int cellWidth, int cellHeight, char first) {
    const std::string name = picture + ' ' + std::to_string(cellWidth) + ' ' + first;
    const auto known = fonts().find(name);
    if (known != fonts().end()) return &known->second;
    CCTexture* texture = cellWidth > 0 ? TextureCache::shared().add(picture) : nullptr;
    if (!texture) return nullptr;
    BitmapFont& font = fonts()[name];
    font.picture = texture;
    font.lineHeight = float(cellHeight);
    const CCSize cell{float(cellWidth), float(cellHeight)};
    for (int i = 0; (i + 1) * cellWidth <= texture->width(); ++i)
        font.glyphs[char32_t(first + i)] =
            glyphOf(texture, {{float(i * cellWidth), 0}, cell}, CCPointZero, float(cellWidth));
    return &font;
}

CCLabelBMFont::CCLabelBMFont(std::string text, const std::string& descriptor)
    : CCLabelBMFont(std::move(text), BitmapFont::load(descriptor)) {}
CCLabelBMFont::CCLabelBMFont(std::string text, const BitmapFont* font) : CCTextNode(std::move(text)), m_font(font) {
    CCLabelBMFont::layOut();
}

// Characters that the font does not have are left out.
void CCLabelBMFont::layOut() {
    m_glyphs.clear();
    if (!m_font) return;
    float x = 0;
    for (std::string_view rest = m_text; !rest.empty();) {
        const auto glyph = m_font->glyphs.find(nextCharacter(rest));
        if (glyph == m_font->glyphs.end()) continue;
        m_glyphs.push_back({&glyph->second, {x, 0}});
        x += glyph->second.advance;
    }
    setContentSize({x, m_font->lineHeight});
}
