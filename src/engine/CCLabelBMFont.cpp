#include "engine/CCLabelBMFont.h"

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

static bool parse(const std::string& text, const std::string& folder, BitmapFont& font) {
    std::istringstream in(text);
    std::string picture;
    if (!(in >> font.lineHeight >> picture) || !(font.lineHeight > 0)) return false;
    font.picture = TextureCache::shared().add(folder + picture);
    if (!font.picture) return false;
    const CCRect whole{CCPointZero, font.picture->size()};
    uint32_t code;
    while (in >> code) {
        float x, y, width, height, right, down, advance;
        if (!(in >> x >> y >> width >> height >> right >> down >> advance)) return false;
        const CCRect part{x, y, width, height};
        if (width < 0 || height < 0 || !whole.contains(part.origin) || !whole.contains({part.right(), part.top()}))
            return false;
        font.glyphs[code] = glyphOf(font.picture, part, {right, font.lineHeight - down - height}, advance);
    }
    return in.eof();
}

const BitmapFont* BitmapFont::load(const std::string& descriptor) {
    const auto known = fonts().find(descriptor);
    if (known != fonts().end()) return &known->second;
    const auto text = Files::read(descriptor);
    BitmapFont font;
    if (!text || !parse(*text, descriptor.substr(0, descriptor.rfind('/') + 1), font)) {
        const char* fault = text ? "damaged" : "missing";
        if (isNews(descriptor, fault)) logLine("font %s is %s", descriptor.c_str(), fault);
        return nullptr;
    }
    return &(fonts()[descriptor] = std::move(font));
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
