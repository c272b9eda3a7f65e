#include "support/Numbers.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/CCNode.h"
#include "support/Stage.h"

static bool isDigit(char letter) { return letter >= '0' && letter <= '9'; }
// True for times like "09:01" and "2 h 5 min", which may change by themselves.
static bool isTime(const std::string& text) {
    if (text.ends_with(" min")) return true;
    for (size_t at = text.find(':', 1); at < text.size() - 1; at = text.find(':', at + 1))
        if (isDigit(text[at - 1]) && isDigit(text[at + 1])) return true;
    return false;
}

Numbers::Numbers() {
    for (const Screen::Item& item : Stage::items()) {
        const std::string text = item.node->shownText();
        if (!item.visible || std::ranges::none_of(text, isDigit) || isTime(text)) continue;
        std::string words;
        for (const char letter : text)
            if (!isDigit(letter)) words += letter;
        m_all[{int(std::lround(item.anchor.x)), int(std::lround(item.anchor.y)), words}] = text;
    }
}
void Numbers::keepSteady(const Numbers& other) {
    std::erase_if(m_all, [&](const auto& one) {
        const auto same = other.m_all.find(one.first);
        return same == other.m_all.end() || same->second != one.second;
    });
}
std::map<std::string, std::string> Numbers::byPlace() const {
    std::map<std::string, std::string> all;
    for (const auto& [place, text] : m_all) {
        const auto& [x, y, words] = place;
        all['"' + words + "\" at " + std::to_string(x) + ',' + std::to_string(y)] = text;
    }
    return all;
}
std::string Numbers::olderThan(const Numbers& anew, const Numbers& first) const {
    std::string lines;
    for (const auto& [place, text] : m_all) {
        const auto now = anew.m_all.find(place), before = first.m_all.find(place);
        if (now == anew.m_all.end() || before == first.m_all.end()) continue;
        if (now->second == text || now->second == before->second) continue;
        const auto [x, y, words] = place;
        // If another row already shows the new value, the screen may only have sorted its list anew.
        const bool isElsewhere = std::ranges::any_of(
            m_all, [&](const auto& one) { return one.second == now->second && std::get<2>(one.first) == words; });
        if (!isElsewhere)
            lines += '"' + text + "\" became \"" + now->second + "\" at " + std::to_string(x) + ',' +
                     std::to_string(y) + '\n';
    }
    return lines;
}
bool Numbers::mustLast(const std::string& screen) {
    static constexpr std::string_view others[] = {"CCCrossPlunderBattlefieldDialog",
                                                  "CCCrossPlunderDialog",
                                                  "CCPlunderSence",
                                                  "CSBattleEnterScene",
                                                  "CityBattleFightScene",
                                                  "WarFightScene",
                                                  "WorldBossBattle"};
    return !std::ranges::count(others, screen);
}
