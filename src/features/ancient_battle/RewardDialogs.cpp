/*
 * Builds the dialogs that list rewards. The special rewards come straight from the configuration,
 * while the other two dialogs get a JSON model that their opener fills from the shared tallies, so
 * they show the state at the moment of opening. addRewardInfoToJsonStr turns a tally into lines of
 * text, and OnInit lays these lines out. The keys must be spelled the same where the model is
 * filled and where it is read, or the section stays empty.
 */
#include "features/ancient_battle/RewardDialogs.h"

#include <json/value.h>

#include "config/lookups/campaigns.h"
#include "state/ancient_battle.h"
#include "state/presentation.h"
#include "ui/HelpText.h"
#include "ui/RewardIcon.h"

static const Opens<CCAncientBattleRewardDialog> NAMELESS{[] { CCAncientBattleRewardDialog::addDialogToScene(); }};
static const Opens<CCAncientBattleRewardExtDialog> NAMELESS{[] {
    using Summary = CCAncientBattleRewardExtDialog;
    Json::Value model;
    Summary::addRewardInfoToJsonStr(G::s_crossInstancePersonalReward, model, "personalReward");
    Summary::addRewardInfoToJsonStr(G::s_crossInstanceTeamReward, model, "teamReward");
    Summary::addRewardInfoToJsonStr(G::s_crossInstanceSpecialReward, model, "speclalReward");
    Summary::addDialogToScene(nullptr, model);
}};
static const Opens<CCAncientBattleRewardListDialog> NAMELESS{[] {
    Json::Value model;
    CCAncientBattleRewardExtDialog::addRewardInfoToJsonStr(G::s_crossInstanceTeamReward, model, "rewardValue");
    CCAncientBattleRewardListDialog::addDialogToScene(nullptr, model);
}};

void CCAncientBattleRewardDialog::OnInit() {
    CCSprite* frame = addSprite(this, "UI/a/a750.png", {400, 240});
    const auto entries = CCDataTools::getAncientBattleSpecialRewardInfo();
    for (size_t i = 0; i < entries.size(); ++i) {
        const Reward reward =
            CCDataTools::getRewardIconPathAndNameAndCount(entries[i].number("costType"), entries[i].number("value"));
        // Fills two columns, row by row: entry 3 is in the second column of the second row, at
        // 220, 263.
        const CCPoint at{70 + 150 * float(i % 2), 330 - 67 * float(i / 2)};
        if (!reward.icon.empty()) addRewardIcon(frame, reward.icon, at, 60);
        addLabel(frame, reward.caption(), {at.x + 390, at.y}, Green, AlignLeft, 15);
    }
    const auto [width, height] = frame->getContentSize();
    addTextBtn(add(frame, make<MyMenuNotPass>(), {}, 1000), {1, "c272", "", {width - 20, height - 20}});
}

void CCAncientBattleRewardExtDialog::addRewardInfoToJsonStr(const AncientBattle::Tally& tally, Json::Value& model,
                                                            const char* key) {
    // The first append turns the missing field into an array, and an entry becomes a line such as
    // "name*3". An empty tally creates no field, so the section is left out.
    for (const auto& [name, amount] : tally) model[key].append(name + "*" + to_str(amount));
}

void CCAncientBattleRewardExtDialog::OnInit() {
    CCSprite* frame = addSprite(this, "UI/a/a705.png", {400, 240});
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 50), {1, "c272", "", {530, 423}});
    // createLable returns where the next section starts, so these calls must keep their order.
    CCPoint at = createLable(frame, m_initJson["personalReward"], "dialog.ancientBattle.text27", {370, 330});
    at = createLable(frame, m_initJson["teamReward"], "dialog.ancientBattle.text28", at);
    createLable(frame, m_initJson["speclalReward"], "dialog.ancientBattle.text29", at);
}

// A missing field draws nothing and returns `at` unchanged, so the next section moves up into its
// place.
CCPoint CCAncientBattleRewardExtDialog::createLable(CCNode* frame, const Json::Value& lines, const char* titleKey,
                                                    CCPoint at) {
    if (!lines.isNull()) addLabel(frame, game_str(titleKey), at, Yellow, AlignLeft, 23);
    if (!lines.isArray()) return at;
    float y = at.y - 25;
    for (Json::ArrayIndex i = 0; i < lines.size(); ++i) {
        // With the title at 330, three lines stand at 305, 287 and 269, and the next title goes 30
        // lower, to 239.
        y = at.y - 25 - 18 * float(i);
        addLabel(frame, lines[i].asString(), {at.x + 30, y}, White, AlignLeft, 17);
    }
    return {at.x, y - 30};
}

void CCAncientBattleRewardListDialog::OnInit() {
    PauseOpener();
    std::string text;
    // Each line is preceded by a break, so the text starts with an empty line. A missing field
    // gives an empty text.
    if (const Json::Value& lines = m_initJson["rewardValue"]; lines.isArray())
        for (const Json::Value& line : lines) text += "\n" + line.asString();
    addHelp(*this, {.panel = "UI/a/a705.png", .titleKey = "dialog.ancientBattle.text15", .close = {530, 423}},
            {.view = {280, 60, 240, 340}, .paragraphs = {text}, .at = {270, 30}, .width = 240});
}
