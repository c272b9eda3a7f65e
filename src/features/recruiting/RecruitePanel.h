// Lists the generals who can be recruited, page by page. `NewRecruitePanel` adds filters and a search.
#pragma once
#include "ui/Numbers.h"

class RecruitePanel : public CCLayer, public Widgets {
public:
    RecruitePanel();
    // `follower` gets the id of the selected general. His record may still be missing.
    void follow(Callback<uint32_t> follower) { m_follower = std::move(follower); }
    uint32_t getSelected() const { return m_selected; }  // 0 for none
    void updateInfos();                                  // call it when the list of recruits has changed

protected:
    struct Layout {
        const char* back;
        int rows;
        float top;        // y of the first row of buttons
        float arrows[2];  // y of the arrows to the previous and to the next page
        float page;       // y of the page number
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
