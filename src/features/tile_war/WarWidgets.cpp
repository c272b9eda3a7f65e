/*
 * Builds the widgets that the war screens share: two inspire buttons, a ranking, and a list of
 * fights that can be replayed. The functions keep no state of their own; they add nodes to the
 * screen they are given. Only the list of fights follows later changes, and it does so by being
 * rebuilt as a whole.
 */
#include "features/tile_war/WarWidgets.h"

#include "config/lookups/worldMap.h"
#include "engine/CCDirector.h"
#include "net/messages/character.h"
#include "scenes/battle/ReportLink.h"
#include "ui/eachChange.h"
#include "ui/Numbers.h"

// The caller picks the two tags, so that it can tell the buttons apart. Icon and text are placed
// by fractions of the button's width, 3/5 and 2/5.
void addInspireButtons(Widgets& screen, CCMenu* menu, int plainTag, int goldTag) {
    const auto addInspire = [&](const Button& button, const char* icon, const char* key) {
        CCNode* item = screen.addTextBtn(menu, button);
        const auto [width, height] = item->getContentSize();
        addSpriteFrame(item, icon, {width * 3 / 5 - 3, height / 2});
        screen.addMultiLineLabel(item, game_str(key), {40, 0}, {width * 2 / 5, height / 2}, {255, 255, 102}, AlignLeft,
                                 15);
    };
    addInspire({plainTag, "c65", "", {45, 335}}, "d389.png", "dialog.pvp.text13");
    addInspire({goldTag, "c62", "", {130, 335}}, "d390.png", "dialog.pvp.text14");
}

void addRankLines(Widgets& screen, CCNode* board, const std::vector<RankLine>& lines, int64_t ownRank,
                  const std::string& ownValue) {
    const auto addLine = [&](float y, const std::string& rank, const RankLine& line, ccColor3B color) {
        addNumber(board, {15, y}, Middle, color)->setString(rank);
        addNumber(board, {68, y}, Middle, color)->setString(line.value);
        screen.addLabel(board, line.name, {182, y}, color, 18);
        screen.addLabel(board, CCDataTools::getCountryShortName(line.country), {272, y}, color, 18);
    };
    // Expects the lines in order of rank, because the number shown is just the row plus one. Ten
    // lines fit: the tenth is at 306 - 29.3 * 9 = 42.3, and an eleventh would land at 13, on the
    // player's own line.
    for (size_t row = 0; row < lines.size(); ++row)
        addLine(float(306 - 29.3 * double(row)), to_str(row + 1), lines[row], row < 3 ? Yellow : Cream);
    // A rank outside 1 to 99 is shown as "-", for instance 0.
    addLine(13, ownRank >= 1 && ownRank <= 99 ? to_str(ownRank) : "-",
            {ownValue, G::accinfo.roleName.str(), G::charInfo.country}, Green);
}

static void addFightList(Dialog& dialog, const std::vector<FightLine>& lines) {
    addSprite(&dialog, "UI/a/a151.png", {400, 240});
    auto* menu = add(&dialog, make<MyMenuNotPass>());
    menu->reorderChild(dialog.addTextBtn(menu, {0, "c52", "", {719, 412}}, {&dialog, &Dialog::menuCloseCallback}), 100);
    dialog.addLabel(&dialog, game_str("cities.battle.text125"), {400, 416}, Straw, 18);
    int place = 0;
    for (const FightLine& line : lines) {
        const char* plate = place % 2 ? "d701.png" : "d700.png";
        // Captures a copy of the line, because the vector may be a temporary that is gone long
        // before the tap.
        CCNode* row = dialog.addTextBtn(menu, {place, {plate, plate}, "", {400, float(365 - 55 * place)}},
                                        [line] { replayBattle(line.reportId, line.host); });
        dialog.addLabel(row, game_str("cities.battle.text126"), {450, middle(row).y}, Yellow, AlignLeft, 18);
        dialog.addLabel(row, line.text, {50, middle(row).y}, Green, AlignLeft, 18);
        ++place;
    }
}
void showFights(Dialog* dialog, std::vector<FightLine> (*fights)()) {
    addFightList(*dialog, fights());
    eachChange(dialog, fights, [dialog, fights] {
        // Removes the background and the close button as well, which is why `addFightList` makes
        // them again each time.
        dialog->removeAllChildren();
        addFightList(*dialog, fights());
    });
}
