/*
 * Builds the frames that the tournament's dialogs share, and closes dialogs that stay empty or
 * whose stage has ended.
 */
#include "features/cup_tournament/CompetitionLayers.h"

#include "engine/Notifications.h"

void CompetitionLayer::addMenu() { m_menu = add(this, make<MyMenuNotPass>(), {400, 240}, 50); }
void CompetitionLayer::closeIfEmpty(float) {
    // The menu is created together with the frame, so a null menu means that nothing has been
    // built yet.
    if (!m_menu) menuCloseCallback();
}

CompetitionPopup::CompetitionPopup(float labelBox) : CompetitionLayer(labelBox) {
    Notifications::shared().add(this, Competition::StageEnded, {this, &Dialog::menuCloseCallback});
}
void CompetitionPopup::addFrame(const std::string& title, float closeY) {
    dimScreen();
    addSprite(this, "UI/a/a566.png", {400, 240});
    addLabel(this, title, {400, 458}, Sand);
    addMenu();
    addTextBtn(m_menu, {0, "c48", "dialog.competition.text49", {0, closeY}, White, 16},
               {this, &Dialog::menuCloseCallback});
}
void CompetitionPopup::addTableFrame(const std::string& title, const std::string& line, ccColor3B lineColor) {
    addFrame(title);
    addSprite(this, "UI/a/a570_1.png", {400, 415});
    addSprite(this, "UI/a/a571.png", {400, 87});
    addLabel(this, line, {400, 85}, lineColor, 18);
    addColumnHead("dialog.competition.text55", 100);
}

void CompetitionFrame::setShown(bool shown) {
    // Besides hiding the view, this moves it one whole screen away, together with its buttons.
    setPosition(shown ? CCPoint{} : CCPoint{800, 480});
    setVisible(shown);
}
void CompetitionFrame::clear() {
    // This also deletes the old menu, so a new one must follow at once. Subclasses must drop their
    // own pointers to children.
    removeAllChildren();
    m_menu = add(this, make<MyMenuNotPass>(), {400, 240}, 50);
}

CCSprite* addCompetitionRow(CCNode* list, int row) {
    return addSprite(list, row % 2 ? "UI/a/a570_3.png" : "UI/a/a570_2.png", {-5, 73 - 64 * float(row)}, TopLeft);
}
