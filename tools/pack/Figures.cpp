// People, beasts and things, as silhouettes with a little colour.
#include <algorithm>
#include <cmath>

#include "Paint.h"

namespace {

constexpr Colour Cloths[] = {0x8c2a20, 0x2f5b86, 0x3d7a4a, 0x7b4b8c, 0xb07a2a, 0x4a5560, 0xa5532d, 0x2c6f73};

// Draws in a unit square that lies in the middle of the canvas.
struct Unit {
    Unit(Canvas& canvas, double part = 1) : c(canvas) {
        cairo_save(c.pen);
        const double side = std::min(c.width, c.height) * part;
        cairo_translate(c.pen, (c.width - side) / 2, (c.height - side) / 2);
        cairo_scale(c.pen, side, side);
    }
    ~Unit() { cairo_restore(c.pen); }
    Canvas& c;
};
constexpr double Thin = 0.02;

void ground(Canvas& c, Colour middle, Colour edge) { c.box(0, 0, c.width, c.height).paintRound(middle, edge).end(); }

void head(Canvas& c, Dice& dice, bool lady, Colour cloth) {
    const Colour hair{dice.of<uint32_t>({0x17100d, 0x2a1a12, 0x3b3632})};
    if (lady) {
        c.oval(0.5, 0.36, 0.2, 0.23).fill(hair);
        c.oval(0.5, 0.12, 0.1, 0.09).fill(hair);
        c.shape({{0.32, 0.12}, {0.68, 0.15}}, false).stroke(Gold, 0.025);
        c.circle(0.68, 0.15, 0.03).fill(cloth.lighter(0.4));
    }
    c.oval(0.5, 0.4, lady ? 0.125 : 0.135, 0.17).paint(Skin.lighter(0.25), Skin.darker(0.15)).stroke(Ink, 0.008);
    for (const double x : {0.45, 0.55}) {
        c.oval(x, 0.4, 0.017, 0.011).fill(Ink);
        c.shape({{x - 0.03, 0.365}, {x + 0.03, lady ? 0.36 : 0.37}}, false).stroke(hair, 0.012);
    }
    c.shape({{0.47, 0.49}, {0.53, 0.49}}, false).stroke(lady ? Colour{0xa8301f} : Colour{0x6b3a26}, 0.016);
    if (lady) {
        c.curve(
             0.36, 0.42,
             {0.34, 0.15, 0.66, 0.15, 0.64, 0.42, 0.62, 0.3, 0.55, 0.26, 0.5, 0.26, 0.45, 0.26, 0.38, 0.3, 0.36, 0.42})
            .fill(hair);
        return;
    }
    if (dice.below(2))
        c.curve(0.4, 0.47,
                {0.42, 0.52, 0.58, 0.52, 0.6, 0.47, 0.6, 0.62, 0.53, 0.7, 0.5, 0.72, 0.47, 0.7, 0.4, 0.62, 0.4, 0.47})
            .fill(hair);
    switch (dice.below(3)) {
        case 0:  // a helmet with a plume
            c.curve(0.5, 0.14, {0.46, 0, 0.6, -0.02, 0.72, 0.08, 0.64, 0.06, 0.56, 0.1, 0.53, 0.16})
                .fill(cloth.lighter(0.25));
            c.curve(0.34, 0.4, {0.3, 0.1, 0.7, 0.1, 0.66, 0.4, 0.6, 0.3, 0.4, 0.3, 0.34, 0.4})
                .paint(Steel.lighter(0.5), Slate)
                .stroke(Ink, 0.01);
            c.shape({{0.38, 0.3}, {0.62, 0.3}}, false).stroke(Gold, 0.02);
            break;
        case 1:  // a scholar's cap
            c.curve(0.36, 0.34, {0.34, 0.2, 0.66, 0.2, 0.64, 0.34}).fill(hair);
            c.box(0.4, 0.1, 0.2, 0.15, 0.03).paint(cloth, cloth.darker(0.4)).stroke(Ink, 0.01);
            c.shape({{0.3, 0.17}, {0.7, 0.17}}, false).stroke(Gold, 0.015);
            break;
        default:  // a knot and a band
            c.oval(0.5, 0.17, 0.07, 0.06).fill(hair);
            c.curve(0.35, 0.38, {0.32, 0.16, 0.68, 0.16, 0.65, 0.38, 0.6, 0.29, 0.4, 0.29, 0.35, 0.38}).fill(hair);
            c.shape({{0.37, 0.31}, {0.63, 0.31}}, false).stroke(cloth.lighter(0.2), 0.028);
    }
}

void bust(Canvas& c, const Art& art, Dice& dice, bool lady) {
    const Colour cloth = art.colour(Cloths[dice.below(8)]);
    ground(c, cloth.mixed(0x6a5a44, 0.6).lighter(0.15), cloth.darker(0.75));
    cairo_save(c.pen);
    const double side = std::max(c.width, std::min(c.height * 0.95, c.width * 1.25));
    cairo_translate(c.pen, (c.width - side) / 2, c.height - side);
    cairo_scale(c.pen, side, side);
    c.curve(0.08, 1.02,
            {0.1, 0.75, 0.3, 0.68, 0.42, 0.6, 0.58, 0.6, 0.58, 0.6, 0.58, 0.6, 0.7, 0.68, 0.9, 0.75, 0.92, 1.02});
    c.paint(cloth.lighter(0.2), cloth.darker(0.5)).stroke(Ink, 0.012);
    c.shape({{0.4, 0.62}, {0.5, 0.86}, {0.6, 0.62}}, false).stroke(Gold, 0.02);
    if (!lady)
        for (const double x : {0.2, 0.8})
            c.oval(x, 0.8, 0.13, 0.09).paint(Bronze.lighter(0.3), Bronze.darker(0.4)).stroke(Ink, 0.012);
    c.box(0.44, 0.5, 0.12, 0.13).fill(Skin.darker(0.2));
    head(c, dice, lady, cloth);
    cairo_restore(c.pen);
}
void general(Canvas& c, const Art& art, Dice& dice) { bust(c, art, dice, false); }
void lady(Canvas& c, const Art& art, Dice& dice) { bust(c, art, dice, true); }

// What is the same in all frames of an animation, which are numbered behind a dash below.
Dice oneOfAll(const Art& art) {
    const size_t dash = art.name.rfind('_');
    return Dice(art.name.substr(0, dash == std::string::npos ? art.name.rfind('.') : dash));
}

// A whole figure in step with its phase.
void man(Canvas& c, const Art& art, Colour cloth, bool hasBow) {
    const double swing = std::sin(art.phase * 2 * M_PI) * 0.08, bob = std::abs(swing) / 3;
    c.shape({{0.46, 0.66}, {0.43 + swing, 0.94}}, false).stroke(Ink, 0.085);
    c.shape({{0.55, 0.66}, {0.58 - swing, 0.94}}, false).stroke(DarkWood, 0.085);
    if (!hasBow) {
        c.shape({{0.77 + swing / 2, 0.08}, {0.73 - swing / 2, 0.9}}, false).stroke(Wood, 0.025);
        c.shape({{0.77 + swing / 2, 0.0}, {0.81 + swing / 2, 0.1}, {0.73 + swing / 2, 0.1}})
            .paint(Steel.lighter(0.6))
            .stroke(Ink, 0.008);
    }
    c.curve(0.36, 0.72 - bob,
            {0.34, 0.5, 0.36, 0.34, 0.5, 0.33, 0.64, 0.34, 0.66, 0.5, 0.64, 0.72, 0.64, 0.72, 0.36, 0.72, 0.36, 0.72});
    c.paint(cloth.lighter(0.3), cloth.darker(0.4)).stroke(Ink, 0.015);
    c.shape({{0.36, 0.58 - bob}, {0.64, 0.58 - bob}}, false).stroke(Gold, 0.03);
    c.shape({{0.6, 0.42 - bob}, {0.75, 0.52 - bob}}, false).stroke(cloth.darker(0.2), 0.07);
    if (hasBow) {
        c.shape({{0.7, 0.16}, {0.58 - swing / 2, 0.5}, {0.7, 0.84}}, false).stroke(PaleGold, 0.01);
        c.curve(0.7, 0.16, {0.9, 0.34, 0.9, 0.66, 0.7, 0.84}, false).stroke(Wood.lighter(0.25), 0.035);
        c.shape({{0.56 - swing / 2, 0.5}, {0.94 - swing / 2, 0.5}}, false).stroke(Ink, 0.014);
    }
    c.circle(0.5, 0.23 - bob, 0.095).paint(Skin).stroke(Ink, 0.01);
    c.curve(0.39, 0.22 - bob, {0.37, 0.04, 0.63, 0.04, 0.61, 0.22, 0.55, 0.17, 0.45, 0.17, 0.39, 0.22 - bob})
        .paint(Steel.lighter(0.3), Slate)
        .stroke(Ink, 0.01);
}
template <bool hasBow>
void soldier(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.96);
    c.oval(0.5, 0.96, 0.25, 0.035).fill({0x000000, 0.35});
    man(c, art, art.colour(Cloths[oneOfAll(art).below(8)]), hasBow);
}

void horseShape(Canvas& c, const Art& art, Colour coat) {
    const double step = std::sin(art.phase * 2 * M_PI) * 0.09;
    c.oval(0.48, 0.93, 0.36, 0.035).fill({0x000000, 0.3});
    for (const auto& [x, move] : {std::pair{0.26, step}, {0.34, -step}, {0.6, -step}, {0.68, step}})
        c.shape({{x, 0.6}, {x + move / 2, 0.75}, {x + move, 0.92}}, false).stroke(coat.darker(0.35), 0.055);
    c.curve(0.18, 0.46, {0.08, 0.5, 0.06, 0.62, 0.1, 0.74}, false).stroke(coat.darker(0.55), 0.05);
    c.curve(0.17, 0.5, {0.2,  0.36, 0.42, 0.42, 0.56, 0.4,  0.66, 0.36, 0.7,  0.2,  0.76, 0.12, 0.8,  0.06,
                        0.84, 0.12, 0.84, 0.16, 0.9,  0.22, 0.95, 0.27, 0.93, 0.32, 0.88, 0.35, 0.84, 0.3,
                        0.8,  0.3,  0.78, 0.42, 0.76, 0.58, 0.7,  0.64, 0.5,  0.68, 0.24, 0.7,  0.17, 0.5});
    c.paint(coat.lighter(0.25), coat.darker(0.3)).stroke(Ink, 0.012);
    c.curve(0.57, 0.4, {0.62, 0.3, 0.68, 0.14, 0.77, 0.09}, false).stroke(coat.darker(0.6), 0.05);
    c.circle(0.84, 0.2, 0.014).fill(Ink);
    c.box(0.38, 0.38, 0.16, 0.14, 0.04).paint(Lacquer.lighter(0.2), Lacquer).stroke(Gold, 0.015);
}
constexpr Colour Coats[] = {0x6b3f22, 0x2e211b, 0xb9a68a, 0x8f5a2c};
void horse(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.98);
    horseShape(c, art, art.colour(Coats[oneOfAll(art).below(4)]));
}
void rider(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.98);
    Dice same = oneOfAll(art);
    const Colour cloth = art.colour(Cloths[same.below(8)]);
    cairo_save(c.pen);
    cairo_translate(c.pen, 0.02, 0.2);
    cairo_scale(c.pen, 0.8, 0.8);
    horseShape(c, art, Coats[same.below(4)]);
    cairo_restore(c.pen);
    cairo_save(c.pen);
    c.box(0, 0, 1, 0.6);
    const Canvas::Inside upper(c);
    c.end();
    cairo_translate(c.pen, 0.06, 0);
    cairo_scale(c.pen, 0.72, 0.82);
    man(c, art, cloth, false);
    cairo_restore(c.pen);
}
// A catapult; its arm swings.
void engine(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.98);
    const double lift = std::sin(art.phase * 2 * M_PI) * 0.12;
    c.oval(0.5, 0.94, 0.4, 0.03).fill({0x000000, 0.3});
    c.shape({{0.2, 0.28 + lift}, {0.72, 0.62}}, false).line(Ink, 0.07).stroke(Wood.lighter(0.3), 0.045);
    c.circle(0.2, 0.25 + lift, 0.08).paint(Slate.lighter(0.4), Slate.darker(0.4)).stroke(Ink, 0.012);
    for (const auto& [x, lean] : {std::pair{0.34, 0.16}, {0.66, -0.16}})
        c.shape({{x, 0.78}, {x + lean, 0.36}}, false).line(Ink, 0.07).stroke(Wood.lighter(0.15), 0.045);
    c.box(0.1, 0.7, 0.8, 0.1, 0.02).paint(Wood.lighter(0.3), Wood.darker(0.2)).stroke(Ink, 0.012);
    for (const double x : {0.25, 0.75}) {
        c.circle(x, 0.83, 0.11).paint(Wood.lighter(0.2), DarkWood).stroke(Ink, 0.015);
        c.circle(x, 0.83, 0.035).fill(Gold);
    }
}

void ship(Canvas& c, const Art& art, Dice& dice) {
    const Unit unit(c, 0.98);
    const Colour sail = art.colour(dice.of<Colour>({0xb5482e, 0xd9c08a, 0x8a5a3a}));
    c.shape({{0.46, 0.08}, {0.46, 0.74}}, false).stroke(Wood, 0.03);
    c.curve(0.5, 0.12,
            {0.74, 0.18, 0.82, 0.4, 0.8, 0.62, 0.7, 0.6, 0.58, 0.6, 0.5, 0.62, 0.54, 0.44, 0.54, 0.3, 0.5, 0.12})
        .paint(sail.lighter(0.3), sail.darker(0.2))
        .stroke(Ink, 0.012);
    c.curve(0.42, 0.2,
            {0.3, 0.28, 0.2, 0.46, 0.2, 0.6, 0.28, 0.58, 0.36, 0.6, 0.42, 0.62, 0.4, 0.44, 0.4, 0.34, 0.42, 0.2})
        .paint(sail.lighter(0.2), sail.darker(0.3))
        .stroke(Ink, 0.012);
    c.curve(0.04, 0.62, {0.1,  0.74, 0.2,  0.74, 0.5,  0.74, 0.76, 0.74, 0.88, 0.72, 0.96, 0.58, 0.94, 0.78, 0.86,
                         0.92, 0.74, 0.92, 0.5,  0.92, 0.3,  0.92, 0.22, 0.92, 0.1,  0.9,  0.06, 0.76, 0.04, 0.62})
        .paint(Wood.lighter(0.3), DarkWood)
        .stroke(Ink, 0.015);
    c.shape({{0.14, 0.8}, {0.88, 0.8}}, false).stroke(Gold, 0.015);
}

// A hall with curved roofs; a higher look or a larger picture has more storeys.
void building(Canvas& c, const Art& art, Dice& dice) {
    const Unit unit(c, 0.98);
    const Colour roof = art.colour(dice.of<Colour>({0x5a6a72, 0x7a3326, 0x3f6b5c, 0x6b5a3a}));
    const int storeys = 1 + dice.below(3);
    c.box(0.08, 0.88, 0.84, 0.09, 0.01).paint(Slate.lighter(0.3), Slate.darker(0.3)).stroke(Ink, 0.012);
    double low = 0.88, wide = 0.36;
    for (int i = 0; i < storeys; ++i) {
        const double tall = 0.62 / storeys, top = low - tall, eaves = top + tall * 0.45;
        c.box(0.5 - wide * 0.8, eaves - 0.02, wide * 1.6, low - eaves + 0.02)
            .paint(Colour{0xa33c28}, Colour{0x5c1c13})
            .stroke(Ink, 0.01);
        for (int k = 0; k < 5; ++k) {
            const double x = 0.5 + wide * 0.8 * (k - 2) / 2.2;
            c.shape({{x, eaves}, {x, low}}, false).stroke(DarkWood, 0.02);
        }
        if (i == 0) c.box(0.44, low - 0.14, 0.12, 0.14, 0.02).paint(Ink).stroke(Gold, 0.01);
        c.curve(0.5 - wide * 0.45, top,
                {0.5 - wide * 0.7, eaves - 0.04, 0.5 - wide, eaves, 0.5 - wide * 1.25, eaves - 0.03, 0.5 - wide,
                 eaves + 0.05, 0.5 + wide, eaves + 0.05, 0.5 + wide * 1.25, eaves - 0.03, 0.5 + wide, eaves,
                 0.5 + wide * 0.7, eaves - 0.04, 0.5 + wide * 0.45, top});
        c.paint(roof.lighter(0.35), roof.darker(0.35)).stroke(Ink, 0.012);
        c.shape({{0.5 - wide * 0.45, top}, {0.5 + wide * 0.45, top}}, false).stroke(Gold, 0.022);
        low = top + 0.01, wide *= 0.72;
    }
}

void sword(Canvas& c, Colour colour) {
    c.shape({{0.8, 0.1}, {0.88, 0.18}, {0.42, 0.66}, {0.34, 0.58}}).paint(Steel.lighter(0.7), Steel).stroke(Ink, Thin);
    c.shape({{0.26, 0.5}, {0.5, 0.74}}, false).stroke(Ink, 0.1);
    c.shape({{0.26, 0.5}, {0.5, 0.74}}, false).stroke(Gold, 0.06);
    c.shape({{0.34, 0.66}, {0.16, 0.84}}, false).stroke(Ink, 0.1);
    c.shape({{0.34, 0.66}, {0.16, 0.84}}, false).stroke(colour, 0.065);
}
void shield(Canvas& c, Colour colour) {
    c.curve(0.5, 0.1, {0.6,  0.2, 0.75, 0.2,  0.84, 0.18, 0.86, 0.55, 0.72, 0.8, 0.5, 0.92,
                       0.28, 0.8, 0.14, 0.55, 0.16, 0.18, 0.25, 0.2,  0.4,  0.2, 0.5, 0.1});
    c.paint(colour.lighter(0.3), colour.darker(0.35)).line(Ink, 0.07).stroke(Gold, 0.04);
    c.circle(0.5, 0.48, 0.12).paint(PaleGold, Bronze).stroke(Ink, Thin);
}
void jar(Canvas& c, Colour colour) {
    c.curve(0.38, 0.24, {0.4,  0.34, 0.16, 0.4,  0.18, 0.62, 0.2,  0.84, 0.36, 0.9,  0.5,  0.9,
                         0.64, 0.9,  0.8,  0.84, 0.82, 0.62, 0.84, 0.4,  0.6,  0.34, 0.62, 0.24});
    c.paint(colour.lighter(0.45), colour.darker(0.4)).stroke(Ink, Thin);
    c.box(0.33, 0.12, 0.34, 0.14, 0.04).paint(Lacquer.lighter(0.3), Lacquer).stroke(Ink, Thin);
    c.shape({{0.22, 0.56}, {0.78, 0.56}}, false).stroke(Gold, 0.03);
}
void scroll(Canvas& c, Colour colour) {
    c.box(0.24, 0.2, 0.52, 0.6).paint(Parchment.lighter(0.4), Parchment).stroke(Ink, Thin);
    for (const double y : {0.36, 0.48, 0.6}) c.shape({{0.34, y}, {0.66, y}}, false).stroke({0x6b4a2a, 0.7}, 0.025);
    for (const double y : {0.17, 0.83})
        c.box(0.12, y - 0.06, 0.76, 0.12, 0.06).paint(colour.lighter(0.3), colour.darker(0.3)).stroke(Ink, Thin);
}
void gem(Canvas& c, Colour colour) {
    c.shape({{0.28, 0.2}, {0.72, 0.2}, {0.9, 0.44}, {0.5, 0.9}, {0.1, 0.44}})
        .paint(colour.lighter(0.6), colour.darker(0.3))
        .stroke(Ink, Thin);
    c.shape({{0.1, 0.44}, {0.36, 0.44}, {0.5, 0.9}, {0.64, 0.44}, {0.9, 0.44}}, false).stroke({0xffffff, 0.5}, 0.015);
    c.shape({{0.28, 0.2}, {0.36, 0.44}, {0.5, 0.2}, {0.64, 0.44}, {0.72, 0.2}}, false).stroke({0xffffff, 0.5}, 0.015);
}
void armour(Canvas& c, Colour colour) {
    c.curve(0.3, 0.14,
            {0.4,  0.26, 0.6,  0.26, 0.7,  0.14, 0.84, 0.18, 0.92, 0.3,  0.94, 0.44, 0.84, 0.48, 0.8,  0.46,
             0.76, 0.42, 0.74, 0.6,  0.78, 0.76, 0.8,  0.9,  0.6,  0.94, 0.4,  0.94, 0.2,  0.9,  0.22, 0.76,
             0.26, 0.6,  0.24, 0.42, 0.2,  0.46, 0.16, 0.48, 0.06, 0.44, 0.08, 0.3,  0.16, 0.18, 0.3,  0.14});
    c.paint(colour.lighter(0.3), colour.darker(0.4)).stroke(Ink, Thin);
    for (const double y : {0.5, 0.62, 0.74, 0.86}) c.shape({{0.26, y}, {0.74, y}}, false).stroke(Gold, 0.02);
    c.circle(0.5, 0.38, 0.08).paint(PaleGold, Bronze).stroke(Ink, 0.015);
}
void book(Canvas& c, Colour colour) {
    c.box(0.2, 0.12, 0.62, 0.76, 0.04).paint(colour.lighter(0.25), colour.darker(0.35)).stroke(Ink, Thin);
    c.box(0.42, 0.2, 0.18, 0.5, 0.01).paint(Parchment).stroke(Gold, 0.015);
    for (const double y : {0.22, 0.4, 0.6, 0.78}) c.shape({{0.2, y}, {0.3, y}}, false).stroke(PaleGold, 0.02);
}
void bag(Canvas& c, Colour colour) {
    c.curve(0.4, 0.3,
            {0.1, 0.44, 0.08, 0.88, 0.3, 0.9, 0.44, 0.92, 0.56, 0.92, 0.7, 0.9, 0.92, 0.88, 0.9, 0.44, 0.6, 0.3})
        .paint(colour.lighter(0.3), colour.darker(0.35))
        .stroke(Ink, Thin);
    c.shape({{0.4, 0.3}, {0.3, 0.12}, {0.44, 0.18}, {0.5, 0.1}, {0.56, 0.18}, {0.7, 0.12}, {0.6, 0.3}})
        .paint(colour.lighter(0.2))
        .stroke(Ink, Thin);
    c.shape({{0.36, 0.3}, {0.64, 0.3}}, false).stroke(Gold, 0.05);
}
void herb(Canvas& c, Colour colour) {
    c.shape({{0.5, 0.92}, {0.5, 0.3}}, false).stroke(Jade.darker(0.3), 0.04);
    for (const bool right : {false, true})
        for (const double y : {0.36, 0.56, 0.76}) {
            const double x = right ? 0.86 : 0.14;
            c.curve(0.5, y + 0.1, {0.5, y - 0.1, x, y - 0.16, x, y - 0.16, x, y + 0.06, 0.6, y + 0.12, 0.5, y + 0.1})
                .paint(colour.mixed(Jade, 0.6).lighter(0.2), Jade.darker(0.3))
                .stroke(Ink, 0.012);
        }
    c.circle(0.5, 0.2, 0.1).paint(colour.lighter(0.3), colour).stroke(Ink, 0.015);
}
void chestShape(Canvas& c, Colour colour) {
    c.box(0.1, 0.42, 0.8, 0.44, 0.03).paint(colour.lighter(0.15), colour.darker(0.4)).stroke(Ink, Thin);
    c.curve(0.08, 0.44, {0.08, 0.1, 0.92, 0.1, 0.92, 0.44}).paint(colour.lighter(0.35), colour).stroke(Ink, Thin);
    for (const double x : {0.24, 0.76}) c.shape({{x, 0.22}, {x, 0.86}}, false).stroke(Gold, 0.05);
    c.box(0.42, 0.38, 0.16, 0.18, 0.03).paint(PaleGold, Bronze).stroke(Ink, 0.015);
}

void flagShape(Canvas& c, Colour colour) {
    c.shape({{0.2, 0.04}, {0.2, 0.98}}, false).stroke(Wood, 0.05);
    c.shape({{0.22, 0.1}, {0.95, 0.14}, {0.82, 0.32}, {0.95, 0.52}, {0.22, 0.52}})
        .paint(colour.lighter(0.3), colour.darker(0.3))
        .stroke(Gold, 0.02);
}

template <void (*draw)(Canvas&, Colour), uint32_t usual>
void one(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.96);
    draw(c, art.colour(usual));
}

// A name tells what it shows; otherwise it is one thing or another.
void thing(Canvas& c, const Art& art, Dice& dice) {
    const Colour colour = art.colour(Cloths[dice.below(8)]);
    constexpr std::pair<const char*, void (*)(Canvas&, Colour)> things[] = {
        {"sword", sword},      {"shield", shield},  {"jar", jar},        {"scroll", scroll}, {"jade", gem},
        {"armour", armour},    {"book", book},      {"purse", bag},      {"herb", herb},     {"chest", chestShape},
        {"banner", flagShape}, {"glaive", sword},   {"halberd", sword},  {"coat", armour},   {"plate", armour},
        {"cloak", armour},     {"letter", scroll},  {"order", scroll},   {"shard", gem},     {"stone", gem},
        {"seal", gem},         {"box", chestShape}, {"flag", flagShape}, {"wine", jar}};
    if (art.name.find("colt") != std::string::npos || art.name.find("steed") != std::string::npos)
        return horse(c, art, dice);
    const Unit unit(c, 0.92);
    for (const auto& [word, draw] : things)
        if (art.name.find(word) != std::string::npos) return draw(c, colour);
    things[dice.below(9)].second(c, colour);
}
// An item's picture with its ground.
void item(Canvas& c, const Art& art, Dice& dice) {
    ground(c, 0x5a4632, 0x20140d);
    thing(c, art, dice);
}
void coin(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xe0a92f);
    c.circle(0.5, 0.5, 0.46).paint(colour.lighter(0.6), colour.darker(0.3)).stroke(Ink, 0.04);
    c.circle(0.5, 0.5, 0.37).stroke(colour.darker(0.4), 0.035);
    c.box(0.38, 0.38, 0.24, 0.24).fill(Ink);
}
void ingot(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xf0bd35);
    c.curve(0.04, 0.36,
            {0.2,  0.46, 0.3,  0.5,  0.36, 0.5,  0.3, 0.2,  0.7, 0.2,  0.64, 0.5,  0.7,  0.5,  0.8,  0.46, 0.96, 0.36,
             0.94, 0.6,  0.84, 0.82, 0.72, 0.84, 0.5, 0.86, 0.4, 0.86, 0.28, 0.84, 0.16, 0.82, 0.06, 0.6,  0.04, 0.36})
        .paint(colour.lighter(0.6), colour.darker(0.35))
        .stroke(Ink, 0.035);
}
void flag(Canvas& c, const Art& art, Dice& dice) {
    const Unit unit(c);
    const Colour colour = art.colour(Cloths[dice.below(8)]);
    const double wave = std::sin(art.phase * 2 * M_PI) * 0.08;
    c.shape({{0.2, 0.04}, {0.2, 0.98}}, false).stroke(Wood, 0.05);
    c.curve(0.22, 0.1,
            {0.45, 0.1 + wave, 0.65, 0.1 - wave, 0.95, 0.14, 0.85, 0.3, 0.85, 0.3, 0.95, 0.52, 0.65, 0.52 - wave, 0.45,
             0.5 + wave, 0.22, 0.52})
        .paint(colour.lighter(0.3), colour.darker(0.3))
        .stroke(Gold, 0.02);
}
void medal(Canvas& c, const Art& art, Dice& dice) {
    const Unit unit(c);
    const Colour colour = art.colour(dice.of<Colour>({0xc98a2c, 0x9aa3ab, 0xa8602f, 0x6d3f86, 0x35618f}));
    c.shape({{0.28, 0.02}, {0.72, 0.02}, {0.58, 0.46}, {0.42, 0.46}})
        .paint(Lacquer.lighter(0.2), Lacquer)
        .stroke(Ink, Thin);
    c.circle(0.5, 0.64, 0.32).paint(colour.lighter(0.5), colour.darker(0.3)).stroke(Ink, 0.03);
    c.circle(0.5, 0.64, 0.22).stroke(PaleGold, 0.025);
    c.shape({{0.5, 0.48}, {0.62, 0.64}, {0.5, 0.8}, {0.38, 0.64}}).fill(PaleGold);
}

// One row of square steps in which a face moves.
void faces(Canvas& c, const Art&, Dice& dice) {
    const int eyes = dice.below(4), mouth = dice.below(4), steps = int(c.width / c.height);
    for (int step = 0; step < steps; ++step) {
        cairo_save(c.pen);
        cairo_translate(c.pen, step * c.height, 0);
        cairo_scale(c.pen, c.height, c.height);
        const double move = std::sin(step * 2 * M_PI / steps) * 0.05, y = 0.5 + move / 2;
        c.circle(0.5, y, 0.42).paintRound(0xffe58a, 0xe8a52c).stroke(0x6b3f10, 0.05);
        for (const double x : {0.35, 0.65}) {
            if (eyes == 0 || (eyes == 1 && step == 0))
                c.shape({{x - 0.08, y - 0.08}, {x, y - 0.14}, {x + 0.08, y - 0.08}}, false).stroke(Ink, 0.06);
            else
                c.oval(x + (eyes == 2 ? move : 0), y - 0.1, 0.06, eyes == 3 ? 0.11 : 0.08).fill(Ink);
        }
        const double bend = mouth == 0 ? 0.28 : mouth == 1 ? 0.04 : 0.2 + move;
        c.curve(0.3, y + 0.12, {0.36, y + bend, 0.64, y + bend, 0.7, y + 0.12}, mouth == 2);
        if (mouth == 2) c.paint(Lacquer);
        c.stroke(Ink, 0.05);
        if (mouth == 3) c.curve(0.78, y - 0.05, {0.7, y + 0.1, 0.88, y + 0.1, 0.78, y - 0.05}).fill(0x5fb4e0);
        cairo_restore(c.pen);
    }
}

// Light around something, turning with its phase.
void glow(Canvas& c, const Art& art, Dice&) {
    const Colour colour = art.colour(0xffd566);
    const Unit unit(c);
    Colour none = colour, light = colour;
    none.alpha = 0, light.alpha = 0.45 + 0.25 * std::sin(art.phase * 2 * M_PI);
    c.circle(0.5, 0.5, 0.5).paintRound(light, none).end();
    for (int i = 0; i < 8; ++i) {
        const double angle = (i + art.phase) * M_PI / 4, reach = i % 2 ? 0.34 : 0.48;
        const double x = 0.5 + std::cos(angle) * reach, y = 0.5 + std::sin(angle) * reach;
        c.shape({{0.5 + std::cos(angle + 0.25) * 0.12, 0.5 + std::sin(angle + 0.25) * 0.12},
                 {x, y},
                 {0.5 + std::cos(angle - 0.25) * 0.12, 0.5 + std::sin(angle - 0.25) * 0.12}});
        Colour ray = colour.lighter(0.6);
        ray.alpha = 0.55;
        c.fill(ray);
    }
}
// A ring that runs around a button.
void ring(Canvas& c, const Art& art, Dice&) {
    const Colour colour = art.colour(0xffd566);
    const double rim = std::clamp(std::min(c.width, c.height) / 12, 2., 6.);
    c.box(rim, rim, c.width - 2 * rim, c.height - 2 * rim, rim * 2);
    Colour soft = colour;
    soft.alpha = 0.35;
    const double dash[] = {(c.width + c.height) / 4, (c.width + c.height) / 4};
    c.line(soft, rim * 1.8);
    cairo_set_dash(c.pen, dash, 2, -art.phase * (dash[0] + dash[1]));
    c.stroke(colour.lighter(0.7), rim);
    cairo_set_dash(c.pen, nullptr, 0, 0);
}
// Dots in a circle, one after the other lit.
void wheel(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    for (int i = 0; i < 12; ++i) {
        const double angle = i * M_PI / 6, behind = std::fmod(art.phase - i / 12. + 1, 1);
        c.circle(0.5 + std::sin(angle) * 0.37, 0.5 - std::cos(angle) * 0.37, 0.1).fill({0x140b06, 0.5});
        Colour light = art.colour(Gold).lighter(0.5 * (1 - behind));
        light.alpha = 1 - behind * 0.8;
        c.circle(0.5 + std::sin(angle) * 0.37, 0.5 - std::cos(angle) * 0.37, 0.075).fill(light);
    }
}
void smoke(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    Dice same("smoke");
    for (int i = 0; i < 7; ++i) {
        const double angle = same.between(0, 2 * M_PI), reach = (0.12 + art.phase * 0.24) * same.between(0.6, 1.2);
        Colour middle = art.colour(0xd8cdbb), edge = middle;
        middle.alpha = 0.8 * (1 - art.phase * 0.8), edge.alpha = 0;
        c.circle(0.5 + std::cos(angle) * reach, 0.5 + std::sin(angle) * reach, 0.12 + art.phase * 0.12)
            .paintRound(middle, edge)
            .end();
    }
}

const Painters figures{{"general", general},
                       {"lady", lady},
                       {"soldier", soldier<false>},
                       {"archer", soldier<true>},
                       {"rider", rider},
                       {"engine", engine},
                       {"horse", horse},
                       {"ship", ship},
                       {"building", building},
                       {"thing", thing},
                       {"item", item},
                       {"coin", coin},
                       {"ingot", ingot},
                       {"flag", flag},
                       {"medal", medal},
                       {"faces", faces},
                       {"glow", glow},
                       {"ring", ring},
                       {"wheel", wheel},
                       {"smoke", smoke},
                       {"sword", one<sword, 0x8c2a20>},
                       {"shield", one<shield, 0x35618f>},
                       {"armour", one<armour, 0x8a6534>},
                       {"book", one<book, 0x35618f>},
                       {"scroll", one<scroll, 0x7a1f17>},
                       {"jade", one<gem, 0x3c9a68>},
                       {"jar", one<jar, 0xa5532d>},
                       {"herb", one<herb, 0xc4702a>},
                       {"sack", one<bag, 0xc9a25a>},
                       {"chest", one<chestShape, 0x6b4226>}};

}  // namespace
