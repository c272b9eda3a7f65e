// Draws animations: light, smoke and the faces of the chat.
#include <algorithm>
#include <cmath>

#include "Paint.h"

namespace {

// Draws a moving face for the chat: its frames, in one row of squares.
void faces(Canvas& c, const Art& art, Dice&) {
    constexpr int looks[20][2] = {{0, 0}, {3, 0}, {1, 0}, {2, 1}, {0, 3}, {3, 1}, {2, 3}, {2, 0}, {0, 2}, {3, 2},
                                  {0, 0}, {1, 2}, {3, 3}, {2, 2}, {0, 1}, {0, 0}, {1, 1}, {1, 3}, {3, 0}, {2, 0}};
    // The phase is rounded to the nearest twentieth, as 0.15 * 20 need not come out as exactly 3;
    // the remainder brings phase 1 back to the first entry.
    const auto [eyes, mouth] = looks[std::lround(art.phase * 20) % 20];
    // One frame per square: a 200 by 40 picture holds 5. A picture narrower than its height gets
    // no frame.
    const int steps = int(c.width / c.height);
    for (int step = 0; step < steps; ++step) {
        cairo_save(c.pen);
        cairo_translate(c.pen, step * c.height, 0);
        cairo_scale(c.pen, c.height, c.height);
        // The sine runs through one period over the row, so the last frame leads back to the
        // first. With 4 frames, `move` is 0, 0.05, 0 and -0.05.
        const double move = std::sin(step * 2 * M_PI / steps) * 0.05, y = 0.5 + move / 2;
        c.circle(0.5, y, 0.42).paintRound(0xffe58a, 0xe8a52c).stroke(0x6b3f10, 0.05);
        for (const double x : {0.35, 0.65}) {
            // Look 0 keeps the eyes shut in all frames; look 1 shuts them in the first frame,
            // which makes a blink.
            if (eyes == 0 || (eyes == 1 && step == 0))
                c.shape({{x - 0.08, y - 0.08}, {x, y - 0.14}, {x + 0.08, y - 0.08}}, false).stroke(Ink, 0.06);
            else
                c.oval(x + (eyes == 2 ? move : 0), y - 0.1, 0.06, eyes == 3 ? 0.11 : 0.08).fill(Ink);
        }
        // The mouth's ends are at y + 0.12, so 0.28 pulls its middle down into a smile, 0.04 pulls
        // it up, and otherwise it changes with `move`.
        const double bend = mouth == 0 ? 0.28 : mouth == 1 ? 0.04 : 0.2 + move;
        c.curve(0.3, y + 0.12, {0.36, y + bend, 0.64, y + bend, 0.7, y + 0.12}, mouth == 2);
        if (mouth == 2) c.paint(Lacquer);
        c.stroke(Ink, 0.05);
        if (mouth == 3) c.curve(0.78, y - 0.05, {0.7, y + 0.1, 0.88, y + 0.1, 0.78, y - 0.05}).fill(0x5fb4e0);
        cairo_restore(c.pen);
    }
}

// Draws turning rays of light.
void glow(Canvas& c, const Art& art, Dice&) {
    const Colour colour = art.colour(0xffd566);
    const Unit unit(c);
    Colour none = colour, light = colour;
    // The light's alpha swings between 0.2 and 0.7 and is back at its start when the phase reaches
    // 1.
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
// Draws streaks of light that run around the edge of the picture.
void ring(Canvas& c, const Art& art, Dice&) {
    const Colour colour = art.colour(0xffd566);
    const double rim = std::clamp(std::min(c.width, c.height) / 12, 2., 6.);
    c.box(rim, rim, c.width - 2 * rim, c.height - 2 * rim, rim * 2);
    Colour soft = colour;
    soft.alpha = 0.35;
    // Streak and gap are equally long, 50 each for a 100 by 100 picture. At phase 1 the pattern
    // has moved by both together, so it looks as it did at phase 0.
    const double dash[] = {(c.width + c.height) / 4, (c.width + c.height) / 4};
    c.line(soft, rim * 1.8);
    cairo_set_dash(c.pen, dash, 2, -art.phase * (dash[0] + dash[1]));
    c.stroke(colour.lighter(0.7), rim);
    // The dashes belong to the pen, not to the path, so they would also break up later lines.
    cairo_set_dash(c.pen, nullptr, 0, 0);
}
// Draws dots in a circle, which light up one after the other.
void wheel(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    for (int i = 0; i < 12; ++i) {
        // Tells how far the light has moved on since dot i was brightest. Adding 1 keeps the value
        // from being negative, as fmod keeps the sign. At phase 0.25, dot 3 gets 0 and dot 4 gets
        // 11/12, so its alpha is about 0.27.
        const double angle = i * M_PI / 6, behind = std::fmod(art.phase - i / 12. + 1, 1);
        c.circle(0.5 + std::sin(angle) * 0.37, 0.5 - std::cos(angle) * 0.37, 0.1).fill({0x140b06, 0.5});
        Colour light = art.colour(Gold).lighter(0.5 * (1 - behind));
        light.alpha = 1 - behind * 0.8;
        c.circle(0.5 + std::sin(angle) * 0.37, 0.5 - std::cos(angle) * 0.37, 0.075).fill(light);
    }
}
// Draws a tenth of a disc, which turns with the phase. `first` is its angle at phase 0.
void wedge(Canvas& c, const Art& art, double first) {
    const Unit unit(c);
    const double middle = first + art.phase * 2 * M_PI;
    cairo_move_to(c.pen, 0.5, 0.5);
    cairo_arc(c.pen, 0.5, 0.5, 0.48, middle - M_PI / 10, middle + M_PI / 10);
    cairo_close_path(c.pen);
    c.paint({0xffd566, 0.45}).stroke(PaleGold, 0.01);
}
void wedgeFromRight(Canvas& c, const Art& art, Dice&) { wedge(c, art, 0); }
void wedgeFromTop(Canvas& c, const Art& art, Dice&) { wedge(c, art, -M_PI / 2); }
void smoke(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    // The fixed seed gives each puff the same direction in all frames, so only the phase moves,
    // widens and fades it.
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

const Painters effects{
    {"faces", faces},           {"glow", glow},  {"ring", ring}, {"wheel", wheel}, {"wedge", wedgeFromRight},
    {"topwedge", wedgeFromTop}, {"smoke", smoke}};

}  // namespace
