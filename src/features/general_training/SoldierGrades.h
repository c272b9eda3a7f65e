// How well a type of soldiers attacks and defends by leadership, strength and intellect: six grades in two columns.
#pragma once
#include <array>

#include "config/CCXMLData.h"
#include "ui/Widgets.h"

class SoldierGrades {
public:
    static constexpr int Count = 6;
    CCTextNode*& operator[](int place) { return m_labels[size_t(place)]; }
    void show(const CCXMLData& soldier);  // an empty entry clears them

    static std::string pictureOf(const CCXMLData& soldier);

private:
    std::array<CCTextNode*, Count> m_labels{};
};
