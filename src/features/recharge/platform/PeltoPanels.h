// Panels for the player's friends on the platform: their ranking, their gifts, and friends to invite. Call
// `updateInfos` when the web client has stored the data in `GameUserData`.
#pragma once
#include "features/recharge/platform/PeltoRows.h"
#include "state/GameUserData.h"

class CCLabelBMFont;
class CCProgressBar;

// Loads an image file whose name has no folder, like "avatar.jpg". `makeSprite` would look for a frame of a sprite
// sheet.
CCSprite* peltoPicture(const char* file);
// Adds a progress bar that fills `frame` from the left.
CCProgressBar* addPeltoBar(CCNode* frame, const char* file, float x);
void movePeltoBar(CCProgressBar* bar, float percent);

class PeltoPanel : public CCNode, public Widgets {
protected:
    using Record = GameUserData::Rows::value_type;

    // Calls `then` when the web request has ended. `end` is the variable that the request sets at its end.
    void awaitEnd(const std::string& end, Callback<> then);

    PeltoRows* m_list = nullptr;
    GameUserData::Rows m_records;  // in the order of the rows
};

// A panel on the left side of its dialog. Below the list, it shows how many friends the player has invited today.
class PeltoPeoplePanel : public PeltoPanel {
protected:
    PeltoPeoplePanel(const char* headingKey, float headingY, CCPoint barAt, float counterX, CCPoint noteAt);
    void updateInvitedNum();
    void showRows(PeltoRows::Fill fill, Callback<int> pressed);
    // Sends a message to a friend through the platform. `sent` runs only if that has worked, and should inform the web
    // service.
    void message(const char* method, const std::string& text, const char* refusal, Callback<> sent);

private:
    CCProgressBar* m_dayBar;
    CCLabelBMFont* m_dayCounter;
};

class CCPeltoFriendsList : public PeltoPeoplePanel {
public:
    CCPeltoFriendsList();
    void updateInfos();

private:
    void addFriend(PeltoRows& list, CCSprite* row, size_t index);
    void pressed(int index);
    void receiveGifts(bool receives);
    void reloadAfter(const std::string& end);
};

class CCPeltoFriendsAddList : public PeltoPeoplePanel {
public:
    CCPeltoFriendsAddList();
    void updateInfos();

private:
    void invite(int index);
    void invited();
};

class CCPeltoGiftsList : public PeltoPanel {
public:
    explicit CCPeltoGiftsList(Callback<> listed);
    void updateInfos();

private:
    void receive(int index);

    const Callback<> m_listed;
};
