// Stand-in art by kind. A kind is one function that fills a canvas.
#pragma once
#include <string>

#include "Canvas.h"

struct Art {
    struct Part {
        int width = 0, height = 0, left = 0, top = 0;
    };
    std::string name;  // of the file or frame: what varies from picture to picture follows from it
    std::string kind = "thing";
    int width = 64, height = 64;
    Part within;           // where it is drawn, if not all over; the rest stays clear
    Part lit;              // a lighter strip on it, for dark writing
    std::string tint;      // a colour's name, or empty
    std::string words;     // written on the picture
    bool isNamed = false;  // the words stand on a sign at its foot
    std::string sheet;     // that it lies in, for a frame
    int look = 1;          // of a button: 1 as it lies there, 2 pressed, 3 disabled
    double phase = 0;      // of a frame in its animation, 0 to 1

    Colour colour(Colour otherwise) const;  // of the tint
    // The same, deep enough for light texts to lie on it.
    Colour ground(Colour otherwise) const { return tint.empty() ? otherwise : colour(otherwise).darker(0.55); }
    static bool isTint(const std::string& word);
};

using Painter = void (*)(Canvas& canvas, const Art& art, Dice& dice);

// A list of painters registers itself.
struct Painters {
    struct Entry {
        const char* kind;
        Painter paint;
    };
    Painters(std::initializer_list<Entry> entries);
    static Painter find(const std::string& kind);
};

Picture paint(const Art& art);
