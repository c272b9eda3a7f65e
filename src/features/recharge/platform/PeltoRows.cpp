/*
 * Builds a list with rows of one height, which the caller fills: `replace` discards the former
 * list, `OnInit` creates a row sprite for each index and hands it to the fill callback, and a
 * pressed button reports its row's index.
 */
#include "features/recharge/platform/PeltoRows.h"

#include "ui/Lists.h"

PeltoRows::PeltoRows(const Shape& shape, size_t count, Fill fill, Callback<int> pressed)
    : CCDialogViewUiExt(0, 0), m_shape(shape), m_count(count), m_fill(std::move(fill)), m_pressed(std::move(pressed)) {}

PeltoRows* PeltoRows::replace(PeltoRows* former, CCNode* panel, const Shape& shape, size_t count, Fill fill,
                              Callback<int> pressed) {
    discard(former);
    auto* list = make<PeltoRows>(shape, count, std::move(fill), std::move(pressed));
    return addListTo(panel, list, shape.window.origin, shape.window.size);
}

CCSize PeltoRows::OnInit() {
    const CCPoint top = m_shape.window.origin + CCPoint{m_shape.window.size.width / 2 - 20, -40};
    // With a pitch of 70, the row with index 2 hangs 141 points below `top`.
    for (size_t i = 0; i < m_count; ++i)
        m_fill(*this,
               addSprite(m_content, m_shape.rowPicture, top - CCPoint{0, m_shape.pitch * float(i) + 1}, TopMiddle), i);
    return {0, m_shape.pitch * float(m_count)};
}

CCMenuItem* PeltoRows::addButton(CCSprite* row, size_t index, CCMenuItem* button, float x) {
    button->setTag(int(index));
    button->setCallback({this, &PeltoRows::menuBtnCallback});
    return add(add(row, make<MyMenu>()), button, {x, middle(row).y});
}
