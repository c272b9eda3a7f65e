// Keeps a label true to a number that any message may change:
//     keepTrue(m_gold, [] { return to_str(GlobelValue::charInfo.gold); });
#pragma once
#include <functional>
#include <string>

#include "engine/CCAction.h"

template <class Label>
Label* keepTrue(Label* label, std::function<std::string()> text) {
    const auto follow = [label, text, shown = std::string()]() mutable {
        if (std::string now = text(); now != shown) label->setString(shown = std::move(now));
    };
    label->setString(text());
    label->runAction(Do::forever(Do::sequence({Do::wait(0.1f), Do::call(follow)})));
    return label;
}
