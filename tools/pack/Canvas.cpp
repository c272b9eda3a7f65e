/*
 * Wraps cairo for the painters: shapes collect in the pen's current path, the paint functions
 * colour that path, and `picture` turns the finished surface into plain RGBA bytes. The path is
 * state that all calls on a canvas share, so a shape that isn't ended becomes part of the next
 * one. Gradients take their extent from the path, which must therefore be complete before they are
 * used. `Dice` supplies repeatable random numbers, for example to `grain`.
 */
#include "Canvas.h"

#include <cairo-ft.h>

#include <algorithm>
#include <cmath>

#include "engine/Log.h"

// Goes from this colour towards `other`: 0 leaves it, 1 gives the other colour. The alpha of this
// colour stays, so `lighter` and `darker` keep transparency too.
Colour Colour::mixed(Colour other, double part) const {
    Colour colour = *this;
    colour.red += (other.red - red) * part;
    colour.green += (other.green - green) * part;
    colour.blue += (other.blue - blue) * part;
    return colour;
}

// Hashes the name with FNV-1a. The cast to `uint8_t` gives letters above 127 the same value
// whether `char` is signed or not.
Dice::Dice(const std::string& name) : m_state(2166136261u) {
    for (const char letter : name) m_state = (m_state ^ uint8_t(letter)) * 16777619u;
    next();
}
// The state only moves on by a fixed odd step, and the shifts and multiplications scatter its
// bits. Overflow wraps around, as is defined for unsigned numbers. Any change here alters every
// picture that uses dice.
uint32_t Dice::next() {
    m_state += 0x9e3779b9u;
    uint32_t mixed = (m_state ^ m_state >> 16) * 0x21f0aaadu;
    mixed = (mixed ^ mixed >> 15) * 0x735a2d97u;
    return mixed ^ mixed >> 15;
}

Canvas::Canvas(int w, int h)
    : width(w),
      height(h),
      pen(cairo_create(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h))),
      m_surface(cairo_get_target(pen)) {}
// `cairo_create` took a reference of its own to the surface. So the first call gives up the one
// from creation, and the second frees the pen with the other.
Canvas::~Canvas() {
    cairo_surface_destroy(m_surface);
    cairo_destroy(pen);
}

Canvas& Canvas::box(double x, double y, double w, double h, double corner) {
    // Limits the corner to half of the shorter side, so that opposite arcs can't overlap: 92x36
    // allows 18 at most.
    corner = std::min({corner, w / 2, h / 2});
    if (corner <= 0) {
        cairo_rectangle(pen, x, y, w, h);
        return *this;
    }
    cairo_new_sub_path(pen);
    cairo_arc(pen, x + w - corner, y + corner, corner, -M_PI / 2, 0);
    cairo_arc(pen, x + w - corner, y + h - corner, corner, 0, M_PI / 2);
    cairo_arc(pen, x + corner, y + h - corner, corner, M_PI / 2, M_PI);
    cairo_arc(pen, x + corner, y + corner, corner, M_PI, M_PI * 3 / 2);
    cairo_close_path(pen);
    return *this;
}
Canvas& Canvas::circle(double x, double y, double radius) { return oval(x, y, radius, radius); }
Canvas& Canvas::oval(double x, double y, double radiusX, double radiusY) {
    cairo_save(pen);
    cairo_translate(pen, x, y);
    // A scale of 0 can't be inverted and would put the pen into an error state, after which it
    // draws nothing more.
    cairo_scale(pen, std::max(radiusX, 0.01), std::max(radiusY, 0.01));
    cairo_new_sub_path(pen);
    cairo_arc(pen, 0, 0, 1, 0, M_PI * 2);
    cairo_close_path(pen);
    // The path survives this, as it isn't part of the saved state. Restoring before anyone strokes
    // keeps the line equally thick all around a flat oval.
    cairo_restore(pen);
    return *this;
}
Canvas& Canvas::shape(std::initializer_list<std::pair<double, double>> corners, bool closed) {
    cairo_new_sub_path(pen);
    // After `cairo_new_sub_path` there is no current point, so the first `cairo_line_to` acts as a
    // move.
    for (const auto& [x, y] : corners) cairo_line_to(pen, x, y);
    if (closed) cairo_close_path(pen);
    return *this;
}
Canvas& Canvas::curve(double x, double y, std::initializer_list<double> bezier, bool closed) {
    cairo_move_to(pen, x, y);
    // Six numbers make one piece: two control points and the end. An incomplete group at the end
    // is ignored.
    for (const double* b = bezier.begin(); b + 6 <= bezier.end(); b += 6)
        cairo_curve_to(pen, b[0], b[1], b[2], b[3], b[4], b[5]);
    if (closed) cairo_close_path(pen);
    return *this;
}

static void addStops(cairo_pattern_t* pattern, Colour from, Colour to) {
    cairo_pattern_add_color_stop_rgba(pattern, 0, from.red, from.green, from.blue, from.alpha);
    cairo_pattern_add_color_stop_rgba(pattern, 1, to.red, to.green, to.blue, to.alpha);
}
static void fillWith(cairo_t* pen, cairo_pattern_t* pattern) {
    cairo_set_source(pen, pattern);
    cairo_fill_preserve(pen);
    // The pen holds its own reference to the pattern, so this only gives up the caller's.
    cairo_pattern_destroy(pattern);
}

Canvas& Canvas::paint(Colour colour) {
    cairo_set_source_rgba(pen, colour.red, colour.green, colour.blue, colour.alpha);
    cairo_fill_preserve(pen);
    return *this;
}
Canvas& Canvas::paint(Colour top, Colour bottom) {
    double left, high, right, low;
    cairo_path_extents(pen, &left, &high, &right, &low);
    cairo_pattern_t* pattern = cairo_pattern_create_linear(0, high, 0, low);
    addStops(pattern, top, bottom);
    fillWith(pen, pattern);
    return *this;
}
Canvas& Canvas::paintRound(Colour middle, Colour edge) {
    double left, high, right, low;
    cairo_path_extents(pen, &left, &high, &right, &low);
    cairo_pattern_t* pattern = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
    cairo_matrix_t toUnit;
    cairo_matrix_init_scale(&toUnit, 2 / std::max(right - left, 0.01), 2 / std::max(low - high, 0.01));
    // This translation applies before the scale, so the path's middle goes to 0 and its edges to
    // -1 and 1. With edges at 10 and 30, x = 30 becomes (30 - 20) * 2 / 20 = 1. Corners of a box
    // lie beyond 1 and get the edge colour.
    cairo_matrix_translate(&toUnit, -(left + right) / 2, -(high + low) / 2);
    cairo_pattern_set_matrix(pattern, &toUnit);
    addStops(pattern, middle, edge);
    fillWith(pen, pattern);
    return *this;
}
Canvas& Canvas::line(Colour colour, double thickness) {
    cairo_set_source_rgba(pen, colour.red, colour.green, colour.blue, colour.alpha);
    cairo_set_line_width(pen, thickness);
    cairo_set_line_join(pen, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
    cairo_stroke_preserve(pen);
    return *this;
}

void Canvas::grain(Dice& dice, Colour colour, int lines) {
    for (int i = 0; i < lines; ++i) {
        // Lines may start left of the canvas, so that not all of them begin visibly inside.
        const double y = dice.between(0, height), bend = dice.between(-6, 6), from = dice.between(-0.3, 0.6) * width;
        const double length = dice.between(0.3, 0.9) * width;
        cairo_move_to(pen, from, y);
        cairo_curve_to(pen, from + length / 3, y + bend, from + length * 2 / 3, y - bend, from + length, y);
        Colour thin = colour;
        thin.alpha = dice.between(0.05, 0.22);
        stroke(thin, dice.between(0.6, 1.8));
    }
}

cairo_font_face_t* gameFont() {
    // Each thread opens its own face at its first call, because FreeType doesn't allow one face to
    // be used by several threads at once.
    thread_local cairo_font_face_t* font = [] {
        FT_Library library;
        FT_Face face = nullptr;
        FT_Init_FreeType(&library);
        if (FT_New_Face(library, "/usr/share/fonts/truetype/open-sans/OpenSans-Bold.ttf", 0, &face))
            logLine("the game's font is missing");
        return face ? cairo_ft_font_face_create_for_ft_face(face, 0)
                    : cairo_toy_font_face_create("sans", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_BOLD);
    }();
    return font;
}

void Canvas::text(const std::string& words, double x, double y, double size, Colour colour, Colour edge) {
    cairo_set_font_face(pen, gameFont());
    cairo_set_font_size(pen, size);
    cairo_text_extents_t extents;
    cairo_text_extents(pen, words.c_str(), &extents);
    // Centres the visible ink, not the advance, on the point. With x = 100, width 40 and bearing
    // 2, the pen starts at 78 and the ink covers 80 to 120.
    cairo_move_to(pen, x - extents.x_bearing - extents.width / 2, y - extents.y_bearing - extents.height / 2);
    cairo_text_path(pen, words.c_str());
    // The filling covers the inner half of this line, so a size of 28 leaves an edge of 2 around
    // the letters.
    if (edge.alpha > 0) line(edge, size / 7);
    fill(colour);
}

void Canvas::place(const Canvas& other, double x, double y) {
    cairo_surface_flush(other.m_surface);
    cairo_set_source_surface(pen, other.m_surface, x, y);
    cairo_paint(pen);
}

Picture Canvas::picture() const {
    cairo_surface_flush(m_surface);
    const uint8_t* data = cairo_image_surface_get_data(m_surface);
    const int stride = cairo_image_surface_get_stride(m_surface);
    Picture picture{int(width), int(height), Pixels(size_t(width) * size_t(height) * 4)};
    uint8_t* to = picture.pixels.data();
    for (int y = 0; y < picture.height; ++y) {
        // The bytes are blue, green, red and alpha. The colours are already multiplied by alpha.
        const uint8_t* from = data + ptrdiff_t(y) * stride;
        for (int x = 0; x < picture.width; ++x, from += 4, to += 4) {
            const int alpha = from[3];
            // Divides the alpha out again: red 64 at alpha 128 becomes 127. Alpha 0 must not be a
            // divisor, and the limit catches a colour that is larger than its alpha.
            for (int i = 0; i < 3; ++i) to[i] = alpha ? uint8_t(std::min(255, from[2 - i] * 255 / alpha)) : 0;
            to[3] = uint8_t(alpha);
        }
    }
    return picture;
}
