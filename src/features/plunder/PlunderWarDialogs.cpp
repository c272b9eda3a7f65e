/*
 * Shows the list of battles and the final result of a plunder war. The fight dialog hands its
 * battles to a scrolling list, where a tap on a row replays that battle's report. The result layer
 * creates its value labels empty, and addContent fills them afterwards; its only button closes the
 * layer and leaves the war's scene.
 */
#include "features/plunder/PlunderWarDialogs.h"

#include "features/plunder/CCPlunderSence.h"
#include "ui/CCDialogViewUiExt.h"

class CPlunderList : public CCDialogViewUiExt {
public:
    // Copies the set into a vector, because rows are looked up by index. The order stays that of
    // the set: sorted by winner, then loser, then report id.
    explicit CPlunderList(const PlunderBattles& battles)
        : CCDialogViewUiExt(0, 60), m_battles(battles.begin(), battles.end()) {}

private:
    CCSize OnInit() override {
        constexpr ccColor3B Name{0, 204, 51};
        auto* menu = add(m_content, make<MyMenu>(), {}, 10);
        for (size_t i = 0; i < m_battles.size(); ++i) {
            const char* plate = i % 2 ? "d701.png" : "d700.png";
            // The whole row is a button whose tag is its index. Rows are 53 apart: the first is at
            // y = 20, the second at -33.
            CCNode* row = addTextBtn(menu, {int(i), {plate, plate}, "", {105, 20 - 53 * float(i)}});
            row->setAnchorPoint(TopLeft);
            const Pieces texts{{m_battles[i][0], Name}, {game_str("plunder.beaten"), Cream}, {m_battles[i][1], Name}};
            for (CCNode* text : addRow(row, texts, {40, 40}, 16, 0)) text->setAnchorPoint(TopLeft);
            addLabel(row, "[" + game_str("plunder.report") + "]", {400, 40}, Amber)->setAnchorPoint(TopLeft);
        }
        // The height must grow with the rows, for example 179 for three, so that the list can
        // scroll to the last one.
        return {0, 53 * float(m_battles.size()) + 20};
    }
    void OnClick(int row) override { Lanes::replay(m_battles[size_t(row)][2]); }

    const std::vector<std::vector<std::string>> m_battles;
};

CCPlunderFightDialog::CCPlunderFightDialog(const PlunderBattles& battles) {
    addSprite(this, "UI/a/a151.png", {400, 240}, Middle, 2);
    addSprite(this, "UI/a/a368.png", {400, 225}, Middle, 3);
    // Raised to the depth of the upper sprite; as the title was added later, it is drawn in front.
    reorderChild(addLabel(this, game_str("plunder.report"), {400, 415}, Amber), 3);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c52", "", {710, 420}},
               {this, &Dialog::menuCloseCallback});
    addList(make<CPlunderList>(battles), {80, 70}, {650, 310}, 50);
}

// In cocos2d-x a lower priority gets touches earlier, and ordinary menus use -128. The layer and
// its own menu both use this value to come before them.
static constexpr int AboveMenus = -129;

PlunderResultLayer::PlunderResultLayer(bool isDefender, bool isLost)
    : Dialog(0, 2, AboveMenus),
      m_isDefender(isDefender),
      m_bannerSheet(isDefender ? "Image/PlunderWar/LD_TJ_02.plist" : "Image/PlunderWar/LD_TJ_01.plist") {
    addSprite(this, "UI/a/a399.png", {});
    Lanes::addLoop(this, isDefender ? "LD_TJ_02_" : "LD_TJ_01_", 18, 1.8f, {-50, 95}, 1);
    addSpriteFrame(this, isDefender ? "d777_2.png" : "d777_1.png", {-50, 95}, Middle, 2);
    addSpriteFrame(this, isLost ? "d778_3.png" : "d778_1.png", {50, 95}, Middle, 1);
    auto* menu = add(this, make<CCMenu>(std::initializer_list<CCMenuItem*>{}, AboveMenus), {}, 1);
    addTextBtn(menu, {0, "c47", "plunder.sure", {0, -70}, Amber});
    // These rows must stay in the same order as the values in addContent, which matches them by
    // index.
    static constexpr Caption rows[] = {{"plunder.country_resource", {-40, 50}, Amber},
                                       {"plunder.oneget", {-57, 30}, Amber},
                                       {"plunder.killedtotal", {-40, 10}, {255, 153, 204}},
                                       {"plunder.getsoul", {-40, -10}, {42, 204, 255}},
                                       {"plunder.getpolice", {-40, -30}, {42, 204, 153}}};
    for (const Caption& row : rows) {
        addLabel(this, game_str(row.key), row.at, Cream, 18);
        m_values.push_back(addLabel(this, "", {40, row.at.y}, row.color, 18));
    }
}
void PlunderResultLayer::addContent(int countryResource, int singleGain, int killedTotal, int soul, int police) {
    // The same amount is a loss for the defender and a gain for the attacker: 500 is shown as
    // "-500" or "+500".
    const std::string values[] = {(m_isDefender ? "-" : "+") + to_str(countryResource), to_str(singleGain),
                                  to_str(killedTotal), to_str(soul), to_str(police)};
    for (size_t i = 0; i < m_values.size(); ++i) m_values[i]->setString(values[i]);
}
void PlunderResultLayer::OnClick(int) {
    // Removal may destroy this object, so only a static call may follow it.
    removeFromParent();
    CCPlunderSence::outexit();
}
