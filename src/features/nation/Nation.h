// Functions and widgets that the dialogs of this folder share.
#pragma once

#include "ui/Dialog.h"
#include "ui/Numbers.h"

class CCNoticeLayer;

namespace Nation {

inline constexpr ccColor3B Ice{102, 255, 255};

int ownPost();  // 0 if the player has no post
// The rights of a post, as bits.
enum Right { Largess = 8, Join = 0x10, Leave = 0x20, Fire = 0x40, Declare = 0x80, Salary = 0x100, Inject = 0x200 };
bool may(Right right);
ccColor3B colorOfPost(int post);
std::string clock(int64_t seconds);  // a text like "1:02:05", empty if no time is left

// A button that is placed by its upper left corner.
CCMenuItem* addCornerButton(CCMenu* menu, const Frames& frames, const std::string& key, CCPoint at,
                            Callback<CCObject*> pressed, int z = 0);
// Adds two arrows that turn the pages of a list. `turn` gets -1 or 1.
void addArrows(Widgets* screen, CCMenu* menu, Callback<int> turn);
void giveLargess(Widgets* screen, CCNoticeLayer* notices, Callback<> given = nullptr);
// Moves the player's city to the world city `G::worldIndex`, and opens the map there.
void moveCity(Widgets* screen);

}  // namespace Nation

// Shows a caption and the time that is left. Invisible once the time is over.
class CoolDownLine : public CCNode, public Widgets {
public:
    CoolDownLine(const char* key, float y, std::function<int64_t()> left);

private:
    void showLeft(float = 0);

    CCLabelBMFont* m_time;
    std::function<int64_t()> m_left;
};
