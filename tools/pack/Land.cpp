// Draws maps, landscapes, the inside of a palace, and streaks of light.
#include <algorithm>
#include <cmath>
#include <vector>

#include "Paint.h"

namespace {

// The colours of a landscape at a time of the day.
struct Hour {
    // The sky runs from sky down to horizon, and sight() mixes far and near into its two ridges.
    // Towers, trees and men take their shade from near, while ground is left to the callers of
    // sight().
    Colour sky, horizon, sun, far, near, ground;
};
// sight() picks a row by its number, so the order is part of the meaning: moving a row would
// change the picture behind every tint after it.
constexpr Hour Hours[] = {{0x33506b, 0xe9c79a, 0xfff0c8, 0x8d8f96, 0x4f5f52, 0x6b6a3c},   // morning
                          {0x4f8099, 0xd9e2d5, 0xfffbe8, 0x8fa9b0, 0x56734f, 0x77803f},   // noon
                          {0x43233a, 0xe08a4a, 0xffd08a, 0x7c4a4c, 0x3f2c33, 0x4a3424},   // evening
                          {0x0e1626, 0x4a6278, 0xe8eef2, 0x2f4358, 0x1b2a33, 0x1c2620}};  // night

// The path starts in the lower left corner, runs over the humps and closes through the lower right
// corner, so the fill covers everything below the ridge.
void ridge(Canvas& c, Dice& dice, double base, double tall, Colour top, Colour low) {
    cairo_move_to(c.pen, 0, c.height);
    // The first hump starts up to a tenth of the width outside the canvas, so the left edge cuts
    // it at a different place each time.
    double x = -dice.between(0, 0.1) * c.width;
    cairo_line_to(c.pen, x, base);
    // A step is at least 0.07 of the width, so at most 16 humps are needed for the 1.1 widths. The
    // last one may run past the right edge.
    while (x < c.width) {
        const double step = dice.between(0.07, 0.19) * c.width, peak = base - dice.between(0.3, 1) * tall;
        const double foot = base - dice.between(0, 0.25) * tall;
        // Both curves have a control point at the height of the peak, which makes the summit
        // round. The first control point lies at base, below the foot of the hump before, so the
        // valley dips a little.
        cairo_curve_to(c.pen, x + step * 0.28, base, x + step * 0.36, peak, x + step * 0.5, peak);
        cairo_curve_to(c.pen, x + step * 0.6, peak, x + step * 0.72, foot, x + step, foot);
        x += step;
    }
    cairo_line_to(c.pen, c.width, c.height);
    cairo_close_path(c.pen);
    c.fill(top, low);
}

void cloud(Canvas& c, Dice& dice, double x, double y, double size, Colour colour) {
    // Five flat ovals overlap at random. Each covers 0.3 in its middle, so two on top of each
    // other cover 1 - 0.7 * 0.7 = 0.51, which gives the cloud its uneven body.
    for (int i = 0; i < 5; ++i) {
        Colour middle = colour, edge = colour;
        // The edge keeps the colour and loses just its alpha, so the fade doesn't pass through
        // another tint. An alpha that the caller gave is overwritten.
        middle.alpha = 0.3, edge.alpha = 0;
        const double tall = dice.between(0.06, 0.14) * size, wide = dice.between(0.5, 1) * size;
        const double up = dice.between(-0.12, 0.12) * size, right = dice.between(-1, 1) * size;
        c.oval(x + right, y + up, wide, tall).paintRound(middle, edge).end();
    }
}

// Draws the silhouette of a tower with several roofs.
void pagoda(Canvas& c, double x, double base, double size, int roofs, Colour colour) {
    // roofs must not be zero.
    const double storey = size / roofs;
    for (int i = 0; i < roofs; ++i) {
        // Heights grow downwards, so each storey has a smaller low. With size 300 and three roofs,
        // a storey is 100 high and wide is 90, 75.6 and 61.2. From the eighth roof on, the factor
        // 1 - 0.16 * i would be negative.
        const double low = base - i * storey, wide = size * 0.3 * (1 - 0.16 * i), eaves = low - storey * 0.55;
        // The wall reaches one unit above the eaves and one below its foot, so that no seam shows
        // between the storeys.
        c.box(x - wide * 0.62, eaves - 1, wide * 1.24, low - eaves + 2).fill(colour);
        // The numbers after the starting point form three curves, each with two control points and
        // an end: down the left slope to the raised tip, along the underside, and up the right
        // slope.
        c.curve(x - wide * 0.4, low - storey,
                {x - wide * 0.6, eaves - storey * 0.1, x - wide, eaves, x - wide * 1.25, eaves - storey * 0.12,
                 x - wide, eaves + storey * 0.1, x + wide, eaves + storey * 0.1, x + wide * 1.25, eaves - storey * 0.12,
                 x + wide, eaves, x + wide * 0.6, eaves - storey * 0.1, x + wide * 0.4, low - storey})
            .fill(colour);
    }
    // The top roof ends at base - size. The spire starts 2 units below that to join it, and it
    // keeps a width of at least 1 so that it stays visible on small towers.
    c.shape({{x, base - size * 1.12}, {x, base - size + 2}}, false).stroke(colour, std::max(1., size / 40));
}

void pine(Canvas& c, double x, double base, double size, Colour colour) {
    c.shape({{x, base}, {x, base - size * 0.5}}, false).stroke(colour, size * 0.06);
    for (int i = 0; i < 4; ++i) {
        const double low = base - size * (0.18 + 0.2 * i), wide = size * (0.3 - 0.055 * i);
        c.curve(x, low - size * 0.3,
                {x - wide * 0.3, low - size * 0.1, x - wide, low, x - wide, low, x - wide * 0.4, low - size * 0.03,
                 x + wide * 0.4, low - size * 0.03, x + wide, low, x + wide, low, x + wide * 0.3, low - size * 0.1, x,
                 low - size * 0.3})
            .fill(colour);
    }
}

// Draws the sky and the mountains of a landscape. The caller then draws the ground over their lower part.
const Hour& sight(Canvas& c, const Art& art, Dice& dice) {
    static const std::pair<const char*, int> hours[] = {{"gold", 0}, {"green", 1}, {"red", 2}, {"blue", 3}};
    // The dice are used even if a tint then replaces the result. The draws after this one stay the
    // same, so a change of tint alone doesn't move the hills and clouds. An unknown tint keeps the
    // number from the dice.
    int which = dice.below(3);
    for (const auto& [tint, hour] : hours)
        if (art.tint == tint) which = hour;
    const Hour& hour = Hours[which];
    const double w = c.width, h = c.height, sunX = w * dice.between(0.25, 0.75), sunY = h * dice.between(0.16, 0.3);
    // The sky may stop at 0.7 of the height because the ridges start higher and are filled down to
    // the lower edge.
    c.box(0, 0, w, h * 0.7).fill(hour.sky, hour.horizon);
    // The halo fades out at 0.26 of the height. It is drawn before the disc, which would otherwise
    // look veiled.
    Colour halo = hour.sun, none = hour.sun;
    halo.alpha = 0.5, none.alpha = 0;
    c.circle(sunX, sunY, h * 0.26).paintRound(halo, none).end();
    c.circle(sunX, sunY, h * 0.062).fill(hour.sun);
    for (int i = 0; i < 4; ++i) {
        // Both numbers are drawn before the call, because C++ leaves the order open in which
        // arguments are evaluated. Two draws inside one call could swap their values with another
        // compiler.
        const double y = dice.between(0.08, 0.4) * h, x = dice.between(0, w);
        cloud(c, dice, x, y, w * 0.16, hour.sun.mixed(hour.horizon, 0.4));
    }
    // The distant ridge comes first, so the nearer one covers its foot. Its peaks reach up to 0.26
    // of the height, those of the nearer one up to 0.42. Mixing in the horizon makes the distant
    // one look hazy.
    ridge(c, dice, h * 0.56, h * 0.3, hour.far.mixed(hour.horizon, 0.25), hour.horizon);
    ridge(c, dice, h * 0.62, h * 0.2, hour.far.mixed(hour.near, 0.5), hour.horizon.mixed(hour.near, 0.4));
    // The reference points into the constant table, so it stays valid after the call.
    return hour;
}

// Everything is painted from back to front: sky and hills, town, ground, road, grass, and last the
// pines that frame the picture. A step moved forward would be covered by the later ones.
void scene(Canvas& c, const Art& art, Dice& dice) {
    const Hour& hour = sight(c, art, dice);
    // The town and the road share townX, so the road leads to the town wherever the dice put it.
    const double w = c.width, h = c.height, townX = w * dice.between(0.25, 0.75);
    const Colour town = hour.near.mixed(hour.far, 0.35);
    // The middle tower is the tall one with three roofs. Comparing with 0 is exact here, because
    // offset comes straight from the list.
    for (const double offset : {-0.13, 0.0, 0.11})
        pagoda(c, townX + offset * w, h * 0.655, h * (offset == 0 ? 0.17 : 0.1), offset == 0 ? 3 : 2, town);
    // The wall spans 0.635 to 0.675 of the height. It hides the feet of the towers at 0.655, and
    // the ground from 0.665 on covers its own foot.
    c.box(townX - w * 0.2, h * 0.635, w * 0.4, h * 0.04).fill(town);
    // The battlements end at 0.637 of the height, slightly inside the wall, so no gap opens
    // between them.
    for (double x = townX - w * 0.2; x < townX + w * 0.2; x += h * 0.02)
        c.box(x, h * 0.625, h * 0.011, h * 0.012).fill(town);
    // The extra unit of height keeps rounding from leaving a bare row at the lower edge.
    c.box(0, h * 0.665, w, h * 0.335 + 1).fill(hour.ground.lighter(0.12), hour.ground.darker(0.6));
    // The road is 0.02 of the width at the town and 0.22 at the lower edge, which gives the depth.
    // The repeated points in the lower corners make that edge straight.
    c.curve(townX, h * 0.665,
            {townX - w * 0.06, h * 0.75, townX + w * 0.16, h * 0.8, townX - w * 0.1, h, townX - w * 0.1, h,
             townX + w * 0.12, h, townX + w * 0.12, h, townX + w * 0.24, h * 0.8, townX, h * 0.75, townX + w * 0.02,
             h * 0.665})
        .fill(hour.horizon.mixed(hour.ground, 0.55), hour.ground.darker(0.3));
    for (int i = 0; i < 90; ++i) {
        // y is still a fraction here. Tufts grow towards the viewer: with a height of 1000 the
        // size is 5.8 at y = 0.69 and 25.6 at y = 1.
        const double y = dice.between(0.69, 1), size = h * 0.016 * (y - 0.6) * 4, x = dice.between(0, w);
        c.shape({{x, y * h}, {x + size * 0.3, y * h - size}, {x + size * 0.7, y * h}}, false)
            .stroke({0x16190c, 0.35}, 1);
    }
    for (const bool right : {false, true})
        for (int i = 0; i < 4; ++i) {
            // x is measured from the nearer side. The right group uses w - x, so both groups stay
            // close to their edges.
            const double x = dice.between(-0.02, 0.14) * w, size = h * dice.between(0.22, 0.42);
            pine(c, right ? w - x : x, h * dice.between(0.74, 0.95), size, hour.near.darker(0.5));
        }
}

// Draws an army with banners. The sky stays free for a title.
void army(Canvas& c, const Art& art, Dice& dice) {
    const Hour& hour = sight(c, art, dice);
    const double w = c.width, h = c.height;
    pagoda(c, w * 0.5, h * 0.7, h * 0.24, 3, hour.near.mixed(hour.far, 0.3));
    c.box(0, h * 0.66, w, h * 0.34 + 1).fill(hour.ground.mixed(hour.horizon, 0.25), hour.ground.darker(0.7));
    // Rows go from back to front, each lower, larger and darker than the one before: size grows
    // from 0.05 to 0.116 of the height. The front men must come last to cover those behind.
    for (int row = 0; row < 4; ++row) {
        const double base = h * (0.74 + row * 0.085), size = h * (0.05 + row * 0.022);
        const Colour men = hour.near.darker(0.25 + row * 0.2);
        // The row begins up to one size before the left edge and ends one size after the right
        // one, so that no gap shows at the sides.
        for (double x = dice.between(-1, 0) * size; x < w + size; x += size * dice.between(0.42, 0.62)) {
            const double y = base + dice.between(-0.15, 0.15) * size;
            c.circle(x, y - size * 0.72, size * 0.13).fill(men);
            c.curve(x - size * 0.25, y + size * 0.6,
                    {x - size * 0.3, y - size * 0.5, x - size * 0.15, y - size * 0.6, x, y - size * 0.6,
                     x + size * 0.15, y - size * 0.6, x + size * 0.3, y - size * 0.5, x + size * 0.25, y + size * 0.6})
                .fill(men);
            c.shape({{x + size * 0.24, y + size * 0.3}, {x + size * 0.3, y - size * dice.between(1.2, 1.5)}}, false)
                .stroke(men, size * 0.045);
            // Any draw but zero ends the work on this man, so few of them carry a banner.
            if (dice.below(9)) continue;
            const double top = y - size * 2.2;
            // The cloth darkens with the row as the men do, by up to 0.36 in front.
            const Colour cloth = dice.of<Colour>({0xa32a1c, 0x9a2a1e, 0x2f5b86, 0xb8862e}).darker(0.12 * row);
            c.shape({{x, y}, {x, top - size * 0.1}}, false).stroke(men, size * 0.06);
            c.curve(x, top,
                    {x + size * 0.3, top - size * 0.1, x + size * 0.5, top + size * 0.12, x + size * 0.85, top,
                     x + size * 0.75, top + size * 0.35, x + size * 0.75, top + size * 0.4, x + size * 0.85,
                     top + size * 0.8, x + size * 0.5, top + size * 0.9, x + size * 0.3, top + size * 0.7, x,
                     top + size * 0.8})
                .fill(cloth.lighter(0.15), cloth.darker(0.2));
        }
    }
}

// Draws the inside of a palace: pillars, curtains, and light from behind.
void hall(Canvas& c, const Art& art, Dice& dice) {
    const double w = c.width, h = c.height;
    const Colour wood = art.colour(dice.of<Colour>({0x5c2318, 0x4a3020, 0x3f3a2a}));
    // The light centre and dark edges of this background make the light seem to come from behind
    // the hall.
    c.box(0, 0, w, h).paintRound(wood.lighter(0.35), wood.darker(0.7)).end();
    // The panes are 0.05 of the width but lie 0.058 apart, and the gaps between them look like the
    // bars of a window. They span 0.3 to 0.698 of the width, which is nearly centred.
    for (int i = 0; i < 7; ++i)
        for (int k = 0; k < 4; ++k)
            c.box(w * (0.3 + i * 0.058), h * (0.2 + k * 0.11), w * 0.05, h * 0.1).fill({0xf5d99a, 0.18});
    // The floor and the carpet both narrow towards the line at 0.7 of the height. The same far
    // edge makes them look like one plane.
    c.shape({{0, h}, {w * 0.22, h * 0.7}, {w * 0.78, h * 0.7}, {w, h}}).fill(wood.darker(0.35), wood.darker(0.65));
    c.shape({{w * 0.3, h}, {w * 0.42, h * 0.7}, {w * 0.58, h * 0.7}, {w * 0.7, h}}).fill(Lacquer, Lacquer.darker(0.5));
    for (const double x : {0.05, 0.2, 0.8, 0.95}) {
        // The outer pillars are wider and reach down to 0.98 of the height, so they seem nearer
        // than the inner ones, which end at 0.75. The limits 0.1 and 0.9 avoid comparing fractions
        // for equality.
        const double wide = w * (x < 0.1 || x > 0.9 ? 0.06 : 0.035), low = h * (x < 0.1 || x > 0.9 ? 0.98 : 0.75);
        c.box(w * x - wide / 2, 0, wide, low).fill(Lacquer.lighter(0.15), Lacquer.darker(0.55));
        c.box(w * x - wide * 0.65, low - h * 0.03, wide * 1.3, h * 0.035, 3).fill(Bronze, Bronze.darker(0.5));
        c.box(w * x - wide * 0.65, h * 0.1, wide * 1.3, h * 0.025).fill(Gold, Bronze);
    }
    for (const bool right : {false, true}) {
        // Mirrors a fraction of the width for the right side, so one outline serves both curtains.
        const auto at = [&](double x) { return right ? w - x * w : x * w; };
        c.curve(at(0), 0,
                {at(0.3), 0, at(0.5), 0, at(0.5), h * 0.1, at(0.35), h * 0.22, at(0.2), h * 0.16, at(0.1), h * 0.42,
                 at(0.06), h * 0.5, at(0.02), h * 0.5, at(0), h * 0.45})
            .paint(Lacquer.lighter(0.2), Lacquer.darker(0.4))
            .stroke(Gold, 2);
    }
}

void tree(Canvas& c, double x, double y, double size) {
    // The shadow lies to the lower right and has to come before the tree, which stands on it. y is
    // the foot of the tree, not its middle.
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
        const double tall = dice.between(0.08, 0.3) * h, wide = dice.between(0.1, 0.35) * w;
        const double y = dice.between(0, h), x = dice.between(0, w);
        c.oval(x, y, wide, tall).paintRound(patch, none).end();
    }
    // The river crosses the left and the right edge in the middle, so that it continues on a map beside this one.
    std::vector<std::pair<double, double>> river{{0, h / 2}};
    cairo_move_to(c.pen, 0, h / 2);
    while (river.back().first < w) {
        const auto [x, y] = river.back();
        const double step = dice.between(0.15, 0.3) * w, bend = dice.between(-0.3, 0.3) * h;
        // If fewer than one and a half steps are left, the river goes straight to the edge. With a
        // width of 1000 and a step of 200, it does so from 750 but not from 700. This avoids a
        // tiny last piece, and toX is exactly w, which ends the loop.
        const bool isLast = x + 1.5 * step > w;
        const double toX = isLast ? w : x + step, toY = isLast ? h / 2 : std::clamp(y + bend, 0.15 * h, 0.85 * h);
        // Both control points lie halfway across, each at the height of its own end. The river
        // therefore enters and leaves every point level, and the pieces join without a kink.
        cairo_curve_to(c.pen, (x + toX) / 2, y, (x + toX) / 2, toY, toX, toY);
        // The list must follow the drawn path point by point, because isDry() below works out the
        // river's course from it.
        river.emplace_back(toX, toY);
    }
    // The same path is drawn three times, each time narrower: the banks, the water and a bright
    // line in the middle.
    c.line(0x8a7a4e, unit * 0.075).line(0x3d6f86, unit * 0.06).stroke({0x9cc4cf, 0.5}, unit * 0.012);
    // Tells whether something with its foot at y and a height of size keeps clear of the river at
    // this x.
    const auto isDry = [&](double x, double y, double size) {
        // The search stops at the last point even if x lies beyond the right edge. The loop above
        // has added at least one point, so river[i] exists.
        size_t i = 1;
        while (i + 1 < river.size() && river[i].first < x) ++i;
        const auto [x0, y0] = river[i - 1];
        const auto [x1, y1] = river[i];
        // Trees can stand slightly outside the map, and the clamp gives them the height of the
        // nearest end. The bank is wider than half the drawn river, 0.05 against 0.0375 of unit,
        // plus the size of the object.
        const double part = std::clamp((x - x0) / (x1 - x0), 0., 1.), bank = unit * 0.05 + size;
        // This smooth step comes close to the drawn curve without solving it for x. They agree at
        // both ends and in the middle; a quarter of the way along, it has covered 0.16 of the
        // change in height.
        const double middle = y0 + (y1 - y0) * part * part * (3 - 2 * part);
        return y < middle - bank || y - size > middle + bank;
    };
    for (int i = 0; i < 14; ++i) {
        const double x = dice.between(0.1, 0.9) * w, base = dice.between(0.15, 1) * h;
        const double size = dice.between(0.04, 0.09) * unit;
        if (!isDry(x, base, size)) continue;
        // The small side peaks come first, so that the large one in the middle covers their inner
        // slopes.
        for (const double side : {0.9, -0.7, 0.0}) {
            const double part = size * (side == 0 ? 1 : 0.65), middle = x + side * size, top = base - part * 1.3;
            c.shape({{middle - part, base}, {middle - part * 0.1, top}, {middle + part, base}})
                .paint(Colour{0xa59a80}, Colour{0x5b5443})
                .stroke({0x2d281c, 0.5}, 1);
            // Darkens a strip of the right slope, so the light seems to come from the left.
            c.shape({{middle - part * 0.1, top}, {middle + part, base}, {middle + part * 0.1, base}})
                .fill({0x000000, 0.2});
        }
    }
    for (int wood = 0; wood < 16; ++wood) {
        const double x = dice.between(0, w), y = dice.between(0, h);
        // The count is drawn once and then runs down. A draw in the condition would be repeated on
        // every turn.
        for (int i = dice.below(9) + 2; i > 0; --i) {
            const double treeX = x + dice.between(-0.08, 0.08) * unit, treeY = y + dice.between(-0.05, 0.05) * unit;
            // Each tree is tested by itself, so a wood at the river loses some trees instead of
            // vanishing.
            if (isDry(treeX, treeY, unit * 0.02)) tree(c, treeX, treeY, unit * 0.026);
        }
    }
}

// Draws the whole world like an old map, with its coast, mountains and rivers.
void world(Canvas& c, const Art& art, Dice& dice) {
    const double w = c.width, h = c.height;
    const Colour water{0x6f99a3}, land = art.colour(0x948258);
    c.box(0, 0, w, h).paintRound(water.lighter(0.25), water.darker(0.35)).end();
    std::vector<std::pair<double, double>> coast;
    for (int i = 0; i < 60; ++i) {
        // Sixty points, 6 degrees apart, go once around. The sine adds three broad bulges and the
        // dice make the coast ragged; reach stays between 0.388 and 0.492.
        const double angle = i * M_PI / 30, reach = 0.44 + 0.03 * std::sin(3 * angle) + dice.between(-0.022, 0.022);
        coast.emplace_back(w * (0.47 + std::cos(angle) * reach), h * (0.5 + std::sin(angle) * reach));
    }
    // Without a current point, cairo treats the first line as a move, so no stray line leads to
    // the coast.
    cairo_new_sub_path(c.pen);
    for (const auto& [x, y] : coast) cairo_line_to(c.pen, x, y);
    cairo_close_path(c.pen);
    // The wide lines add up towards the shore: they cover about 0.12, then 0.26, then 0.42. The
    // land is painted after them and hides their inner halves.
    for (const auto& [wide, alpha] : {std::pair{70., 0.12}, {44., 0.16}, {20., 0.22}}) c.line({0xf3ead0, alpha}, wide);
    c.paintRound(land.lighter(0.25), land.darker(0.15)).line({0x5d4426, 0.9}, 4);
    // The coast must still be the current path here, so end() comes afterwards. The rivers,
    // mountains and trees below are spread over the whole canvas and rely on this border to stay
    // on the land.
    const Canvas::Inside inside(c);
    c.end();
    for (int i = 0; i < 22; ++i) {
        const Colour patch = dice.of<Colour>({0x74824a, 0x8a6d42, 0x6b7d50, 0xa3925f});
        Colour middle = patch, none = patch;
        middle.alpha = 0.5, none.alpha = 0;
        const double tall = dice.between(0.08, 0.2) * h, wide = dice.between(0.08, 0.2) * w;
        const double y = dice.between(0, h), x = dice.between(0, w);
        c.oval(x, y, wide, tall).paintRound(middle, none).end();
    }
    for (const double from : {0.3, 0.62}) {
        double y = h * from;
        cairo_move_to(c.pen, 0, y);
        for (double x = 0; x < w;) {
            // The new height is measured from the river's own line and not from the last point, so
            // it can't drift away. The upper river stays above 0.4 of the height and the lower one
            // below 0.52, so they don't meet.
            const double step = w * dice.between(0.08, 0.16), to = h * (from + dice.between(-0.1, 0.1));
            cairo_curve_to(c.pen, x + step / 2, y, x + step / 2, to, x + step, to);
            x += step, y = to;
        }
        c.line({0x5d4426, 0.6}, h * 0.013).stroke(water, h * 0.009);
    }
    for (int range = 0; range < 7; ++range) {
        double x = dice.between(0.12, 0.75) * w, y = dice.between(0.15, 0.85) * h;
        const double slope = dice.between(-0.5, 0.5);
        // A range runs to the right in even steps and climbs or falls with slope. The shift of up
        // to 6 units adds up from one mountain to the next.
        for (int i = 0; i < 9; ++i, x += h * 0.03, y += slope * h * 0.03 + dice.between(-6, 6)) {
            const double size = h * dice.between(0.02, 0.036);
            c.shape({{x - size, y}, {x - size * 0.1, y - size * 1.3}, {x + size, y}})
                .paint(Colour{0xc4b383}, Colour{0x7d683f})
                .stroke({0x5d4426, 0.8}, 1.6);
            c.shape({{x - size * 0.1, y - size * 1.3}, {x + size, y}, {x + size * 0.15, y}}).fill({0x3d2a14, 0.3});
        }
    }
    for (int i = 0; i < 90; ++i) {
        const double y = dice.between(0, h), x = dice.between(0, w);
        tree(c, x, y, h * 0.012);
    }
}

void sea(Canvas& c, const Art& art, Dice& dice) {
    const Colour water = art.colour(0x2f6076);
    c.box(0, 0, c.width, c.height).paint(water.lighter(0.15), water.darker(0.4)).end();
    for (int i = 0; i < 90; ++i) {
        const double x = dice.between(0, c.width), y = dice.between(0, c.height), w = dice.between(10, 40);
        // The control points lie 4 units higher, which lifts the middle of the wave by 3.
        c.curve(x, y, {x + w / 3, y - 4, x + w * 2 / 3, y - 4, x + w, y}, false).stroke({0xbfe0e6, 0.25}, 1.4);
    }
}

// Draws a wide field. The sky fills only the upper fifth, which leaves room for the troops.
void field(Canvas& c, const Art& art, Dice& dice) {
    const Hour& hour = sight(c, art, dice);
    const double w = c.width, h = c.height, horizon = h * 0.2;
    // The ground starts above the highest possible peak of sight(), at 0.26 of the height, so it
    // hides both ridges. The box is taller than the rest of the canvas, and the edge cuts it off.
    c.box(0, horizon, w, h).fill(hour.ground.lighter(0.25), hour.ground.darker(0.25));
    for (int i = 0; i < 26; ++i) {
        // Patches grow with their distance from the top, as they would towards the viewer. Dark
        // and light ones alternate.
        const double y = dice.between(0.24, 1) * h, size = y * dice.between(0.1, 0.3);
        c.oval(dice.between(0, 1) * w, y, size, size * 0.16).fill(Colour(i % 2 ? 0x000000 : 0xfff2c0, 0.07));
    }
    for (int i = 0; i < 160; ++i) {
        const double x = dice.between(0, 1) * w, y = dice.between(0.23, 1) * h, blade = 2 + y * 0.015;
        c.shape({{x - blade * 0.6, y - blade}, {x, y}, {x + blade * 0.5, y - blade * 1.2}}, false)
            .stroke(hour.ground.darker(0.45), 1);
    }
    // The pines stand 5 units below the horizon, so their feet don't float in the sky.
    for (double x = 0; x < w; x += dice.between(14, 46)) pine(c, x, horizon + 5, dice.between(20, 46), hour.near);
}

void diamond(Canvas& c, double x, double y, Colour colour, Colour grass) {
    // Both battle maps place neighbouring centres 76 across and 46 up or down from each other, so
    // these tiles share their edges exactly. Other measures here would leave gaps.
    c.shape({{x - 76, y}, {x, y - 46}, {x + 76, y}, {x, y + 46}}).paint(colour).stroke(grass.darker(0.3), 2);
}
void camp(Canvas& c, double x, double y, Colour grass) {
    diamond(c, x, y, Bronze, grass);
    for (double tent : {x - 28, x + 28})
        c.shape({{tent - 24, y + 10}, {tent, y - 26}, {tent + 24, y + 10}}).paint(Parchment).stroke(Ink, 2);
}
// Draws a map for the battle between servers. The lake and the camps lie where the maps of the sample world have them.
void battleMap(Canvas& c, const Art&, Dice& dice) {
    const Colour grass = Colour(0x5f7440).mixed(0x8a8050, dice.between(0, 1));
    c.ground(grass.darker(0.3), grass.darker(0.6));
    cairo_save(c.pen);
    // From here on, the drawing uses a plane of 2000 by 1200 units, whatever the size of the
    // canvas. The ground above is painted before the scaling, and the restore at the end keeps it
    // from later drawings.
    cairo_scale(c.pen, c.width / 2000, c.height / 1200);
    for (int column = 0; column < 12; ++column)
        for (int row = 0; row < 12; ++row) {
            // The corners of the map stay empty.
            if (std::min(column, 11 - column) + std::min(row, 11 - row) < 2) continue;
            // Columns lead to the upper right and rows to the lower right. Column 11 in row 0 lies
            // at 997, 103, and column 0 in row 11 would lie at 997, 1115.
            const double x = 161 + 76 * (column + row), y = 609 - 46 * (column - row);
            // The whole-number division makes the lake a block of four tiles: columns 8 and 9 in
            // rows 2 and 3.
            const bool isLake = column / 2 == 4 && row / 2 == 1, isCamp = row == 5 && (column == 5 || column == 6);
            if (isCamp)
                camp(c, x, y, grass);
            else
                diamond(c, x, y, isLake ? Colour(0x2f6b96) : grass.darker(dice.between(0, 0.12)), grass);
        }
    cairo_restore(c.pen);
}

// Draws the field of the city battle. Walls, river and camps lie where the map of the sample world has them.
void wallMap(Canvas& c, const Art&, Dice& dice) {
    const Colour grass = 0x6a7a45, stone = 0x8d8672;
    c.ground(grass.darker(0.3), grass.darker(0.5));
    cairo_save(c.pen);
    cairo_scale(c.pen, c.width / 3248, c.height / 1988);
    // A higher column lies further up, so counting down paints from back to front. The walls rise
    // above their tile and would be painted over if the tiles behind them came later.
    for (int column = 27; column >= 0; --column)
        for (int row = 0; row < 16; ++row) {
            const double x = 16 + 76 * (column + row), y = 1289 - 46 * (column - row);
            // Roads leave gaps in the walls, because isWall excludes their rows. The river runs
            // through two columns and is open only at row 7, where the road crosses.
            const bool isRoad = row == 2 || row == 7 || row == 13, isRiver = (column == 13 || column == 14) && row != 7;
            const bool isWall = !isRoad && (column == 5 || column == 10 || column == 17 || column == 22);
            if ((column == 1 || column == 26) && (row == 7 || row == 8)) {
                camp(c, x, y, grass);
                continue;
            }
            diamond(c, x, y, isRiver ? Colour(0x3d6f86) : grass.darker(dice.between(0, 0.12)), grass);
            if (!isWall) continue;
            // These are the two front faces of the block, 40 units high. The lighter diamond drawn
            // next is its top and hides the straight upper edge.
            c.shape({{x - 76, y}, {x - 76, y - 40}, {x + 76, y - 40}, {x + 76, y}, {x, y + 46}})
                .fill(stone.darker(0.45));
            diamond(c, x, y - 40, stone, stone);
        }
    cairo_restore(c.pen);
}

// Draws streaks of light.
void streaks(Canvas& c, const Art& art, Dice& dice) {
    for (int i = 0; i < 22; ++i) {
        const double y = dice.between(0, 1) * c.height, x = dice.between(-0.3, 0.8) * c.width;
        const double length = dice.between(0.2, 0.7) * c.width, thick = dice.between(0.5, 3);
        Colour light = art.colour(Gold).lighter(dice.between(0, 0.5));
        light.alpha = dice.between(0.3, 0.8);
        // The streak starts as a point, is thickest at length and closes within another tenth,
        // like a comet flying to the right.
        c.shape({{x, y}, {x + length, y - thick}, {x + length * 1.1, y}, {x + length, y + thick}}).fill(light);
    }
}

// Every painter needs the same parameters to stand in this table, which is why battleMap() and
// wallMap() take an Art that they don't use.
const Painters land{{"scene", scene},         {"army", army},      {"hall", hall},   {"map", map},
                    {"world", world},         {"sea", sea},        {"field", field}, {"streaks", streaks},
                    {"battlemap", battleMap}, {"wallmap", wallMap}};

}  // namespace
