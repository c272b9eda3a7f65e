// The panels of the platform's friends: their ranking, their gifts, and those who can be invited. Each shows what the
// web client has left in `GameUserData`, from its first `updateInfos` on.
#pragma once
#include "app/GameUserData.h"
#include "features/recharge/platform/PeltoRows.h"

class CCLabelBMFont;
class CCProgressBar;

// A picture that is a file of its own, although it lies in no folder.
CCSprite* peltoPicture(const char* file);
// Fills its frame from the left.
CCProgressBar* addPeltoBar(CCNode* frame, const char* file, float x);
void movePeltoBar(CCProgressBar* bar, float percent);

class PeltoPanel : public CCNode, public Widgets {
protected:
    using Record = GameUserData::Rows::value_type;

    // Calls `then` when the web client has written its end.
    void awaitEnd(const std::string& end, Callback<> then);

    PeltoRows* m_list = nullptr;
    GameUserData::Rows m_records;  // as they are listed
};

// On the left of its dialog, with the day's invitations below the list.
class PeltoPeoplePanel : public PeltoPanel {
protected:
    PeltoPeoplePanel(const char* headingKey, float headingY, CCPoint barAt, float counterX, CCPoint noteAt);
    void updateInvitedNum();
    void showRows(PeltoRows::Fill fill, Callback<int> pressed);
    // The platform tells the friend first; only then does the web service hear of it.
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
