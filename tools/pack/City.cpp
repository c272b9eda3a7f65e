// Draws the player's city. The game puts buildings, flags and waterfalls on this picture, so land and water must fit
// their places. `Streets` and `Town` use the points of a picture of 1920×1280, from its top left.
#include <algorithm>
#include <cmath>
#include <vector>

#include "Paint.h"

namespace {

// `city` looks for `name` within the name of the picture's sheet, with regard to upper and lower
// case.
struct Season {
    const char* name;
    Colour land, tree, path, roof, water;
};
constexpr Season Seasons[] = {{"Spring", 0x6f8a42, 0x4f7a35, 0xcdb98a, 0x5d6b70, 0x3f7f8f},
                              {"Summer", 0x5d7f35, 0x355f2a, 0xc4ac78, 0x566468, 0x2f7593},
                              {"Autum", 0x97803f, 0xa8622a, 0xc9ad7d, 0x665d57, 0x3c7185},
                              {"Winter", 0xcfd6d6, 0x5d7a73, 0xa9a79d, 0xe6ecee, 0x557f96}};

struct Point {
    double x, y;
};
// `streets` rounds the inner points, while `distance` measures along the straight lines between
// them. A way needs at least three points, or else `streets` draws nothing for it. The point at x
// = 1930 lets a street run out of the picture.
const std::vector<Point> Streets[] = {
    {{1460, 480}, {1460, 640}, {1420, 760}, {1320, 860}, {1250, 980}, {1080, 1040}, {860, 1050}, {700, 1120}},
    {{1250, 980}, {1420, 1010}, {1600, 1010}, {1780, 1040}, {1930, 1020}},
    {{1460, 640}, {1600, 650}, {1730, 600}, {1760, 480}, {1750, 340}},
    {{1420, 760}, {1580, 790}, {1700, 860}, {1700, 960}, {1600, 1010}},
    {{1460, 640}, {1370, 540}, {1235, 470}, {1052, 440}, {940, 470}, {880, 560}, {770, 500}, {660, 440}, {560, 360}},
    {{660, 440}, {540, 560}, {420, 590}, {330, 500}, {230, 400}},
    {{420, 590}, {400, 690}, {330, 760}},
    {{1460, 480}, {1340, 420}, {1200, 320}, {1120, 300}}};

// Returns the distance to the nearest segment of the way. Neighbouring points must differ, since
// their squared distance is a divisor.
double distance(Point from, const std::vector<Point>& way) {
    double least = 1e9;
    for (size_t i = 1; i < way.size(); ++i) {
        const Point a = way[i - 1], b = way[i];
        const double dx = b.x - a.x, dy = b.y - a.y;
        // The limits keep the nearest point on the segment. From (0, 0) to (10, 0), the point (13,
        // 4) gives 1.3, which becomes 1, and so the distance is 5.
        const double part = std::clamp(((from.x - a.x) * dx + (from.y - a.y) * dy) / (dx * dx + dy * dy), 0., 1.);
        least = std::min(least, std::hypot(a.x + part * dx - from.x, a.y + part * dy - from.y));
    }
    return least;
}

// Draws the city in layers that share one canvas and one sequence of random numbers. `city` sets
// the order: later parts cover earlier ones. One more or one fewer random number in a part changes
// everything random that is drawn after it.
struct Town {
    Canvas& c;
    Dice& dice;
    const Season& season;

    void patches() {
        for (int i = 0; i < 70; ++i) {
            // `none` is the same colour with alpha 0, so that a patch fades out at its edge
            // without a visible border.
            Colour patch = dice.below(2) ? season.land.lighter(0.22) : season.land.darker(0.25), none = patch;
            patch.alpha = 0.45, none.alpha = 0;
            const double tall = dice.between(40, 150), wide = dice.between(80, 300);
            const double y = dice.between(0, 1280), x = dice.between(0, 1920);
            c.oval(x, y, wide, tall).paintRound(patch, none).end();
        }
    }
    // Draws the sea, a pier, and two rivers that flow from the mountains into the sea.
    void water() {
        // Draws each river as a wide dark line with a narrower one of water on it. With `wide` 58
        // the lower line is 72, which leaves a bank of 7 on each side.
        const auto bed = [&](double wide) {
            c.shape({{1330, 0}, {1290, 200}, {1205, 560}, {1200, 690}, {1100, 760}, {1000, 790}}, false);
            c.line(season.path.darker(0.45), wide + 14).line(season.water, wide).end();
            c.shape({{1020, 0}, {1040, 300}, {1065, 480}, {1062, 600}, {1000, 760}}, false);
            c.line(season.path.darker(0.45), wide + 14).line(season.water, wide).end();
        };
        bed(58);
        // The sea covers the lower ends of the rivers, so it must come after them. The pieces that
        // end at (0, 1280) and (560, 1280) are straight lines along the picture's edges.
        c.curve(1120, 760, {1090, 700, 900, 760,  820, 780,  700, 790,  590,  740,  500,  800,  380,  850,  240, 800,
                            0,    760, 0,   1280, 0,   1280, 0,   1280, 560,  1280, 560,  1280, 600,  1120, 520, 1020,
                            640,  930, 760, 900,  840, 930,  960, 900,  1060, 870,  1140, 840,  1120, 760});
        // The line comes first, and the water then covers its inner half. A shore of 8 remains.
        c.line(season.path.darker(0.35), 16).paint(season.water.lighter(0.18), season.water.darker(0.3)).end();
        // The ranges keep the waves in the lower left part of the sea. They reach x = 570 at most,
        // which is about where the right shore lies.
        for (int i = 0; i < 110; ++i) {
            const double x = dice.between(20, 520), y = dice.between(880, 1260), w = dice.between(16, 50);
            c.curve(x, y, {x + w / 3, y - 5, x + w * 2 / 3, y - 5, x + w, y}, false).stroke({0xe6f6f8, 0.28}, 2);
        }
        // Starts on land, as the shore is near y = 814 here, and ends in the water at the
        // crossbeam.
        c.box(318, 750, 22, 170).paint(Wood.lighter(0.35), Wood).stroke(Ink, 2);  // the pier
        c.box(250, 905, 170, 18).paint(Wood.lighter(0.35), Wood).stroke(Ink, 2);
    }
    // `size` is half of the width. With `x` 500 and `size` 100, the rock covers 400 to 600, and
    // its peak is at 485, 130 above `base`.
    void rock(double x, double base, double size, Colour stone) {
        const double top = x - size * 0.15;
        c.shape({{x - size, base}, {top, base - size * 1.3}, {x + size, base}})
            .paint(stone.lighter(0.12), stone.darker(0.4))
            .end();
        // Darkens the face to the right of the peak, as if light came from the left.
        c.shape({{top, base - size * 1.3}, {x + size, base}, {x + size * 0.1, base}}).fill({0x000000, 0.18});
    }
    // Draws rocks on both sides of the waterfalls.
    void cliffs() {
        for (const Point at : {Point{1065, 560}, {1200, 648}})
            for (const double side : {-1., 1.})
                for (int i = 3; i-- > 0;)
                    rock(at.x + side * (56 + i * 26), at.y - i * 4, 38 - i * 8, Slate.lighter(0.2));
    }
    void streets() {
        // Draws the edges of all streets first, and then all surfaces. If each street were
        // finished in turn, its edge would cut across the streets that it meets.
        for (const auto& [edge, colour] : {std::pair{7., season.path.darker(0.45)}, {0., season.path}})
            for (const auto& way : Streets) {
                cairo_move_to(c.pen, way[0].x, way[0].y);
                for (size_t i = 1; i + 1 < way.size(); ++i) {
                    const Point turn = way[i], next = way[i + 1];
                    // Inner points only pull the curve, which passes through the middle between
                    // two of them. So neighbouring pieces join without a kink. The first street
                    // goes from (1460, 480) past (1460, 640) to (1440, 700). Only the last piece
                    // ends at a point of the way itself.
                    const Point to = i + 2 == way.size() ? next : Point{(turn.x + next.x) / 2, (turn.y + next.y) / 2};
                    double x, y;
                    cairo_get_current_point(c.pen, &x, &y);
                    // Cairo only has cubic curves. These two control points give exactly the
                    // quadratic curve with the single control point `turn`.
                    cairo_curve_to(c.pen, (x + 2 * turn.x) / 3, (y + 2 * turn.y) / 3, (to.x + 2 * turn.x) / 3,
                                   (to.y + 2 * turn.y) / 3, to.x, to.y);
                }
                c.stroke(colour, 26 + edge);
            }
        // Bridges where streets cross the rivers. They are 92 wide because a river with its banks
        // takes 72. If `Streets` or the rivers in `water` move, these points must move too.
        for (const Point at : {Point{1056, 442}, {1232, 470}, {1252, 350}})
            c.box(at.x - 46, at.y - 18, 92, 36, 4).paint(Wood.lighter(0.4), Wood).stroke(Ink, 2);
    }
    // The point lies near the foot of the walls. A size of 50 gives walls 42 wide under a roof 66
    // wide. The roof comes last, since it hides the top of the walls.
    void house(double x, double y, double size) {
        c.oval(x + size * 0.12, y + size * 0.1, size * 0.7, size * 0.26).fill({0x000000, 0.25});
        c.box(x - size * 0.42, y - size * 0.32, size * 0.84, size * 0.36).fill(Colour{0xb6a283}, Colour{0x7d6a50});
        c.curve(x - size * 0.34, y - size * 0.74,
                {x - size * 0.5, y - size * 0.4, x - size * 0.66, y - size * 0.32, x - size * 0.66, y - size * 0.26, x,
                 y - size * 0.22, x, y - size * 0.22, x + size * 0.66, y - size * 0.26, x + size * 0.66,
                 y - size * 0.32, x + size * 0.5, y - size * 0.4, x + size * 0.34, y - size * 0.74});
        c.paint(season.roof.lighter(0.3), season.roof.darker(0.3)).stroke({0x1c110a, 0.6}, 1.3);
    }
    void tree(double x, double y, double size) {
        c.oval(x + size * 0.2, y, size * 0.5, size * 0.18).fill({0x000000, 0.22});
        for (int i = 0; i < 3; ++i)
            c.circle(x + (i - 1) * size * 0.24, y - size * (i == 1 ? 0.62 : 0.4), size * 0.34)
                .paintRound(season.tree.lighter(0.25), season.tree.darker(0.35))
                .end();
    }
    // Approximates the water with a slanted strip, an upright strip and two boxes. The numbers are
    // separate from the curves in `water`, so a change there needs one here.
    static bool isWet(double x, double y) {
        const bool river = y < 800 && std::abs(x - (1330 - y * 0.18)) < 60, brook = y < 800 && std::abs(x - 1045) < 60;
        return river || brook || (y > 720 && x < 1150 && y < 940) || (x < 620 && y > 740);
    }
    // Puts houses along the streets and trees elsewhere.
    void growth() {
        // Goes from top to bottom, so that houses and trees further down cover those behind them.
        // Each step tries one random place.
        for (double y = 130; y < 1290; y += 3.2) {
            const Point at{dice.between(0, 1920), y};
            double street = 1e9;
            for (const auto& way : Streets) street = std::min(street, distance(at, way));
            // The street's line with its edge reaches 16.5 from its middle, so 32 leaves room for
            // part of a house.
            if (isWet(at.x, at.y) || street < 32) continue;
            // Up to 105 from a street there are only houses. Further away, about one place in
            // three gets a tree.
            if (street < 105)
                house(at.x, at.y, dice.between(36, 54));
            else if (dice.below(3) == 0)
                tree(at.x, at.y, dice.between(26, 52));
        }
    }
    void mountains() {
        for (int i = 0; i < 26; ++i) {
            const double x = i * 78 + dice.between(-25, 25), base = dice.between(60, 150), size = dice.between(70, 130);
            // Leaves gaps where the rivers enter at the upper edge. The random numbers are already
            // drawn by now, so a skipped rock doesn't change the ones after it.
            if (std::abs(x - 1325) < 70 || std::abs(x - 1025) < 70) continue;
            rock(x, base, size, season.land.mixed(0x9a9a90, 0.75));
        }
    }
};

void city(Canvas& c, const Art& art, Dice&) {
    // Spring stays if the sheet's name contains none of the seasons.
    const Season* season = Seasons;
    for (const Season& one : Seasons)
        if (art.sheet.find(one.name) != std::string::npos) season = &one;
    // From here on, all points are those of the large picture. On a canvas of 960x640, (1460, 480)
    // lands at (730, 240).
    cairo_scale(c.pen, c.width / 1920, c.height / 1280);
    Dice dice("city");  // all seasons show the same houses and trees
    Town town{c, dice, *season};
    c.box(0, 0, 1920, 1280).fill(season->land.lighter(0.08), season->land.darker(0.12));
    town.patches();
    town.mountains();
    town.water();
    town.cliffs();
    town.streets();
    town.growth();
}

// Draws three fields that get wider towards the viewer: the upper edge of the first spans 0.18 to
// 0.82 of the width, that of the last 0.08 to 0.92.
void farm(Canvas& c, const Art& art, Dice&) {
    const double w = c.width, h = c.height;
    for (int i = 0; i < 3; ++i) {
        const double y = h * (0.28 + 0.23 * i);
        c.shape({{w * (0.18 - 0.05 * i), y},
                 {w * (0.82 + 0.05 * i), y},
                 {w * (0.87 + 0.05 * i), y + h * 0.2},
                 {w * (0.13 - 0.05 * i), y + h * 0.2}})
            .paint(Colour{0xc9a545}, Colour{0x8b7a2c})
            .stroke(Wood, 2);
        // The furrows are 0.07 apart at the top and 0.077 at the bottom, so they spread with the
        // field.
        for (int k = 1; k < 9; ++k)
            c.shape({{w * (0.18 + k * 0.07), y + 3}, {w * (0.15 + k * 0.077), y + h * 0.18}}, false)
                .stroke({0x5a5a1c, 0.6}, 1.5);
    }
    Art barn = art;
    barn.kind = "building";
    // Dice with a fixed name give the barn the same random numbers on every farm.
    Dice dice("barn");
    Canvas inside(int(w * 0.42), int(w * 0.42));
    Painters::find("building")(inside, barn, dice);
    c.place(inside, w * 0.5, 0);
}

// Draws the light that moves over water.
void ripples(Canvas& c, const Art& art, Dice&) {
    // Starts the same sequence for every frame, so that each wave keeps its place and only `phase`
    // moves it.
    Dice same("ripples");
    for (int i = 0; i < 8; ++i) {
        // Shifts the waves by an eighth of the cycle each. At phase 0.5, wave 6 has 1.25, which
        // becomes 0.25. A wave is invisible at 0 and 1, so its jump back isn't seen.
        const double part = std::fmod(art.phase + i / 8., 1), w = c.width * 0.3;
        const double x = same.between(0, 0.7) * c.width + part * c.width * 0.05,
                     y = same.between(0.15, 0.85) * c.height;
        c.curve(x, y, {x + w / 3, y - 4, x + w * 2 / 3, y - 4, x + w, y}, false)
            .stroke({0xe6f6f8, 0.55 * std::sin(part * M_PI)}, 2);
    }
}
void fall(Canvas& c, const Art& art, Dice&) {
    const double w = c.width, h = c.height;
    c.curve(w * 0.15, 0,
            {w * 0.1, h * 0.5, w * 0.1, h * 0.7, w * 0.05, h * 0.9, w * 0.5, h, w * 0.5, h, w * 0.95, h * 0.9, w * 0.9,
             h * 0.7, w * 0.9, h * 0.5, w * 0.85, 0})
        .fill(Colour{0xbfe2ea}, Colour{0x6fb0c2});
    for (int i = 0; i < 7; ++i) {
        // Steps of 0.37 scatter the streaks. At phase 0.5, streak 2 has 1.24, which becomes 0.24,
        // and starts at 0.18 of the height. None goes below 0.95.
        const double x = w * (0.2 + i * 0.1), from = std::fmod(art.phase + i * 0.37, 1) * h * 0.75;
        c.shape({{x, from}, {x, from + h * 0.2}}, false).stroke({0xffffff, 0.8}, 2.5);
    }
    for (int i = 0; i < 6; ++i)
        c.circle(w * (0.1 + i * 0.16), h * (0.93 - 0.03 * std::sin(art.phase * 2 * M_PI + i)), w * 0.1)
            .fill({0xffffff, 0.55});
}

const Painters town{{"ripples", ripples}, {"fall", fall}, {"city", city}, {"farm", farm}};

}  // namespace
