// The three columns of the patrol: an area, a place and a person, which the server draws at random. The player pays to
// have one of them drawn again. During an automatic patrol, the panel does so until the columns show the player's
// targets.
#pragma once
#include <array>

#include "features/patrol/Patrol.h"
#include "ui/Numbers.h"
#include "ui/ScreenMedia.h"
#include "web/FetchedSheet.h"

class CCPatrolDialog;

class PatrolInfoPanel : public CCNode, public Widgets {
public:
    explicit PatrolInfoPanel(CCPatrolDialog* dialog);
    void OnClick(int position) override;
    void showDraw();

    void AutoUpdateSetting(const std::vector<std::string>& targets);
    void stopAutoUpdateSetting() { m_targets.clear(); }

private:
    void redrawn();
    void roll(int position);
    void updateReward();
    void drawNextAfter(int position);

    struct Column {
        CCSprite* picture;
        CCLabel* name;
    };
    CCPatrolDialog* m_dialog;
    std::array<Column, Patrol::Positions> m_columns;
    CCLabelBMFont* m_freeLabel;
    CCLabel* m_rewardLabel;
    // The area, place and person that the automatic patrol waits for. Empty while it waits for none.
    std::vector<std::string> m_targets;
    const FetchedSheet m_areaRoll{"Image/Anim/XC01.plist"}, m_locationRoll{"Image/Anim/XC02.plist"},
        m_personRoll{"Image/Anim/XC03.plist"};
    const SoundInUse m_sound{"Sound/14-Refresh.mp3"};
};
