// Shows the five soul beasts, which strengthen the player's generals.
#pragma once
#include <map>

#include "features/general_soul/SoulModel.h"
#include "ui/CCDialogUiExt.h"
#include "ui/ScreenMedia.h"

class CCNewGeneralSoulDialog : public CCDialogUiExt<CCNewGeneralSoulDialog> {
public:
    SoulModel model;

    // Feeds `count` portions of five soul points to the beasts, and shows what they have gained.
    void inject(int count);
    // `option` is the player's choice in the reset dialog: 0 resets all beasts, and 1 to 5 is the one beast that keeps
    // its experience.
    void reset(int option);

private:
    void OnInit() override;
    void OnInitUi();
    void play(const std::string& effect, int frames, CCPoint at, int id);
    void addBoards();
    void addBeasts();
    void addButtons(CCMenu* menu);
    void addTip();

    void OnUninit() override { lockAtLast(); }
    void OnClick(int tag) override;
    void OnOKDialog(int box, bool ticked, bool cancelled) override;
    bool OnCmdIdObserver(int id) override;
    void OnTick() override;
    void turnLock();
    void lockAtLast();
    void showGains(int box, const char* key, int64_t total);

    int OnDragBegin(CCPoint at) override;
    void OnDragEnd(int beast, CCPoint) override;
    void showTip(size_t beast, CCPoint at);
    void hideTip();

    void showLvlUpAnimation();
    void showLevel(size_t beast, int level);
    void flashIfBehind(size_t beast);
    void OnAnimationEnd(int id) override;

    struct Emblem {
        Weak<CCSprite> picture, highlight;
        Weak<CCLabel> level;
        int shownLevel = 0;
    };
    std::map<std::string, SheetInUse> m_sheets;
    std::array<Emblem, 5> m_emblems;
    Weak<CCMenuItem> m_lockBtn, m_skipBox;
    Weak<CCLabel> m_lockTimeLabel;
    Weak<CCNode> m_tipPanel;
    std::array<CCLabel*, 4> m_tipLabels{};
    bool m_infoReceived = false, m_skipsAnimation = false, m_isLocking = false;
    bool m_hasNews = false;  // true if the beasts' data has arrived since the last reset was requested
};
