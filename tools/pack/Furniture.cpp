// Draws panels, buttons, bars, frames, signs and other simple shapes, mostly for dialogs. Most backgrounds are dark,
// because the game writes on them in light colours.
#include <algorithm>
#include <cmath>

#include "Paint.h"

namespace {

// Draws a bronze border with a golden line inside it.
void edge(Canvas& c, double inset, double corner, double thickness) {
    const double w = c.width - 2 * inset, h = c.height - 2 * inset;
    c.box(inset, inset, w, h, corner).stroke(Ink, thickness + 1.5);
    c.box(inset, inset, w, h, corner).stroke(Bronze, thickness);
    // Lies inside the bronze line: with inset 2 and thickness 2, the bronze covers 1 to 3 and the
    // golden line runs at 4.
    c.box(inset + thickness, inset + thickness, w - 2 * thickness, h - 2 * thickness, corner)
        .stroke({0xd8ad52, 0.75}, 1);
}

void cornerPieces(Canvas& c, double inset, double size) {
    for (const bool right : {false, true})
        for (const bool low : {false, true}) {
            const double x = right ? c.width - inset : inset, y = low ? c.height - inset : inset;
            const double dx = right ? -size : size, dy = low ? -size : size;
            // An angle with two arms of length `size`, which are a quarter of it wide at their
            // ends.
            c.curve(x, y,
                    {x + dx, y, x + dx, y, x + dx, y + dy / 4, x + dx / 2, y + dy / 4, x + dx / 4, y + dy / 2,
                     x + dx / 4, y + dy, x, y + dy, x, y + dy, x, y})
                .paint(PaleGold, Bronze)
                .stroke(Ink, 1);
            c.circle(x + dx / 4, y + dy / 4, size / 9).fill(Lacquer);
        }
}

// `board` uses both again, so that its strip fits inside the border that `outerPanel` has drawn.
constexpr double Rim = 7, CornerPiece = 16;  // sizes for the border of `outerPanel`

// Draws a panel with a narrow border, because the game's texts begin close to the edge.
void innerPanel(Canvas& c, const Art& art) {
    const Colour field = art.ground(0x38231a);
    c.box(1, 1, c.width - 2, c.height - 2, 3).paint(field.lighter(0.05), field.darker(0.45));
    c.line(Ink, 2).stroke(Bronze.lighter(0.15), 1.3);
    cornerPieces(c, 0.5, 6);
}

// Draws a wooden frame around a dark field.
void outerPanel(Canvas& c, const Art& art, Dice& dice) {
    c.box(1, 1, c.width - 2, c.height - 2, 8).paint(Wood.lighter(0.08), Wood.darker(0.3)).end();
    {
        // The grain must not leave the rounded box. The limit ends with the block, as `inside` is
        // destroyed there, so the border below is drawn without it.
        c.box(1, 1, c.width - 2, c.height - 2, 8);
        Canvas::Inside inside(c);
        c.end();
        c.grain(dice, Ink, int(c.height / 3));
    }
    // This field covers the middle of the wood, which stays visible as a frame 7 wide.
    c.box(Rim, Rim, c.width - 2 * Rim, c.height - 2 * Rim, 4);
    const Colour field = art.ground(0x38231a);
    c.paint(field.lighter(0.05), field.darker(0.45)).stroke(Ink, 3);
    c.box(Rim, Rim, c.width - 2 * Rim, c.height - 2 * Rim, 4).stroke(Gold, 1.2);
    edge(c, 2, 8, 2);
    cornerPieces(c, 1, CornerPiece);
}

void panel(Canvas& c, const Art& art, Dice& dice) {
    // Both sizes must be reached: 620 by 400 gets the wooden frame, 619 by 400 the narrow border.
    c.width >= 620 && c.height >= 400 ? outerPanel(c, art, dice) : innerPanel(c, art);
}

// Draws the panel of CCSecondEpiphqnyDialog, with the names of six foods at its lower edge.
void larder(Canvas& c, const Art& art, Dice& dice) {
    panel(c, art, dice);
    // The places are pixels from the left edge and do not scale with the width, while the row
    // follows the height.
    const std::pair<const char*, double> foods[] = {{"Bun", 105},   {"Meat", 211}, {"Wine", 316},
                                                    {"Pearl", 425}, {"Jade", 533}, {"Censer", 629}};
    for (const auto& [name, x] : foods) c.text(name, x, c.height - 39, 15, PaleGold);
}

// Draws a panel with a strip at the top. Unless the panel fills the screen, a plaque for the title lies on the strip.
void board(Canvas& c, const Art& art, Dice& dice) {
    outerPanel(c, art, dice);
    const bool isScreen = c.height >= 480;
    const double low = isScreen ? 50 : 30;
    const Colour strip = art.ground(0x4a1a12);
    c.box(Rim, Rim, c.width - 2 * Rim, low - Rim, 4).fill(strip.lighter(0.12), strip.darker(0.45));
    c.shape({{Rim, low}, {c.width - Rim, low}}, false).line(Ink, 3.5).stroke(Gold, 1.5);
    // The strip starts at 7 and has covered parts of the upper corner pieces, which reach to 17,
    // so they are drawn again.
    cornerPieces(c, 1, CornerPiece);
    if (isScreen) return;
    // The plaque takes 0.6 of the width but at most 340: a panel 400 wide gets 240. Its lower edge
    // at 35 hangs 5 below the strip's line at 30.
    const double x = c.width / 2, half = std::min(c.width * 0.3, 170.);
    c.shape({{x - half, 1.5}, {x + half, 1.5}, {x + half - 14, 35}, {x - half + 14, 35}});
    c.paint(strip.lighter(0.25), strip.darker(0.3)).line(Ink, 4).stroke(Gold, 2);
    for (const double side : {x - half + 16, x + half - 16}) c.circle(side, 17, 3).paint(PaleGold).stroke(Ink, 1);
}

// Draws a simple background with a thin border.
void plate(Canvas& c, const Art& art, Dice& dice) {
    const double corner = std::min(c.height / 5, 6.);
    const Colour field = art.ground(0x241610);
    c.box(1, 1, c.width - 2, c.height - 2, corner);
    {
        Canvas::Inside inside(c);
        c.box(0, 0, c.width, c.height).fill({field.darker(0.2)}, {field.lighter(0.08)});
        c.grain(dice, Gold.darker(0.5), int(c.height / 8));
    }
    c.box(1.5, 1.5, c.width - 3, c.height - 3, corner).stroke(Bronze, 2);
    c.box(3, 3, c.width - 6, c.height - 6, corner).stroke({0x000000, 0.5}, 1);
}

// Draws a band that fades out to both sides.
void band(Canvas& c, const Art& art, Dice&) {
    const Colour colour = art.ground(Lacquer);
    for (const bool right : {false, true}) {
        // For the right half the gradient runs from the right edge inwards, so both halves are
        // clear outside and densest in the middle. Half-way in, at a quarter of the width, the
        // alpha is already 0.9.
        cairo_pattern_t* fade = cairo_pattern_create_linear(right ? c.width : 0, 0, c.width / 2, 0);
        cairo_pattern_add_color_stop_rgba(fade, 0, colour.red, colour.green, colour.blue, 0);
        cairo_pattern_add_color_stop_rgba(fade, 0.5, colour.red, colour.green, colour.blue, 0.9);
        cairo_pattern_add_color_stop_rgba(fade, 1, colour.red, colour.green, colour.blue, 0.95);
        cairo_set_source(c.pen, fade);
        // Rounding outwards keeps the halves on whole pixels: at a width of 101, they cover 0 to
        // 51 and 50 to 101, so no gap stays between them.
        c.box(right ? std::floor(c.width / 2) : 0, 0, std::ceil(c.width / 2), c.height);
        cairo_fill(c.pen);
        // cairo_set_source holds a reference of its own, so this releases ours; without it, each
        // half would leak a pattern.
        cairo_pattern_destroy(fade);
    }
    if (c.height < 10) return;
    for (const double y : {1.5, c.height - 1.5})
        c.shape({{c.width * 0.12, y}, {c.width * 0.88, y}}, false).stroke({0xd8ad52, 0.8}, 1);
}

// Draws a button: raised (look 1), pressed and glowing (look 2), or grey and disabled (look 3).
void button(Canvas& c, const Art& art, Dice&) {
    constexpr Colour oldGold{0x94681c};  // a darker gold, because captions are light and often yellow
    // Look 3 is tested first, so a disabled button is grey whatever its tint.
    const Colour base = art.look == 3 ? Colour{0x5d5853} : art.tint == "gold" ? oldGold : art.colour(Lacquer);
    const double corner = std::min(c.height / 4, 9.), sunk = art.look == 2 ? 1.5 : 0;
    c.box(1, 2, c.width - 2, c.height - 3, corner).fill({0x000000, 0.55});
    // A pressed button moves down by 1.5 over its shadow, which ends 1 above the picture's edge:
    // the part of the shadow that shows below it shrinks from 2.5 to 1.
    c.box(2, 1.5 + sunk, c.width - 4, c.height - 5, corner);
    if (art.look == 2)
        c.paint(base.darker(0.35), base.mixed(Gold, 0.55));
    else
        c.paint(base.lighter(0.28), base.darker(0.35));
    c.stroke(art.look == 3 ? Colour{0x8f8a84} : art.look == 2 ? PaleGold : Gold, 2);
    c.box(5, 4 + sunk, c.width - 10, (c.height - 5) * 0.42, corner * 0.7).fill({0xffffff, art.look == 1 ? 0.13 : 0.04});
}

void tab(Canvas& c, const Art& art, Dice&) {
    const Colour base = art.look == 1 ? Wood : art.look == 2 ? Lacquer.lighter(0.1) : Lacquer;
    const double corner = std::min(c.height / 3, 10.);
    // The box is higher than the picture by its corner, so its lower corners and lower line are
    // cut off and the tab looks open at its foot.
    c.box(1.5, 1.5, c.width - 3, c.height + corner, corner).paint(base.lighter(0.2), base.darker(0.4));
    c.stroke(art.look == 1 ? Bronze : PaleGold, 2);
}

void roundButton(Canvas& c, const Art& art, Colour colour) {
    const Colour base = art.look == 3 ? Colour{0x5d5853} : colour;
    const double x = c.width / 2, y = c.height / 2, radius = std::min(x, y) - 2;
    c.circle(x, y + 1, radius + 1).fill({0x000000, 0.5});
    c.circle(x, y, radius).paint(PaleGold, Bronze).stroke(Ink, 1);
    c.circle(x, y, radius * 0.8);
    if (art.look == 2)
        c.paint(base.darker(0.4), base.mixed(Gold, 0.6));
    else
        c.paint(base.lighter(0.3), base.darker(0.35));
    c.stroke(Ink, 1);
}
void roundPlain(Canvas& c, const Art& art, Dice&) { roundButton(c, art, art.colour(Lacquer)); }
void close(Canvas& c, const Art& art, Dice&) {
    roundButton(c, art, art.colour(Lacquer));
    const double x = c.width / 2, y = c.height / 2, arm = std::min(x, y) * 0.34;
    // Both dark strokes come before both light ones, so that no dark line crosses the light cross.
    // For a button of 40, the arm is 6.8 and the strokes are 5.1 and 2.9 thick.
    for (const auto& [colour, thickness] : {std::pair{Ink, arm * 0.75}, std::pair{PaleGold, arm * 0.42}}) {
        c.shape({{x - arm, y - arm}, {x + arm, y + arm}}, false).stroke(colour, thickness);
        c.shape({{x - arm, y + arm}, {x + arm, y - arm}}, false).stroke(colour, thickness);
    }
}

// Fills and outlines the current path in the style of the signs on buttons.
void sign(Canvas& c, const Art& art) {
    c.paint(art.colour(PaleGold), art.colour(PaleGold).mixed(Bronze, 0.7)).stroke(Ink, 1.3);
}
// Draws an arrow, which points to the left if the angle is 0.
void arrow(Canvas& c, const Art& art, double angle, double w, double h) {
    // Turns the arrow about the picture's centre: `w` and `h` are the arrow's own length and
    // breadth, before the turn. The pen keeps the turned axes, so the arrow has to be the last
    // thing drawn.
    cairo_translate(c.pen, c.width / 2, c.height / 2);
    cairo_rotate(c.pen, angle);
    cairo_translate(c.pen, -w / 2, -h / 2);
    c.shape({{w * 0.15, h / 2},
             {w * 0.62, h * 0.1},
             {w * 0.62, h * 0.32},
             {w * 0.88, h * 0.32},
             {w * 0.88, h * 0.68},
             {w * 0.62, h * 0.68},
             {w * 0.62, h * 0.9}});
    sign(c, art);
}
void left(Canvas& c, const Art& art, Dice&) { arrow(c, art, 0, c.width, c.height); }
void right(Canvas& c, const Art& art, Dice&) { arrow(c, art, M_PI, c.width, c.height); }
// A quarter turn swaps the sides, so the height is passed as the length: in a picture of 20 by 40,
// the arrow is 40 long and 20 broad.
void up(Canvas& c, const Art& art, Dice&) { arrow(c, art, M_PI / 2, c.height, c.width); }
void down(Canvas& c, const Art& art, Dice&) { arrow(c, art, -M_PI / 2, c.height, c.width); }
void minus(Canvas& c, const Art& art, Dice&) {
    c.box(c.width * 0.18, c.height * 0.4, c.width * 0.64, c.height * 0.2, 2);
    sign(c, art);
}
void plus(Canvas& c, const Art& art, Dice&) {
    // `a` is the margin at the ends of the arms and `b` the margin beside them, both as shares of
    // the size. The arms run from 0.18 to 0.82 and are 0.2 thick, like the bar of `minus`.
    const double w = c.width, h = c.height, a = 0.18, b = 0.4;
    c.shape({{w * b, h * a},
             {w * (1 - b), h * a},
             {w * (1 - b), h * b},
             {w * (1 - a), h * b},
             {w * (1 - a), h * (1 - b)},
             {w * (1 - b), h * (1 - b)},
             {w * (1 - b), h * (1 - a)},
             {w * b, h * (1 - a)},
             {w * b, h * (1 - b)},
             {w * a, h * (1 - b)},
             {w * a, h * b},
             {w * b, h * b}});
    sign(c, art);
}
void tick(Canvas& c, const Art& art, Dice&) {
    const double w = c.width, h = c.height;
    for (const auto& [colour, thickness] : {std::pair{Ink, h * 0.26}, std::pair{art.colour(0x8fd04a), h * 0.16}})
        c.shape({{w * 0.18, h * 0.55}, {w * 0.42, h * 0.78}, {w * 0.82, h * 0.22}}, false).stroke(colour, thickness);
}
void star(Canvas& c, const Art& art, Dice&) {
    const double x = c.width / 2, y = c.height / 2, radius = std::min(x, y) - 1;
    // Without a current point, the first cairo_line_to acts as a move, so no line leads in from an
    // older path.
    cairo_new_sub_path(c.pen);
    for (int i = 0; i < 10; ++i) {
        // Ten corners, 36 degrees apart, alternate between tip and notch; -M_PI / 2 puts the first
        // tip at the top.
        const double angle = i * M_PI / 5 - M_PI / 2, reach = i % 2 ? radius * 0.45 : radius;
        cairo_line_to(c.pen, x + std::cos(angle) * reach, y + std::sin(angle) * reach);
    }
    cairo_close_path(c.pen);
    const Colour colour = art.look == 1 ? art.colour(0xf2c12e) : Colour{0x5d5853};
    c.paint(colour.lighter(0.5), colour.darker(0.2)).stroke(Ink, 1);
}
void lock(Canvas& c, const Art& art, Dice&) {
    const double w = c.width, h = c.height;
    // cairo_arc adds full turns to the end angle until it exceeds the start, so this runs from pi
    // to 2 pi, the upper half as y grows downwards. The body, drawn later, covers the ends of this
    // arc.
    cairo_arc(c.pen, w / 2, h * 0.45, w * 0.2, M_PI, 0);
    c.stroke(Steel, std::max(w * 0.09, 2.));
    c.box(w * 0.2, h * 0.45, w * 0.6, h * 0.42, 3)
        .paint(art.colour(Gold).lighter(0.2), Bronze.darker(0.2))
        .stroke(Ink, 1.3);
    c.circle(w / 2, h * 0.64, w * 0.07).fill(Ink);
}
// Draws a check box without its tick, which is a picture of its own.
void checkbox(Canvas& c, const Art&, Dice&) {
    const double side = std::min(c.width, c.height) - 8;
    c.box((c.width - side) / 2, (c.height - side) / 2, side, side, 4).paint(Ink, DarkWood).stroke(Gold, 2);
}

// Draws a frame with a dark middle, for an item or a portrait.
void slot(Canvas& c, const Art& art, Dice&) {
    const double rim = std::max(std::min(c.width, c.height) / 16, 2.);
    c.box(0.5, 0.5, c.width - 1, c.height - 1, rim * 1.5)
        .paint(art.colour(Bronze).lighter(0.35), art.colour(Bronze).darker(0.35))
        .stroke(Ink, 1);
    c.box(rim, rim, c.width - 2 * rim, c.height - 2 * rim, rim).paintRound(0x4a3524, 0x1d120c).stroke(Ink, 1.3);
}
// Draws a frame with a transparent middle.
void frame(Canvas& c, const Art& art, Dice&) {
    const double rim = std::clamp(std::min(c.width, c.height) / 14, 2., 9.);
    // The path lies half of the widest line, rim + 1, inside the edge, so that line just reaches
    // the edge and is not cut. Nothing is filled, which keeps the middle transparent.
    c.box(rim / 2 + 0.5, rim / 2 + 0.5, c.width - rim - 1, c.height - rim - 1, rim);
    const Colour colour = art.colour(Gold);
    c.line(Ink, rim + 1).line(colour.darker(0.25), rim - 1).stroke(colour.lighter(0.5), 1);
}
// Draws a frame without a lower edge, which leaves room for a name.
void arch(Canvas& c, const Art& art, Dice&) {
    const double left = 3, right = c.width - 3, top = 3, foot = c.height * 0.75, corner = 5;
    // The `false` leaves the path open between its two feet, so no line is drawn at the bottom;
    // the sides end at 0.75 of the height.
    c.shape({{left, foot},
             {left, top + corner},
             {left + corner, top},
             {right - corner, top},
             {right, top + corner},
             {right, foot}},
            false);
    c.line(Ink, 6).line(art.colour(Gold), 4).stroke(PaleGold, 1);
}

void bar(Canvas& c, const Art& art, Dice& dice) {
    const Colour colour = art.colour(dice.of<Colour>({0xa8301f, 0x4b8a3f, 0x35618f, 0xc98a2c}));
    c.box(0, 0, c.width, c.height, c.height / 3).paint(colour.lighter(0.35), colour.darker(0.3)).end();
    c.box(2, c.height * 0.15, c.width - 4, c.height * 0.25, c.height / 8).fill({0xffffff, 0.25});
}
void barBack(Canvas& c, const Art&, Dice&) {
    c.box(0.5, 0.5, c.width - 1, c.height - 1, c.height / 3).paint(Ink, DarkWood).stroke(Bronze, 1.5);
}
// Draws the border of a row. Its middle is mostly transparent, because CCGeneralInfoPanelNew shows the number of
// soldiers behind it.
void outline(Canvas& c, const Art&, Dice&) {
    c.box(0.5, 0.5, c.width - 1, c.height - 1, c.height / 3).paint({0, 0.3}).stroke(Bronze, 1.5);
}
// Draws a black button, on which blue and orange texts are legible, too.
void well(Canvas& c, const Art& art, Dice&) {
    c.box(1, 1, c.width - 2, c.height - 2, c.height / 4).paint(0x000000).stroke(art.look == 2 ? PaleGold : Bronze, 2);
}
// Draws a diamond that touches the middle of each edge; in a long, narrow picture it becomes a
// line that tapers to both ends.
void rule(Canvas& c, const Art& art, Dice&) {
    const bool upright = c.height > c.width;
    const double w = c.width, h = c.height;
    if (upright)
        c.shape({{w / 2, 0}, {w, h / 2}, {w / 2, h}, {0, h / 2}});
    else
        c.shape({{0, h / 2}, {w / 2, 0}, {w, h / 2}, {w / 2, h}});
    c.fill(art.colour(Gold));
}
// Draws the digits from 0 to 9 in equal cells.
void digits(Canvas& c, const Art& art, Dice&) {
    // Digit i sits in the middle of its cell: in a picture 200 wide, 3 is at 70.
    for (int i = 0; i < 10; ++i)
        c.text(std::to_string(i), c.width * (i + 0.5) / 10, c.height / 2, c.height * 0.95, art.colour(PaleGold), Ink);
}
// Draws the character whose number ends the picture's name: 1 to 9 for these digits, 10 for 0, 11 for a point, 12 for a
// colon.
void digit(Canvas& c, const Art& art, Dice&) {
    // Finds the digits before the last dot: `clock_12.png` gives 12. If there are none, `first` is
    // the dot itself, atoi returns 0 and a question mark is drawn, as it is for numbers above 12.
    const size_t end = art.name.rfind('.'), first = art.name.find_last_not_of("0123456789", end - 1) + 1;
    const size_t number = size_t(std::atoi(&art.name[first]));
    c.text(std::string(1, "?1234567890.:"[number < 13 ? number : 0]), c.width / 2, c.height / 2, c.height * 0.9,
           art.colour(PaleGold), Ink);
}
void shade(Canvas& c, const Art& art, Dice&) {
    Colour colour = art.colour(0x000000);
    // Replaces the alpha of the chosen colour, so a picture can change the shade's colour but not
    // its strength.
    colour.alpha = 0.55;
    c.box(0, 0, c.width, c.height).fill(colour);
}
// Draws a diamond, which fits its neighbours on a grid of tiles without a gap.
void fog(Canvas& c, const Art&, Dice&) {
    const double w = c.width, h = c.height;
    c.shape({{0, h / 2}, {w / 2, 0}, {w, h / 2}, {w / 2, h}}).fill({0, 0.55});
}
void solid(Canvas& c, const Art& art, Dice&) { c.box(0, 0, c.width, c.height).fill(art.colour(0xffffff)); }
void empty(Canvas&, const Art&, Dice&) {}

void bubble(Canvas& c, const Art&, Dice&) {
    const double h = c.height * 0.82;
    // The tail comes first and starts at h - 4, while the body reaches down to h - 1, so the body
    // covers the tail's upper edge.
    c.shape({{c.width * 0.2, h - 4}, {c.width * 0.16, c.height - 1}, {c.width * 0.34, h - 4}})
        .paint(Parchment)
        .stroke(Bronze, 1.5);
    c.box(1, 1, c.width - 2, h - 2, 10).paint(Parchment.lighter(0.4), Parchment).stroke(Bronze, 1.5);
    c.shape({{c.width * 0.2 + 1, h - 4}, {c.width * 0.34 - 1, h - 4}}, false).stroke(Parchment, 4);
}
void parchment(Canvas& c, const Art&, Dice& dice) {
    c.box(1, 1, c.width - 2, c.height - 2, 4);
    // Holds until the end of the function, so it also cuts the last line, which is 3 wide and lies
    // on the limit: its inner half, 1.5, remains.
    Canvas::Inside inside(c);
    c.box(0, 0, c.width, c.height).paintRound(Parchment.lighter(0.25), Parchment.darker(0.3)).end();
    c.grain(dice, Bronze, int(c.height / 5));
    c.box(1, 1, c.width - 2, c.height - 2, 4).stroke(Bronze.darker(0.3), 3);
}

// The entries need the same three parameters, so helpers such as `roundButton` and `arrow` appear
// here through small functions that fill in the rest.
const Painters furniture{
    {"panel", panel},         {"board", board},   {"digits", digits},   {"digit", digit},      {"plate", plate},
    {"band", band},           {"button", button}, {"tab", tab},         {"round", roundPlain}, {"close", close},
    {"left", left},           {"right", right},   {"up", up},           {"down", down},        {"minus", minus},
    {"plus", plus},           {"tick", tick},     {"star", star},       {"lock", lock},        {"checkbox", checkbox},
    {"slot", slot},           {"frame", frame},   {"bar", bar},         {"barback", barBack},  {"rule", rule},
    {"shade", shade},         {"fog", fog},       {"solid", solid},     {"empty", empty},      {"bubble", bubble},
    {"parchment", parchment}, {"arch", arch},     {"outline", outline}, {"well", well},        {"larder", larder}};

}  // namespace
