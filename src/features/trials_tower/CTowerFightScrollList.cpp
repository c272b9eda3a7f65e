/*
 * Asks the server for the tower's data, then builds a row for each reachable floor, the ranking
 * and the first preview. A tap on a row leads to choose, which stores the floor for the dialog and
 * for the next opening, changes the picture and lets showTroop replace the formation. Ranking and
 * formation are children of the dialog, so they stay in place while the list scrolls.
 */
#include "features/trials_tower/CTowerFightScrollList.h"

#include "config/CCDataTools.h"
#include "config/lookups/campaigns.h"
#include "state/towers_floors.h"
#include "ui/CDialogButtonWidget.h"
#include "web/CCReourceManager.h"

CTowerFightScrollPanel::CTowerFightScrollPanel(CCNode* dialog, CCSprite* floorPicture, int& floor) {
    setAnchorPoint(BottomLeft);
    addChild(make<CTowerFightScrollList>(dialog, floorPicture, floor));
}

CTowerFightScrollList::CTowerFightScrollList(CCNode* dialog, CCSprite* floorPicture, int& floor)
    : CCScrollView({129 * G::scaleX, 380 * G::scaleY}),
      m_dialog(dialog),
      m_floorPicture(floorPicture),
      m_floor(floor),
      m_menu(add(this, make<MyMenu>())) {
    setAnchorPoint(BottomLeft);
    setPosition({0, 30});
    setDivisors(G::scaleX, G::scaleY);
    setDirection(Vertical);
    request(Protocol::Packet_C2S_LoadTrialsTowerInfo{}, {S_2_C_LOAD_TRIALS_TOWER_INFO}, &CTowerFightScrollList::waitRes,
            Quietly);
}
void CTowerFightScrollList::onExit() {
    // Without rows the server hasn't answered yet, and the offset of the empty list would
    // overwrite the position saved earlier.
    if (!m_menu->getChildren().empty()) G::curTowerPoint = getContentOffset();
    CCScrollView::onExit();
}

void CTowerFightScrollList::waitRes() {
    // Lists one floor more than topFloor, and 250 at most: a topFloor of 12 gives 13 rows, 249 or
    // more gives 250.
    const int floors = int(std::min(G::loadTrialsTowerInfo.topFloor, 249u)) + 1;
    // A row takes 62, but the content is at least as high as the view: 3 floors need 186 and get
    // 380, 7 floors get 434.
    const float height = std::max(62 * float(floors), 380.f);
    // The width doesn't matter, because the list only scrolls vertically.
    setContentSize({height * G::scaleX, height * G::scaleY});
    // A saved point of (-1, -1) means that there is none. The zero offset then shows the lower
    // end, where the highest floors are.
    setContentOffset(G::curTowerPoint.x == -1 && G::curTowerPoint.y == -1 ? CCPoint{} : G::curTowerPoint);
    for (int floor = 1; floor <= floors; ++floor) {
        CCMenuItem* row = CDialogButtonWidget::getSButtonItem({"c60_1.png", "c60_2.png", "c60_2.png"}, " ", 18);
        addLabel(row, game_str("tower.str1") + to_str(floor) + game_str("tower.str2"), middle(row), Cream, 18);
        row->setTag(floor);
        // Rows also exist outside the visible part of the list, so ignore touches there.
        row->setCallback([this, floor] {
            if (isTouchInView()) choose(floor);
        });
        add(m_menu, row, {18, height - 62 * float(floor - 1)}, floor - 1);
    }
    addRanking();
    // Needs the rows above, because choose ignores a floor without a row. With no saved selection
    // it takes the highest floor.
    choose(G::curTowerLayerId == -1 ? floors : G::curTowerLayerId);
}

void CTowerFightScrollList::addRanking() {
    // The label in column i gets the z-order z + zStep * i, so the third line of the ranking gets
    // 52, 102 and 152.
    const auto addLine = [this](const std::array<std::string, 3>& texts, float y, ccColor3B color, int z, int zStep) {
        static constexpr float columns[] = {580, 670, 762};
        for (size_t i = 0; i < texts.size(); ++i)
            m_dialog->reorderChild(addLabel(m_dialog, texts[i], {columns[i], y}, color, 18), z + zStep * int(i));
    };
    addLine({game_str("tower.level"), game_str("tower.name"), game_str("tower.country")}, 387, Cream, 30, 1);
    static constexpr const char* countries[] = {"tower.country.su", "tower.country.wu", "tower.country.wei"};
    static constexpr ccColor3B best[] = {{204, 153, 0}, Amber, {255, 255, 102}};
    const auto& ranking = G::loadTrialsTowerInfo.ranking;
    for (size_t place = 0; place < ranking.size(); ++place) {
        const auto& [level, name, country] = ranking[place];
        // Countries count from 1, and a number outside 1 to 3 gives an empty text. The first three
        // places have their own colours only if the ranking has at least three lines.
        addLine({to_str(level), name.str(), country >= 1 && country <= 3 ? game_str(countries[country - 1]) : ""},
                357 - 30 * float(place), place < 3 && ranking.size() >= 3 ? best[place] : Cream, 50 + int(place), 50);
    }
}

void CTowerFightScrollList::choose(int floor) {
    if (!m_menu->getChildByTag(floor)) return;
    // Disabling the row marks it as selected and blocks another tap on it; enabling the others
    // removes the previous mark.
    for (CCNode* row : m_menu->getChildren()) static_cast<CCMenuItem*>(row)->setEnabled(row->getTag() != floor);
    G::curTowerLayerId = m_floor = floor;
    // A floor without a picture of its own keeps the one shown before.
    if (const std::string picture = CCDataTools::getTowerBackIcon(floor); !picture.empty())
        CCReourceManager::spriteChangeFile(m_floorPicture, picture);
    showTroop(floor);
}
void CTowerFightScrollList::showTroop(int floor) {
    const CCXMLData troop = CCDataTools::getTowerTroopInfo(floor);
    if (!troop) return;
    for (CCNode* part : m_troop) part->removeFromParent();
    m_troop = {add(m_dialog, CCReourceManager::spriteWithFile("UI/a/a376_" + troop.text("formationId") + ".png"),
                   {480, 85}, 3)};
    const std::vector<std::string> armies = CCDataTools::mySplit(troop.text("armys"), ',');
    // The list holds pairs of cell and text. At most five pairs are shown, and a cell without a
    // text at the end is skipped.
    for (size_t i = 0; i + 1 < armies.size() && i < 10; i += 2) {
        // Cells count from 1, in rows of three. Cell 5 becomes 4, so column 1 and row 1, which is
        // {480, 85}, the centre of the formation picture.
        const int cell = std::atoi(armies[i].c_str()) - 1;
        m_troop.push_back(
            addLabel(m_dialog, armies[i + 1], {444 + 36 * float(cell % 3), 121 - 36 * float(cell / 3)}, Cream, 18));
        m_dialog->reorderChild(m_troop.back(), 13);
    }
}
