// The two panels of CCAppointDialog: the rewards above, the merchants below.
#pragma once
#include <array>

#include "config/CCDataTools.h"
#include "ui/Widgets.h"

class CCLabelBMFont;
class CCNoticeLayer;

// The server doesn't send how many of each reward item the merchants have brought, nor how many merchants the player
// has. So the game counts both itself. Both counts are lost when the program ends or another role logs in.
struct Appointing {
    static constexpr std::array<int, 8> RewardItems{92, 94, 148, 150, 120, 122, 176, 178};
    static constexpr int FullCount = 30;

    std::array<int, 8> collected{};
    std::array<size_t, 2> merchants{1, 0};  // number of merchants in each group, as far as the game knows

    static Appointing& shared();
};

class AppointTopPanel : public CCLayer, public Widgets {
public:
    AppointTopPanel();
    void updateInfo();

private:
    void OnClick(int reward) override;

    std::array<CCLabelBMFont*, 8> m_counts{};
    CCNoticeLayer* m_notices;
};

class AppointDownPanel : public CCLayer, public Widgets {
public:
    explicit AppointDownPanel(CCLabelBMFont* costLabel);
    void updateInfo();
    int cost() const { return m_cost; }  // the price for sending the selected merchant

private:
    struct Group {
        std::vector<CCXMLData> merchants;
        std::vector<CCMenuItem*> items;
        CCMenuItem* buy = nullptr;
    };
    void choose(size_t group, size_t index);
    void offerMerchant(size_t group);

    std::array<Group, 2> m_groups;
    CCLabelBMFont* m_costLabel;
    CCLabel *m_nameLabel, *m_descriptionLabel;
    Weak<CCSprite> m_highlight;
    size_t m_group = 0;
    int m_cost = 0;
};
