// What the pages of the legion share.
#pragma once
#include <array>

#include "net/messages/legion.h"
#include "ui/CCDialogBase1.h"
#include "ui/Numbers.h"

namespace Legion {

inline constexpr ccColor3B Leek{204, 255, 153};
inline constexpr Frames PlainButton{"c47", 3}, StrongButton{"c48_1.png", "c48_2.png", "c47_3.png"};

Protocol::CropsInfo* record(uint32_t legionId);  // null until it has been loaded
Protocol::CropsInfo* ownRecord();
std::string nameOf(uint32_t legionId);
bool isMember();
bool isOfficer();  // the leader or his deputy
bool isPlayer(const std::string& name);
std::string postName(int post);
ccColor3B postColor(int post);

std::string badgeOf(uint32_t level);
std::string letterOf(uint32_t legionId);
// As many whole characters as a message has room for.
std::string fitted(std::string text, size_t bytes);

// The background of a panel, with its title `below` its upper edge.
CCSprite* addTitled(Widgets* screen, CCNode* panel, const char* picture, const char* key, float below = 12);
// A strip with a caption; answers the label for its value.
CCLabel* addStrip(Widgets* screen, CCNode* panel, const std::string& key, CCPoint at);
// The arrows that turn pages back and on.
std::array<CCMenuItem*, 2> addArrows(Widgets* screen, CCMenu* menu, CCPoint back, CCPoint on, Callback<int> turn);

}  // namespace Legion

// The badge of a legion in its frame.
class LegionBadge : public CCNode, public Widgets {
public:
    LegionBadge();
    void showLegion(uint32_t legionId);  // nothing, where its record is missing

private:
    CCSprite* m_badge;
    CCLabel* m_letter;
};

// A page tells the player when his membership ends, and then makes way for the list of all legions.
class LegionPage : public CCDialogBase1 {
protected:
    LegionPage();
    void say(const char* key, Callback<> read = nullptr);
    void openBox(Dialog* box);  // it goes when the page makes way
    void reopenWorld();
    virtual void membershipEnded();

private:
    Weak<Dialog> m_box;
};
