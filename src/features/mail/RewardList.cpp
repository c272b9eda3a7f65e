#include "features/mail/RewardList.h"

#include <json/value.h>

#include <cstdlib>

#include "config/lookups/entries.h"
#include "config/lookups/presentation.h"
#include "config/lookups/rewards.h"
#include "engine/Json.h"
#include "ui/colorOfQuality.h"
#include "web/CCReourceManager.h"

namespace {

constexpr int Item = 6, FirstEtching = 29, LastEtching = 31;

bool isAmount(int kind) {
    static constexpr int amounts[] = {1,  2,  3,  4,  10, 12, 13, 14, 15, 16, 26, 27,
                                      28, 33, 36, 37, 38, 39, 40, 41, 47, 55, 56, 57};
    return std::ranges::find(amounts, kind) != std::end(amounts);
}
bool isThing(int kind) {
    static constexpr int things[] = {Item, 24, 25, FirstEtching, 30, LastEtching, 32};
    return std::ranges::find(things, kind) != std::end(things);
}

MailReward reward(int kind, int value, int count, ccColor3B color) {
    const auto texts = CCDataTools::getRewardIconPathAndNameAndCount(kind, value, false);
    if (texts[1].empty()) return {};
    return {texts[0], texts[1], color, count};
}
MailReward amount(int kind, int value) {
    return reward(kind, value, value, CCDataTools::getColorCCC3(CCDataTools::getRewardInfo(kind).text("color")));
}
// [id, count]. Etchings may have their kind in front.
MailReward thing(int kind, const Json::Value& fields) {
    if (!fields.isArray() || fields.size() < 2) return {};
    const bool hasKind = kind >= FirstEtching && kind <= LastEtching && fields.size() > 2;
    const int id = jsonNumber(fields[hasKind ? 1 : 0]), count = jsonNumber(fields[hasKind ? 2 : 1]);
    if (hasKind) kind = jsonNumber(fields[0]);
    const int quality = kind == Item ? CCDataTools::getItemInfo(id).number("qualityType") : 0;
    return reward(kind, id, count, kind == Item ? colorOfQuality(quality) : ccColor3B{240, 240, 192});
}

}  // namespace

// What cannot be shown keeps its row.
std::vector<MailReward> mailRewards(const std::string& attachments) {
    std::vector<MailReward> rewards;
    const Json::Value all = readJson(attachments);
    if (!all.isObject()) return rewards;
    for (const std::string& key : all.getMemberNames()) {
        const int kind = std::atoi(key.c_str());
        const Json::Value& value = all[key];
        if (!isThing(kind))
            rewards.push_back(isAmount(kind) ? amount(kind, jsonNumber(value)) : MailReward());
        else if (value.isArray())
            for (const Json::Value& one : value) rewards.push_back(thing(kind, one));
    }
    return rewards;
}

RewardList::RewardList(std::string text, const std::string& attachments)
    : CCDialogViewUiExt(0), m_text(std::move(text)), m_rewards(mailRewards(attachments)) {}

CCSize RewardList::OnInit() {
    constexpr float rowHeight = 74;
    CCLabel* text = addMultiLineLabel(m_content, m_text, {275, 0}, {-10, -40}, Cream, AlignLeft, 16, TopLeft);
    float y = -50 - text->getContentSize().height;
    for (const MailReward& reward : m_rewards) {
        if (!reward.name.empty()) addReward(reward, y);
        y -= rowHeight;
    }
    return {0, rowHeight - y - 50};  // the last row can be moved above the buttons
}
void RewardList::addReward(const MailReward& reward, float top) {
    constexpr ccColor3B captionColor{208, 208, 166};
    addPicture(m_content, reward.icon, 64)->setPosition(36, top - 32);
    addLabel(m_content, game_str("dialog.mail.text11"), {86, top - 18}, captionColor, AlignLeft, 18);
    addLabel(m_content, game_str("dialog.mail.text12"), {86, top - 48}, captionColor, AlignLeft, 18);
    addLabel(m_content, reward.name, {146, top - 18}, reward.color, AlignLeft, 18);
    addLabel(m_content, "x" + std::to_string(reward.count), {146, top - 48}, Straw, AlignLeft, 18);
}
