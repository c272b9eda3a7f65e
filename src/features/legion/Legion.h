// Functions and widgets that the legion's pages share.
#pragma once
#include <array>

#include "state/legion.h"
#include "ui/CCDialogBase1.h"
#include "ui/Numbers.h"

namespace Legion {

inline constexpr ccColor3B Leek{204, 255, 153};
inline constexpr Frames PlainButton{"c47", 3}, StrongButton{"c48_1.png", "c48_2.png", "c47_3.png"};

Protocol::CropsInfo* record(uint32_t legionId);  // null until it has been loaded
Protocol::CropsInfo* ownRecord();
std::string nameOf(uint32_t legionId);
bool isOfficer();  // true if the player leads his legion, or is the leader's deputy
std::string postName(int post);
ccColor3B postColor(int post);

std::string badgeOf(uint32_t level);
std::string letterOf(uint32_t legionId);
// Shortens the text to at most `bytes`, without splitting a character.
std::string fitted(std::string text, size_t bytes);

// Adds the background of a panel. Its title is `below` points under the upper edge.
CCSprite* addTitled(Widgets* screen, CCNode* panel, const char* picture, const char* key, float below = 12);
// Adds a strip with a caption. Returns the label for its value.
CCLabel* addStrip(Widgets* screen, CCNode* panel, const std::string& key, CCPoint at);
// Adds the arrows for the previous and the next page. `turn` gets -1 or 1.
std::array<CCMenuItem*, 2> addArrows(Widgets* screen, CCMenu* menu, CCPoint back, CCPoint on, Callback<int> turn);

}  // namespace Legion

// The badge of a legion in its frame.
class LegionBadge : public CCNode, public Widgets {
public:
    LegionBadge();
    void showLegion(uint32_t legionId);  // hides the badge if the legion's record is missing

private:
    CCSprite* m_badge;
    CCLabel* m_letter;
};

// Base class of the full-screen dialogs about legions.
class LegionPage : public CCDialogBase1 {
protected:
    LegionPage();
    void say(const char* key, Callback<> read = nullptr);
    void openBox(Dialog* box);  // `reopenWorld` closes both this page and the box
    void reopenWorld();
    virtual void membershipEnded();

private:
    Weak<Dialog> m_box;
};
