// How pictures should look. A line has a name, then what is known of it, in any order:
//
//     UI/a/a648.png   167x295 plate        a picture that something names
//     c*              104x40 button        all names that begin so and that no longer line describes
//     QT147_{01-12}.png 120x120 glow in Image/Anim/QT147_1.plist
//                                          twelve frames, drawn whether or not they are named in full
//     Image/Soldier/bz{Soldier@file}.png
//                                          one for each value that the tables have there
//     c59_*           60x60 round:sword    one kind that lies on another
//     d389.png        56x22 coin within 22x22+34+0
//                                          drawn that large, so far from the left and the top; the rest stays clear
//     UI/a/a693.png   300x400 board lit 280x28+10+139
//                                          with a lighter strip there, for dark writing
//     sky.png 800x480 scene in maps/{spring,winter}.plist
//                                          in several sheets, which may show it differently
//     i_01.png        800x480 scene in .   a file of its own beside the folders
//
// Further words: a colour (red, green, blue, gold …), "words to write on it", `named "Academy"` for words on a sign at
// its foot, `look 2` for a pressed button.
#pragma once
#include "Names.h"
#include "Paint.h"

class ArtList {
public:
    void read(const fs::path& file, const std::map<std::string, std::set<std::string>>& attributes);
    // What the lines say of a picture, the longest name that fits first.
    Art find(const std::string& name) const;
    const std::string& sheetOf(const std::string& frame) const;
    // Names with braces, each with all that it stands for.
    const std::vector<std::string>& always() const { return m_always; }
    const std::vector<std::string>& faults() const { return m_faults; }

private:
    struct Line {
        int width = 0, height = 0, look = 0;
        Art::Part within, lit;
        std::string kind, tint, words, sheet;
        bool isNamed = false;
        double phase = -1;
    };
    std::map<std::string, Line> m_exact;
    std::map<std::string, Line> m_patterns;
    std::vector<std::string> m_always, m_faults;
    std::vector<const Line*> linesFor(const std::string& name) const;
};
