// Maps from above and scenes from the side, in a few colours.
#include <algorithm>
#include <cmath>

#include "Paint.h"

namespace {

void ridge(Canvas& c, Dice& dice, double base, double tall, Colour top, Colour low) {
    cairo_move_to(c.pen, 0, c.height);
    double x = 0;
    cairo_line_to(c.pen, 0, base);
    while (x < c.width) {
        const double step = dice.between(0.08, 0.2) * c.width, peak = base - dice.between(0.3, 1) * tall;
        cairo_curve_to(c.pen, x + step * 0.3, base, x + step * 0.4, peak, x + step * 0.5, peak);
        cairo_curve_to(c.pen, x + step * 0.6, peak, x + step * 0.7, base, x + step, base);
        x += step;
    }
    cairo_line_to(c.pen, c.width, c.height);
    cairo_close_path(c.pen);
    c.fill(top, low);
}

void scene(Canvas& c, const Art& art, Dice& dice) {
    const double h = c.height;
    const Colour sky = art.colour(dice.of<Colour>({0xc98f5a, 0x8fa7b5, 0xb58a8f}));
    c.box(0, 0, c.width, h).fill(sky.darker(0.35), sky.lighter(0.45));
    c.circle(c.width * dice.between(0.2, 0.8), h * 0.22, h * 0.07).fill({0xfff0c8, 0.85});
    ridge(c, dice, h * 0.55, h * 0.32, sky.mixed(0x4a5560, 0.5), sky);
    ridge(c, dice, h * 0.64, h * 0.2, sky.mixed(0x3a4a44, 0.75), sky.mixed(0x5a6a50, 0.6));
    c.box(0, h * 0.64, c.width, h * 0.36).fill(Colour{0x7a7145}, Colour{0x3e3a22});
    for (int i = 0; i < 60; ++i) {
        const double x = dice.between(0, c.width), y = dice.between(h * 0.66, h);
        c.shape({{x, y}, {x + 2, y - 5}, {x + 4, y}}, false).stroke({0x2c3018, 0.5}, 1);
    }
}

void tree(Canvas& c, double x, double y, double size) {
    c.oval(x + size * 0.2, y + size * 0.1, size * 0.6, size * 0.25).fill({0x000000, 0.25});
    c.shape({{x - size / 2, y}, {x, y - size * 1.3}, {x + size / 2, y}})
        .paint(Colour{0x4d6b3a}, Colour{0x26381f})
        .end();
}

void map(Canvas& c, const Art& art, Dice& dice) {
    const double w = c.width, h = c.height, unit = std::min(w, h);
    const Colour land = art.colour(dice.of<Colour>({0x7c7f46, 0x8c7a48, 0x6c7a4a}));
    c.box(0, 0, w, h).paintRound(land.lighter(0.15), land.darker(0.25)).end();
    for (int i = 0; i < 14; ++i) {
        Colour patch = dice.below(2) ? land.lighter(0.25) : land.darker(0.3);
        Colour none = patch;
        patch.alpha = 0.5, none.alpha = 0;
        c.oval(dice.between(0, w), dice.between(0, h), dice.between(0.1, 0.35) * w, dice.between(0.08, 0.3) * h)
            .paintRound(patch, none)
            .end();
    }
    double y = dice.between(0.2, 0.8) * h;
    cairo_move_to(c.pen, -10, y);
    for (double x = -10; x < w;) {
        const double step = dice.between(0.15, 0.3) * w, to = std::clamp(y + dice.between(-0.3, 0.3) * h, 0., h);
        cairo_curve_to(c.pen, x + step / 2, y, x + step / 2, to, x + step, to);
        x += step, y = to;
    }
    c.line(0x8a7a4e, unit * 0.075).line(0x3d6f86, unit * 0.06).stroke({0x9cc4cf, 0.5}, unit * 0.012);
    for (int i = 0; i < 9; ++i) {
        const double x = dice.between(0, w), base = dice.between(0.1, 1) * h, size = dice.between(0.05, 0.1) * unit;
        c.shape({{x - size, base}, {x, base - size * 1.3}, {x + size, base}})
            .paint(Colour{0xa59a80}, Colour{0x5b5443})
            .stroke({0x2d281c, 0.5}, 1);
        c.shape({{x, base - size * 1.3}, {x + size, base}, {x + size * 0.1, base}}).fill({0x000000, 0.2});
    }
    for (int i = 0; i < 60; ++i) tree(c, dice.between(0, w), dice.between(0, h), unit * 0.025);
}

void sea(Canvas& c, const Art& art, Dice& dice) {
    const Colour water = art.colour(0x2f6076);
    c.box(0, 0, c.width, c.height).paint(water.lighter(0.15), water.darker(0.4)).end();
    for (int i = 0; i < 90; ++i) {
        const double x = dice.between(0, c.width), y = dice.between(0, c.height), w = dice.between(10, 40);
        c.curve(x, y, {x + w / 3, y - 4, x + w * 2 / 3, y - 4, x + w, y}, false).stroke({0xbfe0e6, 0.25}, 1.4);
    }
}

const Painters land{{"scene", scene}, {"map", map}, {"sea", sea}};

}  // namespace
