// Functions and constants that the screens of the awakening share.
#pragma once
#include "features/school/School.h"
#include "state/school.h"

namespace Awakening {
constexpr uint32_t Complete = 600;
constexpr const char *FirstSheet = "Image/ChildTrain/childAwake1.plist",
                     *SecondSheet = "Image/ChildTrain/childAwake2.plist";

inline const Protocol::Packet_S2C_GeneralSchoolAwakeInfo& info() { return G::generalSchoolAwakeInfo; }
inline std::vector<int> chain() {
    return {info().chain.begin(), info().chain.begin() + std::clamp<int>(info().chainLength, 0, 5)};
}
// Returns the first reward of a chain of events as a text like "Jade*5".
std::string goodsOf(CCXMLData hit);

// Adds a text that begins at the left edge of a box. `at` is the middle of the box.
inline CCLabel* addLeft(Widgets& screen, CCNode* parent, const std::string& text, CCPoint at, float width,
                        ccColor3B color, float size) {
    return screen.addLabel(parent, text, at - CCPoint{width / 2, 0}, color, AlignLeft, size);
}
inline Button button(Frames frames, const char* key, CCPoint at) { return {0, frames, key, at, Sand, 20}; }
// Adds a skill to the list. Does nothing if the table of skills has no row for `skillId`.
void addSkill(Harem::List* list, int skillId, CCPoint at, Callback<> chosen);
}  // namespace Awakening
