#include "features/mail/RewardList.h"

#include <json/value.h>

#include <cstdlib>

#include "config/lookups/entries.h"
#include "engine/Json.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/colorOfQuality.h"
#include "web/CCReourceManager.h"

namespace {

// Reads an attachment of the form [id, count]. Etchings may also have the form [type, id, count].
Reward thing(int type, const Json::Value& fields) {
    if (!fields.isArray() || fields.size() < 2) return {};
    const bool hasType = Reward::isEtching(type) && fields.size() > 2;
    const int id = jsonNumber(fields[hasType ? 1 : 0]), count = jsonNumber(fields[hasType ? 2 : 1]);
    return CCDataTools::getRewardIconPathAndNameAndCount(hasType ? jsonNumber(fields[0]) : type, id, count);
}
ccColor3B colorOf(const Reward& reward) {
    if (reward.type == Reward::Item) return colorOfQuality(CCDataTools::getItemInfo(reward.value));
    if (Reward::isThing(reward.type)) return {240, 240, 192};
    return CCDataTools::getColorCCC3(CCDataTools::getRewardInfo(reward.type).text("color"));
}

}  // namespace

// An attachment of a type that can't be shown becomes an empty reward, which still takes up a row.
std::vector<Reward> mailRewards(const std::string& attachments) {
    std::vector<Reward> rewards;
    const Json::Value all = readJson(attachments);
    if (!all.isObject()) return rewards;
    for (const std::string& key : all.getMemberNames()) {
        const int type = std::atoi(key.c_str());
        const Json::Value& value = all[key];
        if (!Reward::isKnown(type, Reward::Letters))
            rewards.emplace_back();
        else if (!Reward::isThing(type))
            rewards.push_back(CCDataTools::getRewardIconPathAndNameAndCount(type, jsonNumber(value)));
        else if (value.isArray())
            for (const Json::Value& one : value) rewards.push_back(thing(type, one));
    }
    return rewards;
}

RewardList::RewardList(std::string text, const std::string& attachments)
    : CCDialogViewUiExt(0), m_text(std::move(text)), m_rewards(mailRewards(attachments)) {}

CCSize RewardList::OnInit() {
    constexpr float rowHeight = 74;
    CCLabel* text = addMultiLineLabel(m_content, m_text, {275, 0}, {-10, -40}, Cream, AlignLeft, 16, TopLeft);
    float y = -50 - text->getContentSize().height;
    for (const Reward& reward : m_rewards) {
        if (!reward.name.empty()) addReward(reward, y);
        y -= rowHeight;
    }
    return {0, rowHeight - y - 50};  // leaves room to scroll the last row above the buttons
}
void RewardList::addReward(const Reward& reward, float top) {
    constexpr ccColor3B captionColor{208, 208, 166};
    addPicture(m_content, reward.icon, 64)->setPosition(36, top - 32);
    addLabel(m_content, game_str("dialog.mail.text11"), {86, top - 18}, captionColor, AlignLeft, 18);
    addLabel(m_content, game_str("dialog.mail.text12"), {86, top - 48}, captionColor, AlignLeft, 18);
    addLabel(m_content, reward.name, {146, top - 18}, colorOf(reward), AlignLeft, 18);
    addLabel(m_content, "x" + std::to_string(reward.count), {146, top - 48}, Straw, AlignLeft, 18);
}
