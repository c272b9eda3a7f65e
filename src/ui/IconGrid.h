// A scrolling grid of pictures, from which the player chooses one. The screen adds the pictures in a callback:
//
//     m_grid = IconGrid::replace(m_grid, this, {.panel = {12, 60}, .view = {{15, 10}, {540, 335}}, .columns = 6},
//                                [&](IconGrid& grid) { for (…) grid.addCell(icon(), icon(), id); },
//                                {this, &ItemGridPanel::choose});
//     m_grid->choose(index);
#pragma once
#include "ui/CCDialogViewUiExt.h"

class MyMenu;

class IconGrid : public CCDialogViewUiExt {
public:
    struct Place {
        CCPoint panel{};  // the panel's position in the dialog
        CCRect view;      // the visible part of the grid, within the panel
        int columns = 1;
        CCSize cell{85, 90};
        const char* frame = "d473.png";  // the frame around the chosen picture
        // The widths of the pictures and of the frame, in points. A scale greater than 0 replaces the width.
        // `frameScale` is relative to the scale of the picture.
        float iconSide = 72, iconScale = 0, frameSide = 82, frameScale = 0;
        CCPoint anchor = Middle;  // the anchor point of the pictures
        // Position of the first picture in the content; by default, the middle of its cell.
        std::optional<CCPoint> first{};
    };
    IconGrid(const Place& place, std::function<void(IconGrid&)> fill, Callback<int> chosen);
    // Creates a grid in place of `former`, and keeps its scroll position. `former` can be null.
    static IconGrid* replace(IconGrid* former, CCNode* panel, const Place& place, std::function<void(IconGrid&)> fill,
                             Callback<int> chosen);

    // Adds a picture to the grid. `id` can be the id of an item or a general, for example. `idAt`, `cellOf` and
    // `pressed` use it. 0 means that the picture has no id.
    CCMenuItem* addCell(CCSprite* normal, CCSprite* selected, uint32_t id = 0);
    // Adds a name below the picture, in the colour of the entry's quality.
    static void addName(CCNode* cell, const CCXMLData& entry, float y = -13);
    // Begins a new row, `height` points below the last one. `title` lies at the lower edge of the gap.
    void addGap(float height, CCNode* title = nullptr);
    // Chooses a picture as if the player had tapped it. If the grid has fewer pictures, it chooses the last one.
    // Returns false if the grid is empty.
    bool choose(int index);

    int size() const { return int(m_cells.size()); }
    CCMenuItem* cellAt(int index) const { return m_cells[size_t(index)].button; }
    uint32_t idAt(int index) const { return m_cells[size_t(index)].id; }
    CCMenuItem* cellOf(uint32_t id) const;     // null if the grid doesn't contain the id
    CCNode* frame() const { return m_frame; }  // the frame around the chosen picture; null if none is chosen

    // For screens in which the player drags pictures out of the grid. `pressed` returns the id of the picture under the
    // finger, or 0. After `forgetTouch`, the current touch neither scrolls the grid nor chooses a picture.
    uint32_t pressed() const;
    void forgetTouch();
    // How far the grid is scrolled down from its top. `scrollTo` goes as far as the content allows.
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
    float m_partTop = 0;  // how far the first row below the last gap lies from the top
    CCNode* m_frame = nullptr;
};
