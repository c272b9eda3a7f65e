// Updates a label whenever the value that it shows changes:
//     keepText(m_gold, [] { return to_str(G::charInfo.gold); });
#pragma once
#include <functional>
#include <string>

#include "ui/eachChange.h"

template <class Label>
Label* keepText(Label* label, std::function<std::string()> text) {
    label->setString(text());
    eachChange(label, text, [label, text] { label->setString(text()); });
    return label;
}
