// A scrolling grid of pictures, one of which is chosen. It lies in a panel that fills it:
//
//     m_grid = IconGrid::replace(m_grid, this, {.panel = {12, 60}, .view = {{15, 10}, {540, 335}}, .columns = 6},
//                                [&](IconGrid& grid) { for (…) grid.addCell(icon(), icon(), id); },
//                                {this, &ItemScroll1::chosen});
//     m_grid->choose(index);
#pragma once
#include "ui/CCDialogViewUiExt.h"

class MyMenu;

class IconGrid : public CCDialogViewUiExt {
public:
    struct Place {
        CCPoint panel{};  // in its dialog
        CCRect view;      // in the panel
        int columns = 1;
        CCSize cell{85, 90};
        const char* frame = "d473.png";  // around the one that is chosen
        // How wide pictures and frame are shown. A scale takes the place of the width; the frame's is within its cell.
        float iconSide = 72, iconScale = 0, frameSide = 82, frameScale = 0;
        CCPoint anchor = Middle;         // of the pictures
        std::optional<CCPoint> first{};  // the first one's place in the content; else the middle of its cell
    };
    IconGrid(const Place& place, std::function<void(IconGrid&)> fill, Callback<int> chosen);
    // In place of an earlier one, whose scrolling it takes over.
    static IconGrid* replace(IconGrid* former, CCNode* panel, const Place& place, std::function<void(IconGrid&)> fill,
                             Callback<int> chosen);

    // The id is the item's or the general's, 0 for anything else.
    CCMenuItem* addCell(CCSprite* normal, CCSprite* selected, uint32_t id = 0);
    static void addName(CCNode* cell, const CCXMLData& entry, float y = -13);  // in the colour of its quality
    // What is added from here on begins a new row, so much lower. A title stands on the lower edge of the gap.
    void addGap(float height, CCNode* title = nullptr);
    // As if the player had tapped it; the last one where there are fewer. Answers false in an empty grid.
    bool choose(int index);

    int size() const { return int(m_cells.size()); }
    CCMenuItem* cellAt(int index) const { return m_cells[size_t(index)].button; }
    uint32_t idAt(int index) const { return m_cells[size_t(index)].id; }
    CCMenuItem* cellOf(uint32_t id) const;     // null where there is none
    CCNode* frame() const { return m_frame; }  // around the chosen one, null before a choice

    // For those that drag pictures out of the grid: the one under the finger, 0 for none, which then is no tap any
    // more.
    uint32_t pressed() const;
    void forgetTouch();
    // How far from its top, as near as the list allows.
    float scrolled() const { return getContentOffset().y - minOffset().y; }
    void scrollTo(float scrolled);

private:
    CCSize OnInit() override;
    void OnClick(int index) override { choose(index); }

    struct Cell {
        CCMenuItem* button;
        uint32_t id;
    };
    const Place m_place;
    std::function<void(IconGrid&)> m_fill;
    Callback<int> m_chosen;
    std::vector<Cell> m_cells;
    CCPoint corner() const;
    float heightOfPart() const;

    MyMenu* m_menu = nullptr;
    int m_partBegin = 0;  // the first cell below the last gap
    float m_partTop = 0;  // how far down it lies
    CCNode* m_frame = nullptr;
};
