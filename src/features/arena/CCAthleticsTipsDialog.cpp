/*
 * Draws one player's data and a grid of nine formation places, all from a single server message.
 * `openFor` requests that message and opens a modal dialog when it arrives; code that already has
 * the data can call the constructor directly. The constructor puts the known generals into the
 * grid first and then marks the formation's remaining places, and `addGeneral` decides what each
 * place shows.
 */
#include "features/arena/CCAthleticsTipsDialog.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "features/arena/Arena.h"
#include "state/arena.h"
#include "ui/CDialogButtonWidget.h"

void CCAthleticsTipsDialog::openFor(Widgets* asker, const Protocol::AthleticsPlayer& player) {
    Arena::request(asker, Protocol::Packet_C2S_AthleticsLoadRankPlayerInfo{player},
                   S_2_C_ATHLETICS_LOAD_RANK_PLAYER_INFO,
                   [] { addToScene(make<CCAthleticsTipsDialog>(G::s_loadAthleticsRankPlayerInfo, true), 58); });
}

CCAthleticsTipsDialog::CCAthleticsTipsDialog(const Player& player, bool isModal, bool isOwn) : Dialog(300) {
    CCPoint at{550, 210};
    if (isModal) {
        at = {400, 250};
        dimScreen();
        addTextBtn(add(this, make<MyMenuNotPass>(), {}, 100), {0, "c272", "", {635, 390}},
                   {this, &CCAthleticsTipsDialog::menuCloseCallback});
    } else {
        // As a panel it gets no close button, doesn't dim the screen and takes no touches itself.
        setTouchEnabled(false);
    }
    CCSprite* panel = addSprite(this, "UI/a/a652.png", at);

    const auto orElse = [](const std::string& text, const char* key) { return text.empty() ? game_str(key) : text; };
    const std::string general = CCDataTools::getGeneralInfo(int(player.generalId)).text("name");
    addLabel(panel, Arena::serverOf(player.player, "athletics.res.text12"), {103, 265}, Lime, 18);
    addLabel(panel, player.player.name.str(), {103, 245}, White, 18);
    const auto addFact = [&](const char* key, CCPoint at, const std::string& value, ccColor3B color) {
        addValue(panel, key, at, 253, value, color, 18);
    };
    addFact("athletics.tips.text6", {-85, 205}, to_str(player.rank), White);
    addFact("athletics.tips.text1", {-85, 165}, to_str(player.statB), White);
    addFact("athletics.tips.text2", {-85, 125}, to_str(player.statA), White);
    addFact("athletics.tips.text3", {-50, 85}, orElse(general, "athletics.tips.text5"), Red);
    addFact("athletics.tips.text4", {-50, 45}, orElse(player.caption.str(), "athletics.tips.text7"), Yellow);

    // Positions are numbered from the right, row by row.
    CCNode* slots[9];
    // Position 1 is at the top right, (415, 227). Position 5 has `i` = 4, so column 1 and row 1,
    // which gives (330, 142). The division must stay an integer division to find the row.
    for (int i = 0; i < 9; ++i)
        slots[i] = addSprite(panel, "UI/a/a659.png", {415 - 85 * float(i % 3), 227 - 85 * float(i / 3)});
    const bool isSecret = !isOwn && player.rank <= 50;
    const auto fill = [&](int position, uint32_t generalId) {
        // A place that already has a picture is left alone, so the first entry for a position
        // wins. Positions outside 1 to 9 are ignored, which keeps the index inside `slots`.
        if (position < 1 || position > 9 || !slots[position - 1]->getChildren().empty()) return;
        addGeneral(slots[position - 1], generalId, isSecret);
    };
    // The generals must come before the formation's places. In the other order, the entries with
    // id 0 would occupy the places and the generals would be skipped.
    for (const auto& [position, generalId] : player.slots) fill(position, generalId);
    for (const CCXMLData& place : CCDataTools::getGameFormation(int(player.formationId)).children("Location"))
        fill(place.number("index"), 0);
}

void CCAthleticsTipsDialog::addGeneral(CCNode* slot, uint32_t generalId, bool isSecret) {
    // Secrecy is checked before the id, so a place without a general gets the same picture as an
    // occupied one and doesn't reveal that it is empty.
    if (isSecret) {
        addPicture(slot, "UI/suiji001.png");
    } else if (const CCXMLData general = CCDataTools::getGeneralInfo(int(generalId))) {
        CDialogButtonWidget::addGeneralTag(addPicture(slot, "Image/" + general.text("icon")),
                                           general.number("qualityType"));
    } else {
        addSpriteFrame(slot, "c202_1.png", middle(slot));
    }
}
