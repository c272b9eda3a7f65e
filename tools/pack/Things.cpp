// Draws items, coins, flags and medals.
#include <cmath>

#include "Paint.h"

namespace {

// Like the other drawing functions up to `flagShape`, this one works in a square from 0 to 1 with
// y growing downwards. It sets up no `Unit` of its own, so the caller must have made one.
void sword(Canvas& c, Colour colour) {
    c.shape({{0.8, 0.1}, {0.88, 0.18}, {0.42, 0.66}, {0.34, 0.58}}).paint(Steel.lighter(0.7), Steel).stroke(Ink, Thin);
    // The wide ink stroke has to come first. The gold one on the same line then covers its middle
    // and leaves (0.1 - 0.06) / 2 = 0.02 of ink on each side as an outline.
    c.shape({{0.26, 0.5}, {0.5, 0.74}}, false).stroke(Ink, 0.1);
    c.shape({{0.26, 0.5}, {0.5, 0.74}}, false).stroke(Gold, 0.06);
    c.shape({{0.34, 0.66}, {0.16, 0.84}}, false).stroke(Ink, 0.1);
    c.shape({{0.34, 0.66}, {0.16, 0.84}}, false).stroke(colour, 0.065);
}
void shield(Canvas& c, Colour colour) {
    // After the start point, six numbers make one curve: two control points and an end point. Here
    // they run from the top middle to the right shoulder, the tip, the left shoulder and back to
    // the start.
    c.curve(0.5, 0.1, {0.6,  0.2, 0.75, 0.2,  0.84, 0.18, 0.86, 0.55, 0.72, 0.8, 0.5, 0.92,
                       0.28, 0.8, 0.14, 0.55, 0.16, 0.18, 0.25, 0.2,  0.4,  0.2, 0.5, 0.1});
    c.paint(colour.lighter(0.3), colour.darker(0.35)).line(Ink, 0.07).stroke(Gold, 0.04);
    c.circle(0.5, 0.48, 0.12).paint(PaleGold, Bronze).stroke(Ink, Thin);
}
void jar(Canvas& c, Colour colour) {
    c.curve(0.38, 0.24, {0.4,  0.34, 0.16, 0.4,  0.18, 0.62, 0.2,  0.84, 0.36, 0.9,  0.5,  0.9,
                         0.64, 0.9,  0.8,  0.84, 0.82, 0.62, 0.84, 0.4,  0.6,  0.34, 0.62, 0.24});
    c.paint(colour.lighter(0.45), colour.darker(0.4)).stroke(Ink, Thin);
    // The outline of the jar is open between (0.38, 0.24) and (0.62, 0.24). The lid reaches from y
    // = 0.12 to 0.26, so it hides the gap if it is drawn after the body.
    c.box(0.33, 0.12, 0.34, 0.14, 0.04).paint(Lacquer.lighter(0.3), Lacquer).stroke(Ink, Thin);
    c.shape({{0.22, 0.56}, {0.78, 0.56}}, false).stroke(Gold, 0.03);
}
void scroll(Canvas& c, Colour colour) {
    c.box(0.24, 0.2, 0.52, 0.6).paint(Parchment.lighter(0.4), Parchment).stroke(Ink, Thin);
    for (const double y : {0.36, 0.48, 0.6}) c.shape({{0.34, y}, {0.66, y}}, false).stroke({0x6b4a2a, 0.7}, 0.025);
    // The rods are centred on y, so they cover 0.11 to 0.23 and 0.77 to 0.89. That hides the edges
    // of the sheet at 0.2 and 0.8, which is why they come last.
    for (const double y : {0.17, 0.83})
        c.box(0.12, y - 0.06, 0.76, 0.12, 0.06).paint(colour.lighter(0.3), colour.darker(0.3)).stroke(Ink, Thin);
}
void gem(Canvas& c, Colour colour) {
    c.shape({{0.28, 0.2}, {0.72, 0.2}, {0.9, 0.44}, {0.5, 0.9}, {0.1, 0.44}})
        .paint(colour.lighter(0.6), colour.darker(0.3))
        .stroke(Ink, Thin);
    // The facets reuse corners of the outline, and both white lines share the points (0.36, 0.44)
    // and (0.64, 0.44). If one of these moves, change it everywhere or the facets no longer meet.
    c.shape({{0.1, 0.44}, {0.36, 0.44}, {0.5, 0.9}, {0.64, 0.44}, {0.9, 0.44}}, false).stroke({0xffffff, 0.5}, 0.015);
    c.shape({{0.28, 0.2}, {0.36, 0.44}, {0.5, 0.2}, {0.64, 0.44}, {0.72, 0.2}}, false).stroke({0xffffff, 0.5}, 0.015);
}
void armour(Canvas& c, Colour colour) {
    // The right half mirrors the left: a point at x has its partner at 1 - x, such as the sleeve
    // ends at 0.94 and 0.06. Change both together to keep the coat symmetrical.
    c.curve(0.3, 0.14,
            {0.4,  0.26, 0.6,  0.26, 0.7,  0.14, 0.84, 0.18, 0.92, 0.3,  0.94, 0.44, 0.84, 0.48, 0.8,  0.46,
             0.76, 0.42, 0.74, 0.6,  0.78, 0.76, 0.8,  0.9,  0.6,  0.94, 0.4,  0.94, 0.2,  0.9,  0.22, 0.76,
             0.26, 0.6,  0.24, 0.42, 0.2,  0.46, 0.16, 0.48, 0.06, 0.44, 0.08, 0.3,  0.16, 0.18, 0.3,  0.14});
    c.paint(colour.lighter(0.3), colour.darker(0.4)).stroke(Ink, Thin);
    for (const double y : {0.5, 0.62, 0.74, 0.86}) c.shape({{0.26, y}, {0.74, y}}, false).stroke(Gold, 0.02);
    c.circle(0.5, 0.38, 0.08).paint(PaleGold, Bronze).stroke(Ink, 0.015);
}
void boots(Canvas& c, Colour colour) {
    // The right boot comes first because the left one overlaps it: the left toe reaches 0.06 +
    // 0.58 = 0.64, while the right boot begins at 0.32.
    for (const double x : {0.32, 0.06}) {
        c.curve(x, 0.14,
                {x, 0.4, x + 0.06, 0.6, x, 0.86, x + 0.2, 0.88, x + 0.4, 0.88, x + 0.58, 0.86, x + 0.62, 0.66, x + 0.3,
                 0.7, x + 0.32, 0.14})
            .paint(colour.lighter(0.3), colour.darker(0.35))
            .stroke(Ink, Thin);
        // The cuff covers the open top of the boot, which spans x to x + 0.32 at y = 0.14.
        c.box(x - 0.02, 0.1, 0.36, 0.1, 0.03).paint(PaleGold, Bronze).stroke(Ink, Thin);
    }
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
    // The cord lies over the seam at y = 0.3 where the body and the gathered top meet, so it is
    // drawn after both.
    c.shape({{0.36, 0.3}, {0.64, 0.3}}, false).stroke(Gold, 0.05);
}
void herb(Canvas& c, Colour colour) {
    c.shape({{0.5, 0.92}, {0.5, 0.3}}, false).stroke(Jade.darker(0.3), 0.04);
    for (const bool right : {false, true})
        for (const double y : {0.36, 0.56, 0.76}) {
            const double x = right ? 0.86 : 0.14;
            // A leaf starts and ends on the stem at y + 0.1 and has its tip at (x, y - 0.16). For
            // y = 0.36 on the left, that is from (0.5, 0.46) to (0.14, 0.2) and back.
            c.curve(0.5, y + 0.1, {0.5, y - 0.1, x, y - 0.16, x, y - 0.16, x, y + 0.06, 0.6, y + 0.12, 0.5, y + 0.1})
                .paint(colour.mixed(Jade, 0.6).lighter(0.2), Jade.darker(0.3))
                .stroke(Ink, 0.012);
        }
    c.circle(0.5, 0.2, 0.1).paint(colour.lighter(0.3), colour).stroke(Ink, 0.015);
}
void chestShape(Canvas& c, Colour colour) {
    c.box(0.1, 0.42, 0.8, 0.44, 0.03).paint(colour.lighter(0.15), colour.darker(0.4)).stroke(Ink, Thin);
    // The control points at y = 0.1 only pull the lid upwards. Its highest point is 0.44 / 4 + 0.1
    // * 3 / 4 = 0.185.
    c.curve(0.08, 0.44, {0.08, 0.1, 0.92, 0.1, 0.92, 0.44}).paint(colour.lighter(0.35), colour).stroke(Ink, Thin);
    for (const double x : {0.24, 0.76}) c.shape({{x, 0.22}, {x, 0.86}}, false).stroke(Gold, 0.05);
    c.box(0.42, 0.38, 0.16, 0.18, 0.03).paint(PaleGold, Bronze).stroke(Ink, 0.015);
}

// A still flag for `thing`. The painter `flag` draws its own cloth, which moves with the phase.
void flagShape(Canvas& c, Colour colour) {
    c.shape({{0.2, 0.04}, {0.2, 0.98}}, false).stroke(Wood, 0.05);
    c.shape({{0.22, 0.1}, {0.95, 0.14}, {0.82, 0.32}, {0.95, 0.52}, {0.22, 0.52}})
        .paint(colour.lighter(0.3), colour.darker(0.3))
        .stroke(Gold, 0.02);
}

// Turns a drawing function into a painter. The function and its usual colour are template
// arguments, so each pair becomes a plain function that fits into the table below.
template <void (*draw)(Canvas&, Colour), uint32_t usual>
void one(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.96);
    draw(c, art.colour(usual));
}

// Draws what the picture's name mentions, or else a random thing.
void thing(Canvas& c, const Art& art, Dice& dice) {
    // This roll takes place whatever is drawn afterwards, even a horse. Moving it would change the
    // random choices that follow.
    const Colour colour = art.colour(Cloths[dice.below(8)]);
    // The first word found anywhere in the name wins, so the order matters: "jade_sword" gives a
    // sword, not a gem. The first nine rows are also the choice for names without a known word, so
    // add new words after them.
    constexpr std::pair<const char*, void (*)(Canvas&, Colour)> things[] = {
        {"sword", sword},        {"shield", shield},    {"jar", jar},          {"scroll", scroll},
        {"jade", gem},           {"armour", armour},    {"book", book},        {"purse", bag},
        {"herb", herb},          {"chest", chestShape}, {"banner", flagShape}, {"glaive", sword},
        {"blade", sword},        {"spear", sword},      {"halberd", sword},    {"coat", armour},
        {"plate", armour},       {"cloak", armour},     {"letter", scroll},    {"order", scroll},
        {"shard", gem},          {"stone", gem},        {"seal", gem},         {"box", chestShape},
        {"flag", flagShape},     {"wine", jar},         {"gem", gem},          {"pearl", gem},
        {"plan", scroll},        {"paper", scroll},     {"cloth", scroll},     {"linen", scroll},
        {"lacquer", chestShape}, {"spice", herb},       {"boots", boots}};
    // This comes before `Unit`, so that the horse's painter doesn't start inside the scaled
    // square. It also goes before the table: "steed_armour" gives a horse.
    if (art.name.find("colt") != std::string::npos || art.name.find("steed") != std::string::npos)
        return Painters::find("horse")(c, art, dice);
    const Unit unit(c, 0.92);
    for (const auto& [word, draw] : things)
        if (art.name.find(word) != std::string::npos) return draw(c, colour);
    things[dice.below(9)].second(c, colour);
}
// Draws a chest that lies on its right side, because the game turns this picture by 90 degrees to the left.
void lyingChest(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c, 0.96);
    // Cairo applies the later call to the points first, so (x, y) becomes (1 - y, x) and stays in
    // the square. The chest's bottom at y = 0.86 lands at x = 0.14. With the two calls swapped,
    // the chest would fall outside.
    cairo_translate(c.pen, 1, 0);
    cairo_rotate(c.pen, M_PI / 2);
    chestShape(c, art.colour(0x6b4226));
}
// Draws the background of a small picture on which the game writes names or numbers.
void token(Canvas& c, const Art&, Dice&) { c.ground(0x5a4632, 0x20140d); }
// Draws an item with its background.
void item(Canvas& c, const Art& art, Dice& dice) {
    // The background goes first because `thing` paints over it. `token` doesn't roll the dice, so
    // `thing` makes the same choices as it would alone.
    token(c, art, dice);
    thing(c, art, dice);
}
void coin(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xe0a92f);
    c.circle(0.5, 0.5, 0.46).paint(colour.lighter(0.6), colour.darker(0.3)).stroke(Ink, 0.04);
    c.circle(0.5, 0.5, 0.37).stroke(colour.darker(0.4), 0.035);
    // The hole is painted with ink, not cut out, so nothing behind the coin shows through it.
    c.box(0.38, 0.38, 0.24, 0.24).fill(Ink);
}
void ingot(Canvas& c, const Art& art, Dice&) {
    const Unit unit(c);
    const Colour colour = art.colour(0xf0bd35);
    // The second curve is the hump in the middle. It starts and ends at y = 0.5 and rises to 0.5 /
    // 4 + 0.2 * 3 / 4 = 0.275.
    c.curve(0.04, 0.36,
            {0.2,  0.46, 0.3,  0.5,  0.36, 0.5,  0.3, 0.2,  0.7, 0.2,  0.64, 0.5,  0.7,  0.5,  0.8,  0.46, 0.96, 0.36,
             0.94, 0.6,  0.84, 0.82, 0.72, 0.84, 0.5, 0.86, 0.4, 0.86, 0.28, 0.84, 0.16, 0.82, 0.06, 0.6,  0.04, 0.36})
        .paint(colour.lighter(0.6), colour.darker(0.35))
        .stroke(Ink, 0.035);
}
void flag(Canvas& c, const Art& art, Dice& dice) {
    const Unit unit(c);
    const Colour colour = art.colour(Cloths[dice.below(8)]);
    // A phase from 0 to 1 is one full wave, and both ends give 0, so a series of frames can repeat
    // smoothly. At 0.25 the wave is 0.08.
    const double wave = std::sin(art.phase * 2 * M_PI) * 0.08;
    c.shape({{0.2, 0.04}, {0.2, 0.98}}, false).stroke(Wood, 0.05);
    // The lower edge runs from right to left, but control points with the same x get the same sign
    // as on the upper edge. So both edges bend together, while the corners stay in place.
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
    // The disc begins at y = 0.64 - 0.32 = 0.32 and hides the ribbon's lower end at 0.46, so it
    // must follow the ribbon.
    c.circle(0.5, 0.64, 0.32).paint(colour.lighter(0.5), colour.darker(0.3)).stroke(Ink, 0.03);
    c.circle(0.5, 0.64, 0.22).stroke(PaleGold, 0.025);
    c.shape({{0.5, 0.48}, {0.62, 0.64}, {0.5, 0.8}, {0.38, 0.64}}).fill(PaleGold);
}

// These names are separate from the words in `thing`: "sack" draws what "purse" draws there.
// `boots` and `flagShape` have no row here and are reached only through `thing`.
const Painters things{{"thing", thing},
                      {"item", item},
                      {"token", token},
                      {"coin", coin},
                      {"ingot", ingot},
                      {"flag", flag},
                      {"medal", medal},
                      {"sword", one<sword, 0x8c2a20>},
                      {"shield", one<shield, 0x35618f>},
                      {"armour", one<armour, 0x8a6534>},
                      {"book", one<book, 0x35618f>},
                      {"scroll", one<scroll, 0x7a1f17>},
                      {"jade", one<gem, 0x3c9a68>},
                      {"jar", one<jar, 0xa5532d>},
                      {"herb", one<herb, 0xc4702a>},
                      {"sack", one<bag, 0xc9a25a>},
                      {"chest", one<chestShape, 0x6b4226>},
                      {"lyingchest", lyingChest}};

}  // namespace
