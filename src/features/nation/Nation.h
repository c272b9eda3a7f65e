// What the dialogs of the country and of the world's cities share.
#pragma once

#include "ui/Dialog.h"
#include "ui/Numbers.h"

class CCNoticeLayer;

namespace Nation {

inline constexpr ccColor3B Ice{102, 255, 255};

int ownPost();  // 0 for none
// What a post may do.
enum Right { Largess = 8, Join = 0x10, Leave = 0x20, Fire = 0x40, Declare = 0x80, Salary = 0x100, Inject = 0x200 };
bool may(Right right);
ccColor3B colorOfPost(int post);
std::string clock(int64_t seconds);  // "1:02:05", and nothing once the time is over

// A button that is placed by its upper left corner.
CCMenuItem* addCornerButton(CCMenu* menu, const Frames& frames, const std::string& key, CCPoint at,
                            Callback<CCObject*> pressed, int z = 0);
// The arrows of the politics pages.
void addArrows(Widgets* screen, CCMenu* menu, Callback<int> turn);
void giveLargess(Widgets* screen, CCNoticeLayer* notices, Callback<> given = nullptr);
// Moves the player's city to the world city that is chosen, and shows it there.
void moveCity(Widgets* screen);

}  // namespace Nation

// A caption and the time that is left, which are only there while there is some.
class CoolDownLine : public CCNode, public Widgets {
public:
    CoolDownLine(const char* key, float y, std::function<int64_t()> left);

private:
    void showLeft(float = 0);

    CCLabelBMFont* m_time;
    std::function<int64_t()> m_left;
};
