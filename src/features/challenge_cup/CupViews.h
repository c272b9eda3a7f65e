// The participants of a challenge cup: first a list of 64 places, later a bracket of the last eight players.
#pragma once
#include "engine/CCScrollView.h"
#include "state/ChallengeCup.h"
#include "ui/Widgets.h"

// A list that is as wide as the screen and 300 points high.
class CupScrollView : public CCScrollView, public Widgets {
protected:
    explicit CupScrollView(float bottom);
    void setHeight(float height);
};

class ChallengeList : public CupScrollView {
public:
    explicit ChallengeList(const ChallengeCup& cup);
    int getChoosePos() const { return m_choosePos; }
    void updateList();
    // Replaces the 64 places by the names of the remaining players. With `placeAtOnce`, the names don't glide to their
    // new positions.
    void updateTop64to8(bool placeAtOnce);

private:
    static constexpr int OwnPlace = 325, Marker = 326;

    void makePlace(int place, bool isOwn);
    void OnClick(int place) override;
    void dropChoice();
    void updateStatus();

    const ChallengeCup& m_cup;
    CCMenu *m_menuChoose, *m_menuTop64Players;
    std::array<CCMenuItem*, ChallengeCup::Places> m_itemChoose{}, m_itemTop64Players{};
    int m_choosePos = -1;
    bool m_placeAtOnce = true;
};

class Challenge64Layer : public CCLayer {
public:
    explicit Challenge64Layer(const ChallengeCup& cup);
    int getDarePos() const { return m_list->getChoosePos(); }  // -1 if no place is chosen

private:
    void msgListener(float);

    const ChallengeCup& m_cup;
    ChallengeList* m_list;
};

class Challenge8Layer : public CCLayer, public Widgets {
public:
    explicit Challenge8Layer(const ChallengeCup& cup);
    // Returns the name of the player whose slot is selected, or an empty text.
    Protocol::CupName getChosenName() const {
        return m_choosePos < 0 ? Protocol::CupName() : m_rows[0][size_t(m_choosePos)].name;
    }

    // True while a stake is unanswered, so that the player can't change his selection.
    std::function<bool()> m_isStaking;

private:
    static constexpr int FirstRound = 2;
    struct Slot {
        CCMenuItemSprite* button;
        CCNode* vacancy;
        Protocol::CupName name{};
        class CCLabelBMFont* stakes = nullptr;  // null until the slot has a player
    };

    void addSlot(int row, const Frames& frames, CCPoint at, int z);
    void updateInfo(float);
    void fillRow(int row);
    void updateCount();
    void OnClick(int index) override;

    const ChallengeCup& m_cup;
    CCMenu* m_menu;
    std::array<std::vector<Slot>, 4> m_rows;  // the last eight, four and two, and the champion
    int m_choosePos = -1;
    bool m_hasLooked = false;
};
