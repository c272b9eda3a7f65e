// Functions and data that the screens of the tavern share.
#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "ui/Widgets.h"

namespace Protocol {
struct SGeneralInfo;
struct TavernNpcInfo;
}  // namespace Protocol

namespace Tavern {
int64_t talkCost(int32_t talksUsed);  // in gold. The first talks of the day are free

// A lesson raises an attribute of a general. `attribute` is a type of effect, and 0 if there is no lesson.
struct Lesson {
    int attribute = 0, amount = 0;
    std::string text() const;                                 // a text like "Strength+1"
    bool suits(const Protocol::SGeneralInfo& general) const;  // true if the general can learn the whole lesson
};
Lesson lessonOf(int npcId);
std::string attributeName(int attribute);
// Returns how many points of an attribute a general can get in the tavern. The limit rises with each reincarnation.
int32_t mostOf(const Protocol::SGeneralInfo& general, int attribute);

CCXMLData rowOf(const Protocol::TavernNpcInfo& guest);

// The x positions of the columns in a list of generals.
struct Columns {
    float name, leader, strength, intellect, soldiers, reincarnations;
};
void addTitles(Widgets& screen, CCNode* bar, const Columns& columns);
// Returns empty labels for the four attributes. The caller writes the values into them.
std::array<CCLabel*, 4> addGeneral(Widgets& screen, CCNode* row, const Protocol::SGeneralInfo& general,
                                   const Columns& columns);
}  // namespace Tavern
