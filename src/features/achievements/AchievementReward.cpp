/*
 * Lists a campaign's rewards with the score that each needs, and claims the open ones in turn.
 * `updataReward` builds the rows; a visible row button means that the score is reached and the
 * reward not yet drawn. `menuOneKeyCallback` requests the first such row, and `waitRes` marks it
 * and calls `menuOneKeyCallback` again, until no button is visible or an answer reports a failure.
 */
#include "features/achievements/AchievementReward.h"

#include "config/lookups/entries.h"
#include "state/goal_rewards.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "ui/CCNoticeLayer.h"
#include "ui/colorOfQuality.h"
#include "ui/Numbers.h"
#include "ui/ScrollPage.h"

using namespace Protocol;

static constexpr CCPoint NoticePlace{40, 50};

AchievementReward::AchievementReward(bool isHard, Callback<> reload) : m_isHard(isHard), m_reload(std::move(reload)) {
    constexpr CCPoint corner{592, 60};
    constexpr ccColor3B pale{204, 255, 153};
    CCSprite* back = addSprite(this, "UI/a/a127.png", corner, BottomLeft);
    addLabel(back, game_str("dialog.achievement.score"), {88, 13}, pale, 18);
    m_score = addNumber(back, {140, 13}, Middle, pale);
    addTextBtn(add(back, make<MyMenu>()), {0, {"c47", 3}, "dialog.achievement.get", {106, -26}, White},
               [this] { menuOneKeyCallback(); });
    m_notices = add(this, make<CCNoticeLayer>(), corner, 1);
}

Widgets::Piece AchievementReward::describe(const CCXMLData& reward) const {
    const int type = reward.number("costType"), value = reward.number("value");
    // For silver, gold and jade `value` is an amount, so 500 gives "*500" after the name. For
    // items and materials it is the key of the lookup, and only the name is shown.
    const std::string amount = "*" + to_str(value);
    switch (type) {
        case Reward::Silver: return {game_str("dialog.achievement.yinbi") + amount, White};
        case Reward::Gold: return {game_str("dialog.achievement.jinbi") + amount, White};
        case Reward::Item: {
            const CCXMLData item = CCDataTools::getItemInfo(value);
            return {item.text("name"), colorOfQuality(item)};
        }
        case Reward::PurpleJade:
        case Reward::OrangeJade:
            return {CCDataTools::getRewardInfo(type) ? CCDataTools::getRewardInfoName(type) + amount : "", White};
        case Reward::Material:
        case Reward::OtherMaterial: return {CCDataTools::getMaterialInfo(value).text("name"), White};
    }
    // Other types of reward get a caption only in the hard mode. Otherwise the row's text stays
    // empty.
    if (!m_isHard) return {"", White};
    return {CCDataTools::getRewardIconPathAndNameAndCount(type, value, reward.number("num")).caption(), {255, 102, 0}};
}
void AchievementReward::updataReward(int campaignId, const CCXMLData& sheet) {
    m_campaignId = campaignId;
    std::vector<CCXMLData> rewards = sheet.children("Reward");
    // Shows ten rows at most. The minimum keeps `resize` from adding empty ones to a shorter list.
    rewards.resize(std::min<size_t>(rewards.size(), 10));
    discard(m_list);
    auto* list = make<ScrollPage>(CCRect{600, 90, 210, 310}, CCSize{0, 44 * float(rewards.size())});
    addChild(m_list = list);
    CCMenu* menu = list->addMenu<MyMenu>(1);
    // The old rows point to nodes of the list that was just discarded, so they must go with it.
    m_rows.clear();
    for (const CCXMLData& reward : rewards) {
        // `m_rows` grows at the end of each round, so its size is the index of the present row:
        // the first is 20 below the top, the second 64. The same index becomes the button's tag,
        // which `OnClick` compares.
        const CCPoint at{117, list->height() - 20 - 44 * float(m_rows.size())};
        CCSprite* plate = addSprite(list->page(), "UI/a/a316.png", {92, at.y});
        auto* score = addNumber(plate, {25, middle(plate).y});
        score->setString(reward.text("needScore"));
        const auto [text, color] = describe(reward);
        Row row{uint32_t(reward.number("needScore")), score, addLabel(list->page(), text, at, color, 18),
                addTextBtn(menu, {int(m_rows.size()), {"c203_1.png", "c203_2.png", "c203_2.png"}, "", at})};
        list->page()->reorderChild(row.description, 2);
        // Must come before `markDrawn`, which hides the button again if the reward was already
        // drawn.
        row.button->setVisible(G::achievementInfo.score >= row.needScore);
        if (std::ranges::count(G::achievementInfo.drawn.used(), row.needScore)) row.markDrawn();
        m_rows.push_back(row);
    }
    m_score->setString(to_str(G::achievementInfo.score));
}
void AchievementReward::Row::markDrawn() {
    button->setVisible(false);
    for (CCNode* label : {score, description}) label->setColor({179, 179, 179});
}
// Only highlights the row. The button below the list claims the rewards.
void AchievementReward::OnClick(int tag) {
    // The chosen row is marked by disabling its button. All others are enabled again, so at most
    // one is marked.
    for (const Row& row : m_rows) row.button->setEnabled(row.button->getTag() != tag);
}

void AchievementReward::menuOneKeyCallback() {
    const auto next = std::ranges::find_if(m_rows, [](const Row& row) { return row.button->isVisible(); });
    if (next == m_rows.end()) return;
    // A row that needs a score of 0 is never requested. It only shows a message, and the claiming
    // stops there.
    if (next->needScore == 0) return m_notices->showMsg("dialog.achievement.text1", "0xff0000", NoticePlace);
    // Keeps the campaign and the score of this request, because the player may select another
    // campaign before the answer comes.
    request(Packet_C2S_DrawAchievementReward{uint32_t(m_campaignId), next->needScore}, {S_2_C_DRAW_ACHIEVE_REWARD},
            [this, campaignId = m_campaignId, needScore = next->needScore] { waitRes(campaignId, needScore); });
}
void AchievementReward::waitRes(int campaignId, uint32_t needScore) {
    // Any value but 0 counts as a failure: the message is shown, the owner reloads, and no further
    // reward is requested.
    if (G::achieveBool != 0) {
        m_notices->showMsg("dialog.achievement.getfaith", "0xff0000", NoticePlace);
        return m_reload();
    }
    m_notices->showMsg("dialog.achievement.getsuccess", "0x33cc00", NoticePlace);
    if (campaignId != m_campaignId) return;  // the player has selected another campaign meanwhile
    // The row must be marked before the next call, which would otherwise find its button visible
    // and request it again. With a score of 50 and rows for 10, 30 and 60, this claims 10, then
    // 30, and stops.
    for (Row& row : m_rows)
        if (row.needScore == needScore) row.markDrawn();
    menuOneKeyCallback();
}
