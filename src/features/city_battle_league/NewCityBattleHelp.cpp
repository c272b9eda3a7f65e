/*
 * Shows the rules as six paragraphs in a scrolling area, two of them filled in with the player's
 * points band or rank and the rewards for it. The dialog draws the frame and supplies one content
 * view, which reads `G::s_tournamentLoad` while it lays itself out and returns its height. When
 * either awaited message arrives, the dialog refreshes view 0, so the texts follow the new
 * standing.
 */
#include "features/city_battle_league/NewCityBattleHelp.h"

#include "config/lookups/contests.h"
#include "state/city_battle_league.h"
#include "state/Reward.h"
#include "ui/CCDialogViewUiExt.h"

class NewCityBattleHelpView : public CCDialogViewUiExt {
    // Joins the rewards into one string, each as name, count and a space. With no rows the string
    // stays empty and the text still gets its standing.
    static std::string withRewards(const char* key, int standing, const std::vector<CCXMLData>& rows) {
        std::string rewards;
        for (const CCXMLData& row : rows) {
            const Reward reward = Reward::of(row);
            rewards += reward.name + to_str(reward.count) + " ";
        }
        return game_str(key, standing, rewards);
    }

    CCSize OnInit() override {
        const auto& load = G::s_tournamentLoad;
        const std::string paragraphs[] = {
            game_str("new.city.battle.help.text01"),
            withRewards("new.city.battle.help.text02", load.bandPoints,
                        CCDataTools::getRwardByIntegralRwardTournament(load.bandPoints)),
            game_str("new.city.battle.help.text03"),
            withRewards("new.city.battle.help.text04", load.rank, CCDataTools::getRwardByRankRwardTornament(load.rank)),
            game_str("new.city.battle.help.text05"),
            game_str("new.city.battle.help.text06")};
        constexpr ccColor3B colors[] = {{204, 255, 237}, {255, 255, 211}};
        int height = 0;
        for (size_t i = 0; i < std::size(paragraphs); ++i) {
            // Each paragraph hangs from its top left corner below the ones before it. If the first
            // is 40 high, `height` becomes 50 and the second starts at 10 - 50 = -40.
            const CCLabel* label = addMultiLineLabel(m_content, paragraphs[i], {530, 0}, {110, float(10 - height)},
                                                     colors[i % 2], AlignLeft, 14, TopLeft);
            height += int(label->getContentSize().height) + 10;
        }
        return {0, float(height)};
    }
};

void NewCityBattleHelp::OnInit() {
    CCSprite* panel = addSprite(this, "UI/a/a661.png", {400, 240});
    const auto [width, height] = panel->getContentSize();
    addPlate(panel, "UI/a/a663.png", {width / 2, height - 15}, game_str("new.city.battle.text15"), {250, 251, 163}, 16);
    addSpriteFrame(panel, "d1006.png", {width / 2, 10});
    addTextBtn(add(panel, make<MyMenu>()), {520, "c272", "", {width - 20, height - 20}});
    await(
        oneOf({S_2_C_TOURNAMENT_LOAD, S_2_C_TOURNAMENT_LOAD_RANK_END}), [this] { RefreshView(0); }, EachTime);
}
// The player's standing may arrive after this dialog has opened.
void NewCityBattleHelp::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({make<NewCityBattleHelpView>(), {110, 60}, {580, 340}});
}
