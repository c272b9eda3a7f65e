// A scrolling list. Its dialog adds the cards or rows to `page`, whose origin is the lower left corner of the content.
#pragma once

#include "ui/CCDialogViewUiExt.h"

class SeaList : public CCDialogViewUiExt {
public:
    SeaList(CCRect view, CCSize content, Direction direction) : m_corner(view.origin), m_size(content) {
        setInitInfo(true, {}, view.origin, view.size, direction);
        InitUi();
    }
    CCNode* page = nullptr;

private:
    CCSize OnInit() override {
        page = add(m_content, make<CCNode>(), m_corner - CCPoint{20, 40 + m_size.height});
        return m_size;
    }

    const CCPoint m_corner;
    const CCSize m_size;
};
