// The generals who can be recruited, page by page: the older panel shows all of them.
#pragma once
#include "ui/Numbers.h"

class RecruitePanel : public CCLayer, public Widgets {
public:
    RecruitePanel();
    // Gets the general that is chosen. His record may still be on its way.
    void follow(Callback<uint32_t> follower) { m_follower = std::move(follower); }
    uint32_t getSelected() const { return m_selected; }  // 0 for none
    void updateInfos();                                  // when those who can be recruited have changed

protected:
    struct Layout {
        const char* back;
        int rows;
        float top;        // of the buttons
        float arrows[2];  // to the page before and to the next
        float page;       // of its number
        CCPoint cost;
    };
    explicit RecruitePanel(const Layout& layout);
    void showGenerals(std::vector<uint32_t> generals);
    void choose(size_t index);

    CCNode* m_back;
    CCMenu* m_menu;
    std::vector<uint32_t> m_shown;

private:
    void chooseButton(CCMenuItem* button);
    void turnPage(int32_t step);
    void showPage();

    std::vector<CCMenuItem*> m_buttons;
    CCMenuItem* m_chosen = nullptr;
    uint32_t m_selected = 0;
    CCLabelBMFont *m_pageLabel, *m_costLabel;
    Callback<uint32_t> m_follower;
};
