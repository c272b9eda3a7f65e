/*
 * Fills a scrolling grid through a callback and marks the chosen picture with a frame. Cells are
 * numbered in the order in which they are added, and this index is also the tag of the button,
 * which links a touch to its id. Gaps divide the grid into parts: m_partBegin and m_partTop say
 * where the current part starts, and both the cell positions and the content height depend on
 * them.
 */
#include "ui/IconGrid.h"

#include <algorithm>

#include "ui/colorOfQuality.h"
#include "ui/Lists.h"

IconGrid::IconGrid(const Place& place, std::function<void(IconGrid&)> fill, Callback<int> chosen)
    : CCDialogViewUiExt(0, 0), m_place(place), m_fill(std::move(fill)), m_chosen(std::move(chosen)) {}

IconGrid* IconGrid::replace(IconGrid* former, CCNode* panel, const Place& place, std::function<void(IconGrid&)> fill,
                            Callback<int> chosen) {
    auto* grid = make<IconGrid>(place, std::move(fill), std::move(chosen));
    addListTo(panel, grid, place.panel + place.view.origin, place.view.size, 1);
    if (former) {
        // The former grid has to exist until its scroll position has been read.
        grid->scrollTo(former->scrolled());
        former->removeFromParent();
    }
    return grid;
}

CCSize IconGrid::OnInit() {
    m_menu = add(m_content, make<MyMenu>());
    // The menu has to exist before this call, because addCell puts buttons into it. Taking the
    // function out of m_fill releases what it captured after the call, so OnInit can run only
    // once.
    std::exchange(m_fill, nullptr)(*this);
    return {0, m_partTop + heightOfPart()};
}
float IconGrid::heightOfPart() const {
    // Rounds up to whole rows: 7 cells in 6 columns take 2 rows, and no cells take none.
    return m_place.cell.height * float((size() - m_partBegin + m_place.columns - 1) / m_place.columns);
}
// The upper left corner of the scrolling content, measured from the origin of `m_content` (ui/CCDialogViewUiExt.h).
CCPoint IconGrid::corner() const { return m_place.view.origin - CCPoint{20, 40}; }

CCMenuItem* IconGrid::addCell(CCSprite* normal, CCSprite* selected, uint32_t id) {
    auto* button = make<CCMenuItemSprite>(normal, selected, Callback<CCObject*>(this, &IconGrid::menuBtnCallback));
    button->setTag(size());
    // A picture 144 wide with an iconSide of 72 gets the scale 0.5. The minimum of 1 prevents a
    // division by zero for a picture without a width.
    button->setScale(m_place.iconScale > 0 ? m_place.iconScale
                                           : m_place.iconSide / std::max(1.f, button->getContentSize().width));
    button->setAnchorPoint(m_place.anchor);
    // With 6 columns, place 8 is column 2 of row 1. Cells of 85×90 put it 170 to the right of the
    // part's first picture and 90 below it.
    const int place = size() - m_partBegin;
    const float column = float(place % m_place.columns), row = float(place / m_place.columns);
    const CCSize cell = m_place.cell;
    const CCPoint first = m_place.first.value_or(corner() + CCPoint{cell.width / 2, -cell.height / 2});
    add(m_menu, button, first + CCPoint{cell.width * column, -m_partTop - cell.height * row});
    m_cells.push_back({button, id});
    return button;
}
void IconGrid::addGap(float height, CCNode* title) {
    // The height has to be added before m_partBegin moves on, because heightOfPart counts the
    // cells from there.
    m_partTop += heightOfPart() + height;
    m_partBegin = size();
    if (title) add(m_content, title, {0, corner().y - m_partTop})->setAnchorPoint(BottomLeft);
}
void IconGrid::addName(CCNode* cell, const CCXMLData& entry, float y) {
    const CCSize size = cell->getContentSize();
    CCLabel* name = add(cell, makeLabel(entry.text("name"), 15, colorOfQuality(entry)), {size.width / 2, y}, 2);
    // Dividing by the cell's scale cancels it out, so the name appears at a scale of at most 1.05
    // and at most 80 points wide. In a cell scaled by 0.5, a name 100 wide gets 1.6 and appears 80
    // wide.
    name->setScale(std::min(1.05f / cell->getScale(), 80 / cell->getScale() / name->getContentSize().width));
}

bool IconGrid::choose(int index) {
    // An empty grid has to be ruled out first, because clamp needs an upper limit that isn't below
    // the lower one.
    if (m_cells.empty()) return false;
    index = std::clamp(index, 0, size() - 1);
    discard(m_frame);
    CCMenuItem* button = cellAt(index);
    m_frame = addSpriteFrame(button, m_place.frame, middle(button));
    m_frame->setTag(CCMenuItem::FrameTag);
    // The frame is a child of the button and inherits its scale, so frameSide is divided by that
    // scale too.
    m_frame->setScale(m_place.frameScale > 0
                          ? m_place.frameScale
                          : m_place.frameSide / m_frame->getContentSize().width / button->getScale());
    // Runs last, so the callback already finds the new frame in place.
    m_chosen(index);
    return true;
}

// If several cells share an id, the first one is returned.
CCMenuItem* IconGrid::cellOf(uint32_t id) const {
    const auto found = std::ranges::find(m_cells, id, &Cell::id);
    return found == m_cells.end() ? nullptr : found->button;
}
uint32_t IconGrid::pressed() const {
    const CCMenuItem* button = isTouchInView() ? m_menu->getOnSelectItem() : nullptr;
    return button ? idAt(button->getTag()) : 0;
}
void IconGrid::forgetTouch() {
    setTouchInView(false);
    forgetTouches();
    m_menu->setIsMoved(true);
}
// minOffset is the offset at the top of the grid: if it is -200, scrolling down by 50 gives -150.
void IconGrid::scrollTo(float scrolled) { setContentOffset({0, minOffset().y + scrolled}); }
