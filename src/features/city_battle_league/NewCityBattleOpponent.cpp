/*
 * Draws the opponent's card from `G::s_tournamentMatchNotify`, with a waiting text that changes
 * every second until the opponent is ready. `updateOpponet` builds the whole card, first from the
 * constructor, and starts the timer. `setReadyState` stops the timer and puts a fixed text into
 * the same label. Building the card again returns it to the waiting state.
 */
#include "features/city_battle_league/NewCityBattleOpponent.h"

#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "features/city_battle_league/League.h"
#include "state/city_battle_league.h"
#include "ui/CDialogButtonWidget.h"

// Returns the text for an opponent who isn't ready, shortened by `cut` bytes to animate the dots at its end. Never cuts
// a character apart.
static std::string waitingLine(size_t cut) {
    const std::string text = game_str("new.city.battle.wait.text14");
    if (text.size() < cut) return text;
    // A byte of the form 10xxxxxx continues a UTF-8 character, so the cut moves back to that
    // character's first byte and drops it whole. With a `cut` of 0 the byte read is the string's
    // terminating null, and the text stays complete.
    size_t length = text.size() - cut;
    while (length > 0 && (text[length] & 0xc0) == 0x80) --length;
    return text.substr(0, length);
}

NewCityBattleOpponent::NewCityBattleOpponent() : Widgets(700, 5) { updateOpponet(); }
void NewCityBattleOpponent::updateOpponet() {
    // The old label leaves the card with the other children, so `m_readyLabel` has to be set again
    // below before the timer uses it.
    removeAllChildren();
    const auto& opponent = G::s_tournamentMatchNotify;
    CCSprite* back = addSprite(this, "UI/a/a864_5.png", {}, BottomLeft);
    CCSprite* panel = addSprite(back, "UI/a/a866.png", middle(back));
    const float centre = middle(panel).x, top = panel->getContentSize().height;
    addSpriteFrame(panel, "d1037.png", {centre, top - 10});
    addPlate(panel, "d1037.png", {centre, top - 10}, game_str("new.city.battle.wait.text07"), League::Ivory, 16);
    // Countries 1 to 3 select their own emblem. Any other value takes entry 0, which also keeps
    // the index inside the array.
    constexpr const char* emblems[] = {"d773_2.png", "d370.png", "d374.png", "d373.png"};
    addSpriteFrame(panel, emblems[opponent.country >= 1 && opponent.country <= 3 ? opponent.country : 0],
                   {30, top - 40});

    CCSprite* frame = addSprite(panel, "UI/a/a113.png", {centre, top - 80});
    // `headKind` decides which table `headId` belongs to. If the lookup finds nothing, the frame
    // stays without a picture.
    const bool isLord = opponent.headKind >= 3 && opponent.headKind <= 5;
    const int headId = int(opponent.headId);
    if (const CCXMLData head = isLord ? CCDataTools::getMasterHeadById(headId) : CCDataTools::getGeneralInfo(headId))
        addPicture(frame, "Image/" + head.text("icon"), Fit{});

    const auto addLine = [&](float y, const char* key, const std::string& value) {
        CCSprite* row = addSprite(panel, "UI/a/a866_1.png", {centre, y});
        addLabel(row, game_str(key), {25, middle(row).y});
        addLabel(row, value, {440, middle(row).y}, White, AlignLeft);
        return row;
    };
    addLine(275, "new.city.battle.wait.text08", opponent.name.str());
    addLine(245, "new.city.battle.wait.text09", to_str(opponent.fightForce));
    CCSprite* last = addLine(215, "new.city.battle.wait.text04", "Lv:" + to_str(opponent.level));
    addLabel(panel, game_str("new.city.battle.wait.text10"), {centre, 190}, League::Ivory);
    addLineUp(addSprite(panel, "UI/a/a866_2.png", {centre, 110}));
    m_readyLabel = addLabel(last, waitingLine(4), {380, -170}, League::Ivory, AlignLeft);
    schedule(&NewCityBattleOpponent::updateReady, 1);
}

void NewCityBattleOpponent::addLineUp(CCNode* board) {
    const auto& opponent = G::s_tournamentMatchNotify;
    for (size_t i = 0; i < std::min<size_t>(opponent.generals.size(), 6); ++i) {
        const Protocol::TournamentGeneral& general = opponent.generals[i];
        // Three pictures to a row: index 4 lands at x = 35 + 60 = 95 and y = 96 - 60 = 36. The
        // arithmetic is unsigned, so a third row would wrap below zero; the limit of six keeps `i
        // / 3` at 0 or 1.
        const Fit fit{.scale = 0.56f, .at = CCPoint{float(35 + 60 * (i % 3)), float(96 - 60 * (i / 3))}};
        if (opponent.hidden)
            addPicture(board, "UI/suiji001.png", fit);
        else if (const CCXMLData entry = CCDataTools::getGeneralInfo(int(general.generalId)))
            CDialogButtonWidget::addGeneralTag(addPicture(board, "Image/" + entry.text("icon"), fit), general.quality);
    }
}

void NewCityBattleOpponent::updateReady(float) {
    m_readyLabel->setString(waitingLine(3 * m_dotsHidden));
    // Runs through 2, 1, 0 and back to 2, so the calls cut 6, 3 and 0 bytes in turn and the text
    // grows before it starts over.
    m_dotsHidden = (m_dotsHidden + 2) % 3;
}
void NewCityBattleOpponent::setReadyState() {
    // The timer has to stop, or its next tick would replace the ready text with the waiting text.
    unschedule(&NewCityBattleOpponent::updateReady);
    m_readyLabel->setString(game_str("new.city.battle.wait.text13"));
}
