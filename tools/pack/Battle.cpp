// Draws troops, effects like flames and flashes, and the battlefield of the plunder wars.
#include <algorithm>
#include <cmath>

#include "Paint.h"

namespace {

// Draws a figure that stands at the lower edge and looks to the left. If the frame's name contains "_2_", the figure
// strikes, and with "_3_" it flinches. `back` moves it to the right.
template <int size, int back = 0>
void fighter(Canvas& c, const Art& art, Dice& dice, const char* kind) {
    const double swing = std::sin(M_PI * std::min(1., art.phase * 1.25));
    const bool strikes = art.name.find("_2_") != art.name.npos, flinches = art.name.find("_3_") != art.name.npos;
    Art still = art;
    still.name = art.name.substr(0, art.name.find('_')) + "_.png";
    still.phase = strikes ? swing / 4 : 0;
    Canvas figure(size, size);
    Painters::find(kind)(figure, still, dice);
    cairo_save(c.pen);
    cairo_translate(c.pen, c.width / 2 + back + (strikes ? -0.16 : flinches ? 0.1 : 0) * swing * size, c.height - 2);
    cairo_scale(c.pen, -1, 1);
    cairo_rotate(c.pen, (strikes ? 0.3 : flinches ? -0.35 : 0) * swing);
    c.place(figure, -size / 2., -size);
    cairo_restore(c.pen);
}
void footman(Canvas& c, const Art& art, Dice& dice) { fighter<52>(c, art, dice, "soldier"); }
// Draws a soldier who looks to the right. The game expects him on the right side of his frame.
void prisoner(Canvas& c, const Art& art, Dice& dice) {
    cairo_save(c.pen);
    cairo_translate(c.pen, c.width + 140, 3 - c.height / 2);
    cairo_scale(c.pen, -1, 1);
    fighter<66>(c, art, dice, "soldier");
    cairo_restore(c.pen);
}
// Draws a soldier who looks to the left. The game expects him in the lower left corner of his frame.
void raider(Canvas& c, const Art& art, Dice& dice) {
    cairo_save(c.pen);
    cairo_translate(c.pen, 42 - c.width / 2, -8);
    footman(c, art, dice);
    cairo_restore(c.pen);
}
// Draws the battlefield of the plunder wars: five lanes between the two sides.
void lanes(Canvas& c, const Art&, Dice&) {
    constexpr double roads[][4] = {
        {145, 225, 475, 50}, {205, 275, 535, 90}, {270, 320, 595, 130}, {335, 360, 655, 170}, {405, 405, 715, 210}};
    cairo_save(c.pen);
    cairo_set_source_rgb(c.pen, 0.13, 0.2, 0.12);
    cairo_paint(c.pen);
    cairo_set_source_rgb(c.pen, 0.33, 0.27, 0.17);
    cairo_set_line_width(c.pen, 38);
    cairo_set_line_cap(c.pen, CAIRO_LINE_CAP_ROUND);
    for (const auto& road : roads) {
        cairo_move_to(c.pen, road[0], road[1]);
        cairo_line_to(c.pen, road[2], road[3]);
    }
    cairo_stroke(c.pen);
    cairo_restore(c.pen);
}
void bowman(Canvas& c, const Art& art, Dice& dice) { fighter<52>(c, art, dice, "archer"); }
void lancer(Canvas& c, const Art& art, Dice& dice) { fighter<60>(c, art, dice, "rider"); }
void siege(Canvas& c, const Art& art, Dice& dice) { fighter<92, 33>(c, art, dice, "engine"); }
void junk(Canvas& c, const Art& art, Dice& dice) { fighter<116, 20>(c, art, dice, "ship"); }

// Draws a rider of a duel, who looks to the right. The frame's name tells the movement: in "DT01" he rides, in "DT07"
// he flinches, in "DT08" and "DT09" he falls, and in the others he strikes.
void duellist(Canvas& c, const Art& art, Dice& dice) {
    const char movement = art.name[3];
    const double swing = std::sin(M_PI * art.phase), fall = movement > '7' ? std::min(1., art.phase * 1.3) : 0;
    const bool strikes = movement > '1' && movement < '7';
    constexpr int size = 140;
    Art still = art;
    still.name = "DT.png";
    still.phase = movement == '1' ? art.phase : strikes ? swing / 4 : 0;
    Canvas figure(size, size);
    Painters::find("rider")(figure, still, dice);
    cairo_translate(c.pen,
                    c.width / 2 +
                        (strikes           ? 30
                         : movement == '7' ? -8
                                           : 0) *
                            swing +
                        65 * fall,
                    c.height - 10 - 45 * fall);
    cairo_rotate(c.pen, (strikes ? 0.25 : movement == '7' ? -0.3 : 0) * swing - 1.4 * fall);
    c.place(figure, -size / 2., -size);
}

Colour faded(Colour colour, double alpha) {
    colour.alpha = std::clamp(alpha, 0., 1.);
    return colour;
}

// Draws a ring that grows over the ground, and light that rises from it.
void aura(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xffd566).lighter(0.2);
    const double left = 1 - art.phase, reach = 0.15 + 0.32 * art.phase;
    c.oval(0.5, 0.8, reach, reach * 0.4).line(faded(colour, left * 0.5), 0.07).stroke(faded(0xffffff, left), 0.02);
    for (int i = 0; i < 7; ++i) {
        const double x = 0.2 + i * 0.1, low = 0.8 - 0.45 * std::fmod(art.phase + i * 0.37, 1);
        c.shape({{x, low}, {x, low - 0.2}}, false)
            .line(faded(colour, left * 0.6), 0.04)
            .stroke(faded(0xffffff, left), 0.012);
    }
}
// Draws a missile that flies to the right.
void bolt(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xffa030).lighter(0.1);
    const double flicker = 0.04 * std::sin(art.phase * 2 * M_PI);
    for (const double wide : {0.13, 0.08, 0.035}) {
        const Colour layer = wide > 0.1 ? faded(colour, 0.45) : wide > 0.05 ? colour.lighter(0.3) : Colour{0xffffff};
        c.curve(0.05 + flicker, 0.5,
                {0.4, 0.5 - wide, 0.7, 0.5 - wide * 1.2, 0.88, 0.5, 0.7, 0.5 + wide * 1.2, 0.4, 0.5 + wide,
                 0.05 + flicker, 0.5})
            .fill(layer);
    }
}
// Draws a flash that breaks apart.
void burst(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xff7a2c).lighter(0.15);
    const double left = 1 - art.phase, reach = 0.12 + 0.36 * std::sqrt(art.phase);
    c.circle(0.5, 0.5, reach).paintRound(faded(0xfff6d8, left), faded(colour, 0)).end();
    for (int i = 0; i < 10; ++i) {
        const double angle = i * M_PI / 5 + (i % 2) * 0.15, far = reach * (i % 2 ? 1 : 0.75);
        const double x = std::cos(angle), y = std::sin(angle);
        c.shape({{0.5 + x * far * 0.4, 0.5 + y * far * 0.4}, {0.5 + x * far, 0.5 + y * far}}, false)
            .line(faded(colour, left), 0.05)
            .stroke(faded(0xffffff, left), 0.018);
    }
}
// Draws the trace of a blade.
void slash(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const double end = 0.25 + 0.75 * art.phase, left = 1 - art.phase * 0.6;
    c.curve(0.15, 0.2,
            {0.5, 0.1, 0.85 * end, 0.45 * end, 0.9 * end, 0.85 * end, 0.75 * end, 0.55 * end, 0.5, 0.25, 0.15, 0.2})
        .paint(faded(0xffffff, left), faded(art.colour(0x9fd4ff).lighter(0.3), left * 0.7))
        .end();
}
void flames(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xff6a1c).lighter(0.05);
    const double height = 0.75 * std::sin(M_PI * (0.15 + 0.8 * art.phase));
    for (int i = 0; i < 5; ++i) {
        const double x = 0.2 + i * 0.15, tall = height * (0.7 + 0.3 * std::sin(i * 2.1 + art.phase * 9)), wide = 0.11;
        for (const double part : {1., 0.6}) {
            const double w = wide * part, top = 0.92 - tall * part;
            c.curve(x - w, 0.92,
                    {x - w, 0.75, x + w * 0.6, 0.92 - tall * part * 0.5, x, top, x + w * 1.5, 0.92 - tall * part * 0.4,
                     x + w, 0.75, x + w, 0.92})
                .fill(part == 1 ? faded(colour, 0.8) : faded(0xffe28a, 0.9));
        }
    }
}
// Draws the turning sign for troops that are under a lasting effect or have full morale.
void mark(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xffd566).lighter(0.2);
    const double turn = art.phase * 2 * M_PI;
    c.oval(0.5, 0.7, 0.4, 0.16).line(faded(colour, 0.4), 0.06).stroke(faded(colour.lighter(0.5), 0.9), 0.015);
    for (int i = 0; i < 4; ++i) {
        const double angle = turn / 4 + i * M_PI / 2, x = 0.5 + std::cos(angle) * 0.4, y = 0.7 + std::sin(angle) * 0.16;
        c.shape({{x, y - 0.16}, {x + 0.05, y - 0.06}, {x, y + 0.04}, {x - 0.05, y - 0.06}})
            .paint(colour.lighter(0.5), colour)
            .end();
    }
}

const Painters battle{{"footman", footman},   {"bowman", bowman},     {"lancer", lancer}, {"siege", siege},
                      {"junk", junk},         {"duellist", duellist}, {"aura", aura},     {"bolt", bolt},
                      {"burst", burst},       {"slash", slash},       {"flames", flames}, {"mark", mark},
                      {"prisoner", prisoner}, {"raider", raider},     {"lanes", lanes}};

}  // namespace
