// Tools for drawing the stand-in pictures: a canvas, the game's colours, and common shapes.
#pragma once
#include <cairo.h>

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>

#include "engine/Picture.h"

struct Colour {
    double red, green, blue, alpha = 1;
    constexpr Colour(uint32_t rgb, double opacity = 1)
        : red((rgb >> 16) / 255.), green((rgb >> 8 & 255) / 255.), blue((rgb & 255) / 255.), alpha(opacity) {}
    Colour mixed(Colour other, double part) const;
    Colour lighter(double part) const { return mixed(0xfff2d0, part); }
    Colour darker(double part) const { return mixed(0x140b06, part); }
};
inline constexpr Colour Ink{0x1c110a}, DarkWood{0x2e1a10}, Wood{0x56331d}, Bronze{0x8a6534}, Gold{0xd8ad52},
    PaleGold{0xf5e0a0}, Parchment{0xdcc592}, Lacquer{0x7a1f17}, Jade{0x3c7a58}, Steel{0x8d949b}, Slate{0x55606b},
    Skin{0xd9a878};
inline constexpr Colour Cloths[] = {0x8c2a20, 0x2f5b86, 0x3d7a4a, 0x7b4b8c, 0xb07a2a, 0x4a5560, 0xa5532d, 0x2c6f73};

// Random numbers that only depend on a name, so that a picture looks the same in every build. Don't draw two numbers in
// one list of arguments: each compiler evaluates arguments in its own order.
class Dice {
public:
    explicit Dice(const std::string& name);
    uint32_t next();
    int below(int end) { return int(next() % uint32_t(end)); }
    double between(double low, double high) { return low + (high - low) * (next() >> 8 & 0xffff) / 65536.; }
    template <class T>
    T of(std::initializer_list<T> all) {
        return all.begin()[below(int(all.size()))];
    }

private:
    uint32_t m_state;
};

// Coordinates are pixels from the top left.
class Canvas {
public:
    Canvas(int width, int height);
    ~Canvas();
    Canvas(const Canvas&) = delete;

    const double width, height;
    cairo_t* const pen;

    // Each of these functions adds a shape to the current path.
    Canvas& box(double x, double y, double w, double h, double corner = 0);
    Canvas& circle(double x, double y, double radius);
    Canvas& oval(double x, double y, double radiusX, double radiusY);
    Canvas& shape(std::initializer_list<std::pair<double, double>> corners, bool closed = true);
    Canvas& curve(double x, double y, std::initializer_list<double> bezier, bool closed = true);

    // `paint`, `paintRound` and `line` draw the path and keep it, so that you can use it again. `fill` and `stroke`
    // draw the path, and then delete it. `end` only deletes it.
    Canvas& paint(Colour colour);
    Canvas& paint(Colour top, Colour bottom);  // from the upper to the lower edge of the path
    Canvas& paintRound(Colour middle, Colour edge);
    Canvas& line(Colour colour, double thickness);
    void fill(Colour colour) { paint(colour), end(); }
    void fill(Colour top, Colour bottom) { paint(top, bottom), end(); }
    void stroke(Colour colour, double thickness) { line(colour, thickness), end(); }
    void end() { cairo_new_path(pen); }

    void ground(Colour middle, Colour edge) { box(0, 0, width, height).paintRound(middle, edge).end(); }

    // Until the end of the scope, only what lies inside the current path is drawn.
    struct Inside {
        explicit Inside(Canvas& canvas) : pen(canvas.pen) { cairo_save(pen), cairo_clip(pen); }
        ~Inside() { cairo_restore(pen); }
        cairo_t* pen;
    };
    void grain(Dice& dice, Colour colour, int lines);  // draws the grain of wood, along the width
    void text(const std::string& words, double x, double y, double size, Colour colour, Colour edge = {0, 0.});

    void place(const Canvas& other, double x, double y);

    Picture picture() const;

private:
    cairo_surface_t* const m_surface;
};

// Until the end of the scope, coordinates go from 0 to 1 in a square in the middle of the canvas.
struct Unit {
    explicit Unit(Canvas& canvas, double part = 1) : pen(canvas.pen) {
        cairo_save(pen);
        const double side = std::min(canvas.width, canvas.height) * part;
        cairo_translate(pen, (canvas.width - side) / 2, (canvas.height - side) / 2);
        cairo_scale(pen, side, side);
    }
    ~Unit() { cairo_restore(pen); }
    cairo_t* pen;
};
inline constexpr double Thin = 0.02;  // thickness of a line in the coordinates of `Unit`

// The game's font for Latin characters.
cairo_font_face_t* gameFont();
