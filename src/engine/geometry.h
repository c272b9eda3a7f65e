// Points, sizes, rectangles, colours, and the 2D transform of a node. Most positions are measured from the lower left
// corner.
#pragma once
#include <cmath>
#include <cstdint>

struct CCPoint {
    float x = 0, y = 0;
    friend constexpr bool operator==(CCPoint, CCPoint) = default;
    friend constexpr CCPoint operator+(CCPoint a, CCPoint b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr CCPoint operator-(CCPoint a, CCPoint b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr CCPoint operator*(CCPoint a, float factor) { return {a.x * factor, a.y * factor}; }
};

struct CCSize {
    float width = 0, height = 0;
    friend constexpr bool operator==(CCSize, CCSize) = default;
    friend constexpr CCSize operator*(CCSize a, float factor) { return {a.width * factor, a.height * factor}; }
};

struct CCRect {
    CCPoint origin;
    CCSize size;
    constexpr CCRect() = default;
    constexpr CCRect(CCPoint corner, CCSize extent) : origin(corner), size(extent) {}
    constexpr CCRect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}
    constexpr float right() const { return origin.x + size.width; }
    constexpr float top() const { return origin.y + size.height; }
    constexpr bool contains(CCPoint p) const {
        return p.x >= origin.x && p.x <= right() && p.y >= origin.y && p.y <= top();
    }
    constexpr bool intersects(const CCRect& other) const {
        return origin.x <= other.right() && other.origin.x <= right() && origin.y <= other.top() &&
               other.origin.y <= top();
    }
    friend constexpr bool operator==(const CCRect&, const CCRect&) = default;
};

// The corners of a quad in a texture, as fractions of the texture's size. Their order is lower left, lower right, upper
// left, upper right.
struct TextureCorners {
    CCPoint at[4];
    constexpr TextureCorners() = default;
    constexpr TextureCorners(float left, float top, float right, float low)
        : at{{left, low}, {right, low}, {left, top}, {right, top}} {}
    // The corners for a part of the quad. {0, 0, 1, 1} is the whole quad.
    constexpr TextureCorners cut(CCRect quad) const {
        const auto inside = [this](float x, float y) { return at[0] + (at[1] - at[0]) * x + (at[2] - at[0]) * y; };
        TextureCorners part;
        part.at[0] = inside(quad.origin.x, quad.origin.y), part.at[1] = inside(quad.right(), quad.origin.y);
        part.at[2] = inside(quad.origin.x, quad.top()), part.at[3] = inside(quad.right(), quad.top());
        return part;
    }
};

inline constexpr CCPoint CCPointZero{};
inline constexpr CCSize CCSizeZero{};
inline constexpr CCRect CCRectZero{};

struct ccColor3B {
    uint8_t r = 0, g = 0, b = 0;
    friend constexpr bool operator==(ccColor3B, ccColor3B) = default;
};
struct ccColor4B {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    friend constexpr bool operator==(ccColor4B, ccColor4B) = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    constexpr CCPoint operator*(CCPoint p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Applies `inner` first, then this transform.
    constexpr Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // Scales and moves first, then applies this transform. Faster than multiplying two transforms.
    constexpr Transform placed(CCPoint at, float scaleX, float scaleY) const {
        return {a * scaleX, b * scaleX, c * scaleY, d * scaleY, a * at.x + c * at.y + tx, b * at.x + d * at.y + ty};
    }
    // If the scale is 0 there is no inverse. The result then moves every point to the origin.
    constexpr Transform inverse() const {
        const float area = a * d - b * c;
        if (area == 0) return {0, 0, 0, 0, 0, 0};
        return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
    }
    constexpr CCRect around(CCRect box) const {
        const CCPoint corners[] = {*this * box.origin, *this * CCPoint{box.right(), box.origin.y},
                                   *this * CCPoint{box.origin.x, box.top()}, *this * CCPoint{box.right(), box.top()}};
        CCPoint low = corners[0], high = corners[0];
        for (CCPoint p : corners) {
            low = {p.x < low.x ? p.x : low.x, p.y < low.y ? p.y : low.y};
            high = {p.x > high.x ? p.x : high.x, p.y > high.y ? p.y : high.y};
        }
        return {low, {high.x - low.x, high.y - low.y}};
    }
};
