// Labels that show numbers, and functions that divide a list into pages.
#pragma once
#include "engine/CCLabelBMFont.h"
#include "ui/Widgets.h"

// A label in the small bitmap font, empty at first.
inline CCLabelBMFont* addNumber(CCNode* parent, CCPoint at, CCPoint anchor = Middle, ccColor3B color = White) {
    auto* label = add(parent, make<CCLabelBMFont>("", "fonts/arial16.fnt"), at);
    label->setAnchorPoint(anchor);
    label->setColor(color);
    return label;
}
inline std::string outOf(int64_t part, int64_t whole) { return std::to_string(part) + "/" + std::to_string(whole); }

// The first page is 1. Even an empty list has one page.
inline int pageCount(size_t entries, int perPage) { return std::max(1, (int(entries) + perPage - 1) / perPage); }
template <class Entries>
auto pageOf(const Entries& entries, int page, int perPage) {
    const size_t first = std::min(entries.size(), size_t((page - 1) * perPage));
    return std::span(entries).subspan(first, std::min(size_t(perPage), entries.size() - first));
}
