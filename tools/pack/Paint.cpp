#include "Paint.h"

#include <map>

static std::map<std::string, Painter>& painters() {
    static std::map<std::string, Painter> all;
    return all;
}
Painters::Painters(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) painters()[entry.kind] = entry.paint;
}
Painter Painters::find(const std::string& kind) {
    const auto found = painters().find(kind);
    return found == painters().end() ? nullptr : found->second;
}

static const std::map<std::string, Colour> tints{
    {"red", 0x9a2a1e},    {"green", 0x4b8a3f}, {"blue", 0x35618f}, {"gold", Gold},      {"purple", 0x6d3f86},
    {"orange", 0xc4702a}, {"white", 0xe6dfcf}, {"grey", 0x77706a}, {"black", 0x1d1512}, {"jade", Jade}};

Colour Art::colour(Colour otherwise) const {
    const auto found = tints.find(tint);
    return found == tints.end() ? otherwise : found->second;
}
bool Art::isTint(const std::string& word) { return tints.contains(word); }

Picture paint(const Art& art) {
    Canvas canvas(art.width, art.height);
    Dice dice(art.name);
    if (const Painter painter = Painters::find(art.kind)) painter(canvas, art, dice);
    if (!art.words.empty()) {
        const double room = art.width * 1.5 / double(art.words.size());
        const double height = art.height > 300 ? 0.28 : 0.5;  // titles stand above the middle
        canvas.text(art.words, art.width / 2., art.height * height, std::min(art.height * 0.6, room), PaleGold, Ink);
    }
    return canvas.picture();
}
