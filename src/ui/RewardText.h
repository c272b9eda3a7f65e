// Rewards as the server writes them: type, value and count joined by "x", several joined by commas. The value is the
// number of a thing; a value of 1 makes the count grow with the main building.
//
//     if (const auto reward = RewardText::read("6x1001x2")) reward->addIcon(frame, {.size = {60, 60}});
//     RewardText::announce(RewardText::readAll("6x1001x2,3x1x100"), game_str("continue.charge.text31"));
#pragma once
#include <optional>

#include "ui/Widgets.h"

class CCNoticeLayer;
class CCXMLData;

struct RewardText {
    enum Growth { Never, OfAmounts };  // the second: of the types that `getRewardCanXLvl` names

    int type = 0, value = 0;
    std::string icon, name, count;

    // Nothing unless it has three fields. A count that does not grow stays as it is written.
    static std::optional<RewardText> read(const std::string& text, Growth growth = OfAmounts);
    // Those that can be read. Where the others are to keep their places, split the text and `read` each.
    static std::vector<RewardText> readAll(const std::string& text, Growth growth = OfAmounts);
    static RewardText of(const CCXMLData& reward);  // from a row of a table
    // From three numbers, as the month cards have them: here every type grows.
    static RewardText of(int type, int value, int count);

    std::string caption() const { return name + "*" + count; }
    CCSprite* addIcon(CCNode* parent, const Fit& fit) const { return addPicture(parent, icon, fit); }

    // A green toast for each: the wording with the caption in place of "{0}". Without a layer they are the scene's.
    static void announce(const std::vector<RewardText>& rewards, const std::string& wording, CCPoint at = {400, 240},
                         CCNoticeLayer* layer = nullptr);
};
