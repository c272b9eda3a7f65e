/*
 * Shows a list of campaigns and the achievements of the selected one. A press on a campaign calls
 * `select`, which stores the choice in `m_chosen` and requests the achievements. When the reply
 * arrives, `waitRes` copies the choice to `m_campaignId` and redraws the panes from the campaign's
 * configuration and `G::achievementInfo`. The selected row is kept in `G::achievementIndex`,
 * outside the dialog, so a dialog opened later starts with it.
 */
#include "features/achievements/CCAchievementDialog.h"

#include "config/CCGameEntityManager.h"
#include "config/lookups/entries.h"
#include "features/achievements/AchievementReward.h"
#include "net/messages/character.h"
#include "scenes/CCGameCampainSence.h"
#include "state/goal_rewards.h"
#include "ui/disableUntilAnswered.h"
#include "ui/Numbers.h"
#include "ui/ScrollPage.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const DialogTab<CCAchievementDialog> NAMELESS{Tab::Achievements};
static const DialogTab<CCHardAchievementDialog> NAMELESS{Tab::HardAchievements};

// `addCampaigns` must come last, because it selects a campaign at once. `select` writes to
// `m_scoreLab`, and the reply is drawn into the panes, the rewards and the completion label.
CCAchievementDialog::CCAchievementDialog(bool isHard) : m_isHard(isHard) {
    CCSprite* header = addSprite(this, "UI/a/a314.png", {380, 410});
    addLabel(header, game_str("dialog.achievement.process"), middle(header) - CCPoint{60, 0}, White, 20);
    m_scoreLab =
        addLabel(header, "(" + game_str("dialog.achievement.fen") + ")", middle(header) + CCPoint{70, 0}, White, 20);
    // In the hard dialog `m_evaluation` stays null, so code must test it before use, as `waitRes`
    // does.
    if (!isHard) m_evaluation = addPane("UI/a/a315.png", "dialog.achievement.evaluate", {172, 203});
    m_challenges = addPane(isHard ? "UI/a/a717.png" : "UI/a/a315.png", "dialog.achievement.challenge", {172, 20});
    m_rewards = add(this, make<AchievementReward>(isHard, [this] { select(G::achievementIndex); }));
    m_completion = addLabel(this, "", {387, 410}, White, 20);
    addPane("UI/a/a185.png", "dialog.achievement.list", {12, 20});
    addCampaigns();
}
// Adds a pane with a title. Returns the empty node for the pane's content.
CCNode* CCAchievementDialog::addPane(const char* picture, const char* title, CCPoint at) {
    CCSprite* back = add(this, CCReourceManager::spriteWithFile(picture), at);
    back->setAnchorPoint(BottomLeft);
    // The picture has no size before it is downloaded.
    if (back->getContentSize().width <= 0) back->setContentSize({416, m_isHard ? 364.f : 180.f});
    addLabel(back, game_str(title), {middle(back).x, back->getContentSize().height - 11}, Straw, 14);
    // The content gets its own node, so that `removeAllChildren` on it clears the old entries but
    // leaves the picture and the title of the pane.
    return add(back, make<CCNode>());
}

// Keeps the player's campaigns that are bound to no object and have the type for this dialog: "4"
// if hard, otherwise "2" at sea and "0" elsewhere. The vector is filled before a button exists,
// because the height of the list depends on the number of campaigns.
void CCAchievementDialog::addCampaigns() {
    const char* type = m_isHard ? "4" : CCGameCampainSence::isAtSea() ? "2" : "0";
    for (const int id : G::charInfo.campaigns) {
        const CCXMLData campaign = CCDataTools::getCampaginCfg(id);
        if (campaign && campaign.number("bindObjectId") == 0 && campaign.text("type") == type)
            m_campaigns.emplace_back(id, nullptr);
    }
    auto* list = make<ScrollPage>(CCRect{17, 35, 150, 370}, CCSize{0, 41 * float(m_campaigns.size())});
    add(this, make<CCNode>(), {12, 20}, 1)->addChild(list);
    CCMenu* menu = list->addMenu<MyMenu>();
    int row = 0;
    for (auto& [id, button] : m_campaigns) {
        const CCPoint at{60, list->height() - 41 * float(row + 1)};
        button = addTextBtn(menu, {id, {"c64_1.png", "c64_1.png", "c64_2.png"}, "", at, Straw, 14},
                            [this, row] { select(row); });
        getTextBtnLabel(button)->setString(CCDataTools::getCampaginCfg(id).text("name"));
        ++row;
    }
    // The stored index may come from a longer list, since the normal and the hard dialog share it.
    // For example, index 5 in a list of 3 campaigns becomes 0. An empty list selects nothing, as
    // `select` would then read beyond the end of `m_campaigns`.
    if (G::achievementIndex >= row) G::achievementIndex = 0;
    if (row) select(G::achievementIndex);
}
// Also serves as the reload after a refused reward. Only `m_chosen` changes here. `m_campaignId`
// keeps naming the campaign on the screen until the reply arrives, so a press on an army in the
// meantime still enters the right campaign.
void CCAchievementDialog::select(int row) {
    G::achievementIndex = row;
    m_chosen = m_campaigns[size_t(row)].first;
    for (const auto& [id, button] : m_campaigns) button->setEnabled(true);
    if (const CCXMLData sheet = CCDataTools::getCampaginCfg(m_chosen).child("Achievement"))
        m_scoreLab->setString("(" + sheet.text("passScore") + game_str("dialog.achievement.fen") + ")");
    request(Packet_C2S_LoadAchievement{uint32_t(m_chosen)}, {S_2_C_LOAD_ACHIEVEMENT}, &CCAchievementDialog::waitRes);
    disableUntilAnswered(m_campaigns[size_t(row)].second, S_2_C_LOAD_ACHIEVEMENT);
}
// The reply doesn't name its campaign. But replies arrive in the order of the requests, so the last reply belongs to
// the campaign that the player selected last.
void CCAchievementDialog::waitRes() {
    m_campaignId = m_chosen;
    // The button of the visible campaign stays disabled, which also marks it as selected. The
    // other buttons stay enabled, even while a request is unanswered.
    for (const auto& [id, button] : m_campaigns) button->setEnabled(id != m_chosen);
    const CCXMLData sheet = CCDataTools::getCampaginCfg(m_campaignId).child("Achievement");
    m_completion->setString(to_str(G::achievementInfo.percent) + "%");
    if (m_evaluation) updataEvaluate(sheet);
    updataChallenge(sheet);
    m_rewards->updataReward(m_campaignId, sheet);
}

// Draws up to 10 objects in two columns of five. The place follows from the slot: slot 7 is in
// column 1, row 2, at x = 180 and y = 123 - 54 = 69. A skipped slot therefore leaves a gap and
// doesn't move the others.
void CCAchievementDialog::updataEvaluate(const CCXMLData& sheet) {
    static constexpr const char* grades[] = {"", "SSS", "SS", "S", "A", "B", "C", "D"};
    m_evaluation->removeAllChildren();
    CCMenu* menu = add(m_evaluation, make<MyMenuNotPass>(), {}, 1);
    const GameCampaginMapInfo map = CCGameEntityManager::getCampaignMap(m_campaignId);
    for (int slot = 0; slot < 10; ++slot) {
        const CCXMLData record = sheet.childAt("Record", slot);
        const int objectId = record.number("objectId"), goal = record.number("rankType");
        if (!record || !map.object(objectId)) continue;
        const CCPoint at{180 * float(slot / 5), 123 - 27 * float(slot % 5)};
        CCSprite* box = addSprite(m_evaluation, "UI/a/a194.png", at + CCPoint{40, 1});
        addLabelBtn(menu, objectId, map.object(objectId).text("name"), at + CCPoint{65, 0});
        addLabel(m_evaluation, goal > 0 && goal < 8 ? grades[goal] : "", at + CCPoint{185, 0}, {204, 255, 0});
        // A smaller number is a better grade, so the goal is met by its own grade and by better
        // ones. With goal 3 ("S"), the results 1, 2 and 3 get the mark, and 4 ("A") doesn't.
        for (const auto& result : G::achievementInfo.grades.used())
            if (int(result.objectId) == objectId && result.value <= goal)
                addSpriteFrame(box, "d471.png", middle(box) + CCPoint{0, 1});
    }
}
// Draws the armies in rows of four: one row normally, up to three in the hard dialog. Hard slot 6,
// for example, is in column 2, row 1, so x = 72 + 184 = 256 and `headY` = 278 - 110 = 168. Slots
// without a challenge or without an object on the map stay blank.
void CCAchievementDialog::updataChallenge(const CCXMLData& sheet) {
    m_challenges->removeAllChildren();
    CCMenu* menu = add(m_challenges, make<MyMenuNotPass>());
    const GameCampaginMapInfo map = CCGameEntityManager::getCampaignMap(m_campaignId);
    for (int slot = 0; slot < (m_isHard ? 12 : 4); ++slot) {
        const CCXMLData challenge = sheet.childAt("Challenge", slot);
        const int objectId = challenge.number("objectId"), times = challenge.number("times");
        const CCXMLData army = map.object(objectId);
        if (!challenge || !army) continue;
        const float x = 72 + 92 * float(slot % 4), headY = m_isHard ? 278 - 110 * float(slot / 4) : 90;
        const float nameY = headY - (m_isHard ? 25 : 45);
        addLabel(m_challenges, to_str(challenge.number("score")) + game_str("dialog.achievement.fen"), {x, headY + 44},
                 {204, 255, 153}, 18);
        // A node can have only one parent, so the normal and the pressed state of the button each
        // need a sprite of their own.
        const auto head = [&] {
            return CCReourceManager::spriteWithFile("Image/" + army.text("headIcon"), "d756.png");
        };
        auto* button =
            make<CCMenuItemSprite>(head(), head(), Callback<CCObject*>(this, &CCAchievementDialog::menuBtnCallback));
        // The tag is the object's id, which is the number that `OnClick` expects.
        button->setTag(objectId);
        add(menu, button, {x, headY})->setScale(0.7f);
        addLabel(m_challenges, army.text("name"), {x, nameY}, Leaf);
        CCLabel* beat = addLabel(m_challenges, game_str("dialog.achievement.beat"), {x - 17, nameY - 21});
        // An army without an entry in the victories keeps this text, with 0 wins.
        std::string progress = outOf(0, times);
        for (const auto& won : G::achievementInfo.victories.used()) {
            // Wins beyond the goal aren't shown: 7 wins with a goal of 5 count as 5. Numbers below
            // 10 get a space in front, so that they take up more room.
            const int shown = std::min<int>(won.value, times);
            if (int(won.objectId) == objectId) progress = (shown < 10 ? " " : "") + outOf(shown, times);
        }
        // Half the caption's width is added to the caption's centre, so the number starts where
        // the caption ends, whatever the language.
        addNumber(m_challenges, {x - 17 + middle(beat).x, nameY - 22}, LeftMiddle)->setString(progress);
    }
}
void CCAchievementDialog::OnClick(int objectId) {
    CCGameCampainSence::enter(m_campaignId, CCGameCampainSence::kindOf(m_campaignId), objectId);
}
