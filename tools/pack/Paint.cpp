#include "Paint.h"

#include <algorithm>
#include <cmath>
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

// Draws the second part of a kind, like the sword of "round:sword", in the middle of the picture. This part is cut to a
// circle if the kind begins with "round", and to a square otherwise.
static void paintInside(Canvas& canvas, const Art& art, const std::string& kind) {
    const double side =
        std::floor(std::min(canvas.width, canvas.height) * (art.kind.starts_with("round") ? 0.72 : 0.8));
    const double x = (canvas.width - side) / 2, y = (canvas.height - side) / 2 + (art.look == 2 ? 1 : 0);
    Canvas inside(side, side);
    Art inner = art;
    inner.width = inner.height = side, inner.look = 1;
    const bool isFrame = art.name.find('/') == std::string::npos;
    // The pictures c317_1.png and c317_2.png show the same button normal and pressed. Leave out "_1" and "_2", so
    // that both get the same symbol.
    Dice dice(isFrame ? art.name.substr(0, art.name.find_first_of("_.")) : art.name);
    Painters::find(kind)(inside, inner, dice);
    if (art.kind.starts_with("round"))
        canvas.circle(x + side / 2., y + side / 2., side / 2.);
    else
        canvas.box(x, y, side, side, 4);
    const Canvas::Inside clipped(canvas);
    canvas.end();
    canvas.place(inside, x, y);
}

static void paintSign(Canvas& canvas, const std::string& name) {
    cairo_set_font_face(canvas.pen, gameFont());
    cairo_set_font_size(canvas.pen, 100);
    cairo_text_extents_t extents;
    cairo_text_extents(canvas.pen, name.c_str(), &extents);
    const double size = std::min(std::clamp(canvas.height / 7, 12., 20.), (canvas.width - 8) * 100 / extents.width);
    const double width = std::min(extents.width * size / 100 + size, canvas.width - 2), height = size * 1.35;
    const double top = canvas.height - height - 1;
    canvas.box((canvas.width - width) / 2, top, width, height, 3).paint({0x1c110a, 0.85}).stroke(Bronze, 1);
    canvas.text(name, canvas.width / 2, top + height / 2, size, PaleGold);
}

static void paintAllOver(Canvas& canvas, const Art& art) {
    Dice dice(art.name);
    const size_t colon = std::min(art.kind.find(':'), art.kind.size());
    if (const Painter painter = Painters::find(art.kind.substr(0, colon))) painter(canvas, art, dice);
    if (colon < art.kind.size()) paintInside(canvas, art, art.kind.substr(colon + 1));
    // The game writes names and numbers on a token, so it gets darker towards its lower edge.
    if (art.kind.starts_with("token"))
        canvas.box(0, 0, canvas.width, canvas.height).fill({0x140c08, 0.1}, {0x140c08, 0.85});
    if (art.isNamed) {
        paintSign(canvas, art.words);
    } else if (!art.words.empty()) {
        const double room = art.width * 1.5 / double(art.words.size());
        const double height = art.height > 300 ? 0.15 : 0.5;  // titles stand at the upper edge of a large picture
        canvas.text(art.words, art.width / 2., art.height * height, std::min(art.height * 0.6, room), PaleGold, Ink);
    }
}

Picture paint(const Art& art) {
    Canvas canvas(art.width, art.height);
    if (const Art::Part& part = art.within; part.width > 0) {
        Art smaller = art;
        smaller.width = part.width, smaller.height = part.height;
        Canvas drawn(part.width, part.height);
        paintAllOver(drawn, smaller);
        canvas.place(drawn, part.left, part.top);
    } else {
        paintAllOver(canvas, art);
    }
    // The strip has a medium colour, so that both dark and white texts are legible on it.
    if (const Art::Part& strip = art.lit; strip.width > 0)
        canvas.box(strip.left, strip.top, strip.width, strip.height, 4).paint({0xb8966a, 1});
    return canvas.picture();
}
