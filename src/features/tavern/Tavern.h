// What the screens of the tavern share.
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
int64_t talkCost(int32_t talksUsed);  // in gold; the first talks of a day are free

// What a general can learn: an attribute, as an effect type, and how much of it. 0 for nothing.
struct Lesson {
    int attribute = 0, amount = 0;
    std::string text() const;                                 // "Strength+1"
    bool suits(const Protocol::SGeneralInfo& general) const;  // all of it
};
Lesson lessonOf(int npcId);
std::string attributeName(int attribute);
// How much of it the tavern can give him: the more, the more often he has been reincarnated.
int32_t mostOf(const Protocol::SGeneralInfo& general, int attribute);

CCXMLData rowOf(const Protocol::TavernNpcInfo& guest);

// The columns of the lists in which generals are chosen, and what a row has in them.
struct Columns {
    float name, leader, strength, intellect, soldiers, reincarnations;
};
void addTitles(Widgets& screen, CCNode* bar, const Columns& columns);
std::array<CCLabel*, 4> addGeneral(Widgets& screen, CCNode* row, const Protocol::SGeneralInfo& general,
                                   const Columns& columns);
}  // namespace Tavern
