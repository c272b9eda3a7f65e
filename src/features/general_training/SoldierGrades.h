// Six labels that grade a type of soldiers. Leadership, strength and intellect have two labels each: one for attack and
// one for defence.
#pragma once
#include <array>

#include "config/CCXMLData.h"
#include "ui/Widgets.h"

class SoldierGrades {
public:
    static constexpr int Count = 6;
    CCTextNode*& operator[](int place) { return m_labels[size_t(place)]; }
    void show(const CCXMLData& soldier);  // an empty entry clears the labels

    static std::string pictureOf(const CCXMLData& soldier);

private:
    std::array<CCTextNode*, Count> m_labels{};
};
