/*
 * Draws the table of members as a panel with captions and a plate per member, and names the places
 * of the formation.
 */
#include "features/team_battle/TeamMembers.h"

#include "config/numberedKey.h"
#include "net/messages/character.h"
#include "net/messages/server.h"

// Doesn't check `pos`: -1 / 5 is 0, so NoPlace would get the name of the front row. GetPosDesc
// therefore tests isPlace first; for place 7 it uses column 7 % 5 = 2 and row 7 / 5 = 1.
std::string TeamBattle::rowNameOf(int pos) {
    return game_str(numberedKey("multibattle.teaminfo.row%d", pos / Columns));
}

std::string TeamBattle::GetPosDesc(int pos) {
    return isPlace(pos) ? game_str(numberedKey("multibattle.teaminfo.col%d", pos % Columns)) + "-" + rowNameOf(pos)
                        : "";
}

CCSprite* TeamBattle::addMemberPanel(Widgets& screen, CCNode* parent, CCPoint at) {
    CCSprite* panel = addSprite(parent, "UI/a/a688.png", at);
    const float top = panel->getContentSize().height;
    screen.addLabel(panel, game_str("multibattle.teaminfo.text1"), {middle(panel).x, top - 17}, Sand);
    int text = 2;
    for (const float x : {58.f, 130.f, 190.f, 250.f, 320.f, 420.f})
        screen.addLabel(panel, game_str(numberedKey("multibattle.teaminfo.text%d", text++)), {x, top - 45});
    return panel;
}

CCSprite* TeamBattle::addMemberRow(Widgets& screen, CCNode* parent, const Member& member, size_t row) {
    // Rows go down by 28, the height that CCMultiBattleTeamInfoView::heightOf also uses: row 0 is
    // at 65, row 3 at -19.
    const float y = 65 - 28 * float(row);
    CCSprite* plate = row % 2 == 0 ? addSprite(parent, "UI/a/a689_1.png", {274.5f, y})
                                   : addSprite(parent, "UI/a/a689_2.png", {273.5f, y});
    const auto addCell = [&](float x, const std::string& text, ccColor3B color = Sand) {
        screen.addLabel(plate, text, {x, middle(plate).y}, color, 13);
    };
    // The six cells sit close to the x positions of the captions in addMemberPanel, so change both
    // together.
    addCell(45, member.userName.str());
    addCell(128, game_str(numberedKey("multibattle.teaminfo.office%d", member.office)), {51, 255, 255});
    addCell(185, member.serverName.str(), Green);
    addCell(245, to_str(member.level));
    addCell(318, to_str(member.efficiency));
    addCell(418, GetPosDesc(member.pos));
    return plate;
}
