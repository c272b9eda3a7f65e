// Reads content/art/, which tells how the stand-in pictures look. A line has a name, and then properties in any order:
//
//     UI/a/a648.png   167x295 plate        a picture that the code or a table names
//     c*              104x40 button        all names that begin with "c"; lines with longer names can change this
//     QT147_{01-12}.png 120x120 glow in Image/Anim/QT147_1.plist
//                                          twelve frames of a sheet, which are drawn even if no source names them
//     Image/Soldier/bz{Soldier@file}.png
//                                          a picture for each value of this attribute in the tables
//     c59_*           60x60 round:sword    a sword on a round button
//     d389.png        56x22 coin within 22x22+34+0
//                                          drawn in 22x22, 34 from the left and 0 from the top; the rest is transparent
//     UI/a/a693.png   300x400 board lit 280x28+10+139
//                                          with a lighter strip there, for dark writing
//     sky.png 800x480 scene in maps/{spring,winter}.plist
//                                          in several sheets
//     i_01.png        800x480 scene in .   a file of its own in the package's root
//     ~GZM{1}.png     1000x600 battlemap in Image/CrossBattle/GZM1.plist
//                                          one more picture with the name GZM1.png, in another sheet
//
// Other properties are a colour (red, green, blue, gold …), "words to write on it", `named "Academy"` for words on a
// sign at the lower edge, and `look 2` for a pressed button.
#pragma once
#include "Names.h"
#include "Paint.h"

class ArtList {
public:
    void read(const fs::path& file, const std::map<std::string, std::set<std::string>>& attributes);
    // Combines all lines that fit the name. Where they differ, the line with exactly this name wins, or else the
    // longest pattern.
    Art find(const std::string& name) const;
    const std::string& sheetOf(const std::string& frame) const;
    // All names that lines like QT147_{01-12}.png stand for. Their pictures are drawn even if no source or table names
    // them.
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
