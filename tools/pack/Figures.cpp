// Draws people, animals, catapults, ships and buildings as simple shapes.
#include <algorithm>
#include <cmath>

#include "Paint.h"

namespace {

// Draws the head in the unit square that `bust` sets up. The order of the throws matters: hair
// colour first, then, for men, the beard and the headgear. Another throw in between changes the
// portraits that the same dice give.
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
        default:  // a knot of hair and a headband
            c.oval(0.5, 0.17, 0.07, 0.06).fill(hair);
            c.curve(0.35, 0.38, {0.32, 0.16, 0.68, 0.16, 0.65, 0.38, 0.6, 0.29, 0.4, 0.29, 0.35, 0.38}).fill(hair);
            c.shape({{0.37, 0.31}, {0.63, 0.31}}, false).stroke(cloth.lighter(0.2), 0.028);
    }
}

void bust(Canvas& c, const Art& art, Dice& dice, bool lady) {
    const Colour cloth = art.colour(Cloths[dice.below(8)]);
    c.ground(cloth.mixed(0x6a5a44, 0.6).lighter(0.15), cloth.darker(0.75));
    cairo_save(c.pen);
    // The bust is a square at least as wide as the picture. In a tall picture it grows to 0.95 of
    // the height, but to 1.25 widths at most: 100 by 200 gives a side of 125, so 12.5 are cut off
    // on the left and on the right.
    const double side = std::max(c.width, std::min(c.height * 0.95, c.width * 1.25));
    cairo_translate(c.pen, (c.width - side) / 2, c.height - side);
    cairo_scale(c.pen, side, side);
    // The outline ends at 1.02, below the picture's edge, so that no line shows at the bottom. The
    // point 0.58, 0.6 is given three times because a curve with both control points on its end is
    // a straight line, here the collar.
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
    // The game writes texts across the lower part of a general's portrait, so this part must be dark.
    if (art.name.starts_with("Image/General/"))
        c.box(0, c.height * 0.72, c.width, c.height * 0.28).fill({0x140c08, 0.6}, {0x140c08, 0.95});
}
void general(Canvas& c, const Art& art, Dice& dice) { bust(c, art, dice, false); }
void lady(Canvas& c, const Art& art, Dice& dice) { bust(c, art, dice, true); }

// Returns random numbers that are the same for all frames of an animation. The names of these frames only differ after
// the last "_".
Dice oneOfAll(const Art& art) {
    // Cuts `walk_03.png` to `walk`. Without a `_`, the name is cut at its last dot, and without a
    // dot it is used whole, since substr accepts npos as a length.
    const size_t dash = art.name.rfind('_');
    return Dice(art.name.substr(0, dash == std::string::npos ? art.name.rfind('.') : dash));
}

// Draws a man from head to foot. In the frames of an animation, he walks.
void man(Canvas& c, const Art& art, Colour cloth, bool hasBow) {
    // The feet swing by up to 0.08 to either side. The bob takes the absolute value, so the body
    // rises twice in a cycle, by up to 0.027, when the legs are apart.
    const double swing = std::sin(art.phase * 2 * M_PI) * 0.08, bob = std::abs(swing) / 3;
    c.shape({{0.46, 0.66}, {0.43 + swing, 0.94}}, false).stroke(Ink, 0.085);
    c.shape({{0.55, 0.66}, {0.58 - swing, 0.94}}, false).stroke(DarkWood, 0.085);
    if (!hasBow) {
        // The tip and the foot of the spear move against each other, so it rocks about its middle,
        // where the arm drawn later ends at x = 0.75.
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
        // String and arrow use the same `swing / 2`, so the arrow's end at 0.56 stays 0.02 behind
        // the string at 0.58.
        c.shape({{0.7, 0.16}, {0.58 - swing / 2, 0.5}, {0.7, 0.84}}, false).stroke(PaleGold, 0.01);
        c.curve(0.7, 0.16, {0.9, 0.34, 0.9, 0.66, 0.7, 0.84}, false).stroke(Wood.lighter(0.25), 0.035);
        c.shape({{0.56 - swing / 2, 0.5}, {0.94 - swing / 2, 0.5}}, false).stroke(Ink, 0.014);
    }
    c.circle(0.5, 0.23 - bob, 0.095).paint(Skin).stroke(Ink, 0.01);
    c.curve(0.39, 0.22 - bob, {0.37, 0.04, 0.63, 0.04, 0.61, 0.22, 0.55, 0.17, 0.45, 0.17, 0.39, 0.22 - bob})
        .paint(Steel.lighter(0.3), Slate)
        .stroke(Ink, 0.01);
}
// The weapon is a template argument, so that `soldier<false>` and `soldier<true>` both have the
// parameters of a painter and fit into the table at the end.
template <bool hasBow>
void soldier(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.96);
    c.oval(0.5, 0.96, 0.25, 0.035).fill({0x000000, 0.35});
    // The cloth is chosen with `oneOfAll`, because the dice of the single picture could change the
    // colour from frame to frame.
    man(c, art, art.colour(Cloths[oneOfAll(art).below(8)]), hasBow);
}

void horseShape(Canvas& c, const Art& art, Colour coat) {
    const double step = std::sin(art.phase * 2 * M_PI) * 0.09;
    c.oval(0.48, 0.93, 0.36, 0.035).fill({0x000000, 0.3});
    // The outer legs move together and the inner two against them; the knee goes half as far as
    // the hoof. The first entry is written as a pair because the compiler takes the list's type
    // from it.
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
// `horse` and `rider` throw below(4) to choose one, so that number must follow the length of this
// list.
constexpr Colour Coats[] = {0x6b3f22, 0x2e211b, 0xb9a68a, 0x8f5a2c};
void horse(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.98);
    horseShape(c, art, art.colour(Coats[oneOfAll(art).below(4)]));
}
void rider(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.98);
    // One row of throws serves man and horse: first the cloth, then the coat. Two separate dice
    // from `oneOfAll` would both start from the same seed and tie the two colours together.
    Dice same = oneOfAll(art);
    const Colour cloth = art.colour(Cloths[same.below(8)]);
    cairo_save(c.pen);
    cairo_translate(c.pen, 0.02, 0.2);
    cairo_scale(c.pen, 0.8, 0.8);
    horseShape(c, art, Coats[same.below(4)]);
    cairo_restore(c.pen);
    cairo_save(c.pen);
    // Keeps the man above 0.6, which hides his legs: his coat ends at 0.72 * 0.82 = 0.59. The box
    // must come before his scale, as 0.6 is measured in the whole picture.
    c.box(0, 0, 1, 0.6);
    const Canvas::Inside upper(c);
    c.end();
    cairo_translate(c.pen, 0.06, 0);
    cairo_scale(c.pen, 0.72, 0.82);
    man(c, art, cloth, false);
    cairo_restore(c.pen);
}
// Draws a catapult with a swinging arm.
void engine(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.98);
    // Moves the arm's free end and the stone together by up to 0.12; the other end stays at 0.72,
    // 0.62, as if on an axle.
    const double lift = std::sin(art.phase * 2 * M_PI) * 0.12;
    c.oval(0.5, 0.94, 0.4, 0.03).fill({0x000000, 0.3});
    // A dark line under a narrower light one leaves an outline of 0.0125 on both sides. The arm
    // comes before the posts, so it swings behind them.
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
    // The mast shows between the sails, since the left one ends at x = 0.42 and the right one
    // starts at 0.5.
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

// Draws a hall with one to three storeys and curved roofs.
void building(Canvas& c, const Art& art, Dice& dice) {
    const Unit unit(c, 0.98);
    const Colour roof = art.colour(dice.of<Colour>({0x5a6a72, 0x7a3326, 0x3f6b5c, 0x6b5a3a}));
    const int storeys = 1 + dice.below(3);
    c.box(0.08, 0.88, 0.84, 0.09, 0.01).paint(Slate.lighter(0.3), Slate.darker(0.3)).stroke(Ink, 0.012);
    // `low` is the foot of the current storey, and `wide` is half the width of its roof without
    // the tips.
    double low = 0.88, wide = 0.36;
    for (int i = 0; i < storeys; ++i) {
        // The storeys share a height of 0.62, however many there are. With two, the first has its
        // top at 0.57, its eaves at about 0.71 and its foot at 0.88.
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
        // The next storey starts 0.01 below the ridge, so no gap opens, and is 0.72 times as wide.
        low = top + 0.01, wide *= 0.72;
    }
}

// Draws an animal that looks to the left. The picture's name tells which one. If it names none, the picture shows a
// rabbit. The animal runs, unless the name contains "_4_": then it is dead.
void beast(Canvas& c, const Art& art, Dice&) {
    // `ear` and `leg` are lengths for an animal of size 1; the drawing multiplies them by `size`.
    // The rabbit has to stay first, because the search below starts with the first entry as its
    // fallback.
    const struct Kind {
        const char* name;
        Colour coat;
        double size, ear, leg;
    } kinds[] = {{"rabbit", 0xb3a08a, 0.55, 0.24, 0.09}, {"deer", 0xa8703c, 0.95, 0.09, 0.3},
                 {"tiger", 0xd98a2c, 1, 0.06, 0.2},      {"bear", 0x4a3326, 1, 0.07, 0.16},
                 {"pig", 0x5d4a40, 0.8, 0.08, 0.13},     {"chicken", 0xd8c9a8, 0.45, 0, 0.12}};
    const Kind* kind = kinds;
    // The search goes on after a hit, so if the name holds two of these words, the later entry
    // wins.
    for (const Kind& one : kinds)
        if (art.name.find(one.name) != std::string::npos) kind = &one;
    const Unit unit(c, 0.98);
    const Colour coat = kind->coat;
    const bool isDead = art.name.find("_4_") != std::string::npos;
    const double step = isDead ? 0 : std::sin(art.phase * 2 * M_PI) * 0.1, ground = 0.92, k = kind->size;
    // The body's middle is found from the ground up, so small and large animals have their feet at
    // 0.92. A living deer gets 0.92 - 0.3 * 0.95 - 0.14 * 0.95, about 0.5; a dead animal counts
    // 0.1 for its legs instead of its own value.
    const double belly = ground - (isDead ? 0.1 : kind->leg) * k - 0.14 * k, x = 0.5;
    c.oval(x, ground + 0.02, 0.36 * k, 0.03).fill({0x000000, 0.3});
    for (const auto& [at, move] : {std::pair{-0.22, step}, {-0.14, -step}, {0.14, -step}, {0.22, step}})
        c.shape({{x + at * k, belly}, {x + (at + move) * k, ground}}, false).stroke(coat.darker(0.4), 0.06 * k);
    c.oval(x, belly, 0.32 * k, 0.16 * k).paint(coat.lighter(0.25), coat.darker(0.3)).stroke(Ink, 0.012);
    // The std::string makes this compare letters; two `const char*` would compare addresses.
    if (std::string(kind->name) == "tiger")
        for (const double at : {-0.2, -0.1, 0.0, 0.1, 0.2})
            c.shape({{x + at * k, belly - 0.13 * k}, {x + (at + 0.03) * k, belly + 0.02 * k}}, false)
                .stroke(Ink, 0.022);
    const double headX = x - 0.34 * k, headY = belly - 0.16 * k;
    c.shape({{x - 0.2 * k, belly - 0.04 * k}, {headX, headY}}, false).stroke(coat, 0.14 * k);
    // Half of `ear` goes into the height of the centre and half into the radius, so an ear of any
    // length starts 0.03 * k above the head's middle and ends (0.09 + ear length) * k above it.
    for (const double ear : {-0.05, 0.03})
        c.oval(headX + ear * k, headY - (0.06 + kind->ear / 2) * k, 0.028 * k, (0.03 + kind->ear / 2) * k)
            .paint(coat.lighter(0.1))
            .stroke(Ink, 0.01);
    // The antlers are not scaled by `k`. The deer's head is at about 0.35, so they end near 0.05,
    // inside the picture.
    if (std::string(kind->name) == "deer")
        for (const double side : {-0.12, 0.08})
            c.shape({{headX, headY - 0.06 * k}, {headX + side, headY - 0.26}, {headX + side * 1.8, headY - 0.3}}, false)
                .stroke(Wood.lighter(0.4), 0.02);
    c.oval(headX - 0.02, headY, 0.105 * k, 0.085 * k).paint(coat.lighter(0.3), coat.darker(0.1)).stroke(Ink, 0.01);
    c.circle(headX - 0.05 * k, headY - 0.02 * k, 0.014).fill(Ink);
    c.circle(headX - 0.12 * k, headY + 0.01, 0.018 * k).fill(Ink);
}

const Painters figures{{"general", general},      {"lady", lady},   {"soldier", soldier<false>},
                       {"archer", soldier<true>}, {"rider", rider}, {"engine", engine},
                       {"horse", horse},          {"ship", ship},   {"building", building},
                       {"beast", beast}};

}  // namespace
