// Draws stand-in pictures. Each kind of picture has a function that fills a canvas.
#pragma once
#include <string>

#include "Canvas.h"

struct Art {
    struct Part {
        int width = 0, height = 0, left = 0, top = 0;
    };
    std::string name;  // name of the file or frame; some details of the picture depend on it
    std::string kind = "thing";
    int width = 64, height = 64;
    Part within;           // the area that is painted, if not the whole picture; the rest is transparent
    Part lit;              // a lighter strip on the picture
    std::string tint;      // a colour's name, or empty
    std::string words;     // written on the picture
    bool isNamed = false;  // true if `words` stand on a sign at the lower edge
    std::string sheet;     // the sheet that has this frame
    int look = 1;          // of a button: 1 normal, 2 pressed, 3 disabled
    double phase = 0;      // how far the frame is in its animation, from 0 to 1

    Colour colour(Colour otherwise) const;  // the colour of the tint, or `otherwise` if there is none
    // The colour of the tint, but dark enough for light texts. Without a tint, returns `otherwise`.
    Colour ground(Colour otherwise) const { return tint.empty() ? otherwise : colour(otherwise).darker(0.55); }
    static bool isTint(const std::string& word);
};

using Painter = void (*)(Canvas& canvas, const Art& art, Dice& dice);

// Registers the functions that draw each kind of picture.
struct Painters {
    struct Entry {
        const char* kind;
        Painter paint;
    };
    Painters(std::initializer_list<Entry> entries);
    static Painter find(const std::string& kind);
};

Picture paint(const Art& art);
