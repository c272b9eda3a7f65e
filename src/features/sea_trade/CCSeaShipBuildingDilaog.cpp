// The shipyard. The player builds and repairs up to nine ships. A card shows the selected one.
#include <algorithm>
#include <map>
#include <vector>

#include "config/lookups/entries.h"
#include "config/lookups/sea_trade.h"
#include "config/lookups/types.h"
#include "engine/Clock.h"
#include "features/sea_trade/SeaList.h"
#include "net/messages/character.h"
#include "state/items.h"
#include "state/sea_trade.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"
#include "ui/FetchedPictures.h"
#include "ui/Lists.h"
#include "ui/Numbers.h"

using namespace Protocol;

// Lists nine ships in a scrolling page, the owned ones first, and shows details of the chosen one
// on a card beside it. load fetches the owned ships into m_ships, and showRows rebuilds the whole
// page from that copy and from G::shipMaterialMap. Each row gets buttons that repair the ship, or
// build it from materials or with gold. A repair changes the copy and redraws, while a successful
// build loads everything again. m_marks ties it together: it records which ships have a row, sets
// the place of the next row and shows the selection.
class CCSeaShipBuildingDilaog : public CCDialogBase1 {
public:
    CCSeaShipBuildingDilaog() {
        CCSprite* back = addSized(this, "UI/a/a454.png", {599, 423}, {311, 222});
        addLabel(back, game_str("ship.material.ship"), {299.5f, 412}, Straw);
        m_card = addSprite(this, "UI/a/a189.png", {698, 222});
        m_list = make<SeaList>(CCRect{20, 20, 560, 393}, CCSize{560, 1178}, CCScrollView::Vertical);
        addChild(m_list);
        load();
        // After a ship was built, the server may send the new amounts of materials later than the list of ships.
        eachChange(
            this, [] { return G::shipMaterialMap; },
            [this] {
                // m_rows stays null until the first answer from the server. Before that there is
                // no list of ships to draw, so a change of materials can be ignored.
                if (m_rows) showRows();
            });
    }

private:
    static constexpr uint32_t Whole = 2000;
    static constexpr const char* needLines[] = {"ship.material.need1", "ship.material.need2", "ship.material.need3",
                                                "ship.material.need4"};
    static int owned(int material) {
        // A material that is absent from the map counts as 0. Using find keeps the lookup from
        // adding an entry to the map that the constructor watches for changes.
        const auto found = G::shipMaterialMap.find(material);
        return found == G::shipMaterialMap.end() ? 0 : found->second;
    }
    // The ship's materials, without the first entry, which is the blueprint.
    static std::vector<CCXMLData> materialsOf(int id) {
        auto all = CCDataTools::getShipMaterial(id);
        // An unknown ship may give an empty list, and erasing the first element of an empty vector
        // is undefined.
        if (!all.empty()) all.erase(all.begin());
        return all;
    }
    void load() {
        request(Packet_C2S_ShipLoadInfo(), {S_2_C_SHIP_LOAD_INFO}, [this] {
            m_ships = G::shipInfos;
            // With 0 here, addShipRow selects the first row that it adds. The other callers of
            // showRows leave m_chosen alone, so the player's selection survives a repair or new
            // materials.
            m_chosen = 0;
            showRows();
        });
    }
    void showRows() {
        m_list->page->removeAllChildren();
        // The marks were children of the page and are gone now. The map must also be empty because
        // its size gives the position of the next row.
        m_marks.clear();
        m_rows = add(m_list->page, make<MyMenu>());
        m_buttons = keptInView(add(m_list->page, make<MyMenuNotPass>(), {}, 5), m_list);
        m_materials = add(m_list->page, make<MyMenu>(), {}, 5);
        // Ids outside 1 to 9 and repeated ids are skipped, so that the page ends up with exactly
        // nine rows. The range is checked on the unsigned id, before the cast to int.
        for (ShipInfo& ship : m_ships)
            if (ship.shipId >= 1 && ship.shipId <= 9 && !m_marks.contains(int(ship.shipId))) addOwned(ship);
        for (int id = 1; id <= 9; ++id)
            if (!m_marks.contains(id)) addUnbuilt(id);
        choose(m_chosen);
    }
    CCMenuItem* addShipRow(int id, const std::string& picture, uint8_t opacity) {
        // The number of marks is the index of this row, so the mark may be stored only after the
        // position has been worked out. The first row lies at 1105 and the ninth at 1105 - 130 * 8
        // = 65.
        CCMenuItem* row =
            addTextBtn(m_rows, {id, {"UI/a/a455.png", "UI/a/a455.png"}, "", {290, 1105 - 130 * float(m_marks.size())}},
                       [this, id] {
                           if (m_list->isTouchInView()) choose(id);
                       });
        CCSprite* frame = addSpriteFrame(row, "d745.png", {68, 64});
        frame->setScale(1.15f);
        addPicture(frame, picture, 67)->setOpacity(opacity);
        m_marks[id] = addSpriteFrame(frame, "d473.png", middle(frame));
        if (!m_chosen) m_chosen = id;
        return row;
    }
    CCMenuItem* addAction(const char* key, float y, std::function<void()> action) {
        return addTextBtn(m_buttons, {0, {"c47", 3}, key, {485, y}, Straw, 20}, [this, action] {
            // Ignore taps for half a second after the player has ordered a ship. The rows may move meanwhile, so a
            // second tap could hit the button of another ship.
            if (Clock::steady() - m_builtAt > 0.5) action();
        });
    }
    void addPrice(CCNode* button, int price) {
        addLabel(button, game_str("ship.material.cost") + " " + to_str(price), middle(button) + CCPoint{0, 38}, Cream,
                 17);
    }
    void addOwned(const ShipInfo& ship) {
        const int id = int(ship.shipId);
        // The limit keeps Whole - durability below from wrapping around, as both are unsigned, and
        // keeps the bar within its frame.
        const uint32_t durability = std::min(ship.durability, Whole);
        CCMenuItem* row = addShipRow(id, CCDataTools::getShipsPath(id) + ".png", 255);
        CCSprite* bar = addSpriteFrame(row, "b22.png", {});
        bar->setPosition(middle(bar).x + 110, 74);
        bar->setScaleX(0.7f);
        addSpriteFrame(bar, "b23.png", {}, BottomLeft)->setScaleX(float(durability) / Whole);
        // Whole is 2000, so 20 points make one percent, and adding 10 rounds to the nearest. For
        // example, 1990 gives 2000 / 20 = 100%, and 1989 gives 99%.
        addLabel(row, to_str((durability + 10) / 20) + "%", bar->getPosition() - CCPoint{0, 28}, Straw, 20);
        // The price is the missing share of the ship's cost, less 0.25% for each level of the
        // shipyard. With durability 500, cost 1000 and level 20 it is 0.75 * 1000 * 0.95 = 712.5.
        const double price = (Whole - durability) / double(Whole) * CCDataTools::getShipCost(id) *
                             (1 - 0.0025 * G::buildingLevel(Building::Shipyard));
        CCMenuItem* button = addAction("ship.material.repair", row->getPosition().y + 8, [=, this] {
            if (price > G::charInfo.silver) return refuse("ship.repairt.lack");
            request(Packet_C2S_ShipRepair{uint32_t(id)}, {S_2_C_SHIP_REPAIR}, &CCSeaShipBuildingDilaog::repaired);
        });
        button->setEnabled(durability < Whole);
        addPrice(button, int(price));
    }
    void repaired() {
        if (G::repairRet != 0) return;
        // Only the dialog's own copy is updated, which spares another load. The answer names the
        // ship, so the right one is changed whatever is selected by now.
        for (ShipInfo& ship : m_ships)
            if (int(ship.shipId) == G::repairShipId) ship.durability = Whole;
        toast(game_str("ship.repairt.suc"), {255, 255, 102});
        showRows();
    }
    void addUnbuilt(int id) {
        const int blueprint = CCDataTools::getShipTypeId(id);
        // At this point canBuild means only that the blueprint is owned, which decides the opacity
        // and the red text. The loop over the materials narrows it further for the build button.
        bool canBuild = owned(blueprint) > 0;
        CCMenuItem* row = addShipRow(id, CCDataTools::getShipImagePath(blueprint), canBuild ? 255 : 100);
        if (!canBuild) addLabel(row, CCDataTools::getMaterialContent(blueprint), {279, 17}, Red, 17);
        CCSprite* need = addSpriteFrame(row, "d825.png", {122, 64}, LeftMiddle);
        for (int line = 1; line <= 4; ++line)
            addLabel(need, game_str(needLines[line - 1]), middle(need) + CCPoint{0, 50 - 20 * float(line)}, Straw, 20);
        const float y = row->getPosition().y;
        float x = 235;
        for (const CCXMLData& material : materialsOf(id)) {
            const int type = material.number("type"), needed = material.number("num");
            // Called twice for each icon, because a node can have only one parent. The pressed
            // look also carries the material's name, so the player reads it by holding the icon.
            const auto makeLook = [type] {
                auto* look = make<CCNode>();
                look->setContentSize({96, 96});
                addPicture(look, CCDataTools::getShipImagePath(type), 96);
                return look;
            };
            CCNode* pressed = makeLook();
            addLabel(pressed, CCDataTools::getMaterialName(type), {48, 110}, Cream, 26);
            // std::exchange hands over the old x and moves on by 77, so the icons stand at 235,
            // 312, 389 and so on.
            auto* icon = add(m_materials, make<CCMenuItemSprite>(makeLook(), pressed, nullptr),
                             {std::exchange(x, x + 77), y + 17});
            icon->setScale(0.7f);
            addLabel(icon, outOf(owned(type), needed), {48, -14}, owned(type) >= needed ? Green : Cream, 24);
            canBuild &= owned(type) >= needed;
        }
        CCMenuItem* button = addAction("ship.material.build", y + 8, [this, id] {
            if (CCDataTools::getShipCost(id) > int64_t(G::charInfo.silver)) return refuse("ship.repairt.lack");
            build(id, Packet_C2S_ShipManufacture::FromMaterials);
        });
        button->setEnabled(canBuild);
        addPrice(button, CCDataTools::getShipCost(id));
        // Unlike the button above, this one stays enabled without the blueprint or the materials,
        // since gold makes up for what is lacking.
        addAction("ship.build.goldbuild", y - 39, [this, id] { askGoldBuild(id); });
    }
    // The price rises with the materials that the player lacks.
    static int64_t goldFor(int id) {
        int needed = 0, missing = 0;
        for (const CCXMLData& material : materialsOf(id)) {
            needed += material.number("num");
            // A surplus of one material must not make up for a lack of another, so each difference
            // is cut off at 0.
            missing += std::max(0, material.number("num") - owned(material.number("type")));
        }
        const float gold = float(CCDataTools::getShipCostGold(id));
        // A tenth of the full price is always due, and the rest follows the missing share. With a
        // full price of 200 and 10 of 40 pieces missing, it is 20 + 180 * 0.25 = 65. The lower
        // limit of 1 avoids a division by zero when a ship needs no materials.
        return int64_t(gold * 0.1f + gold * 0.9f * float(missing) / float(std::max(1, needed)));
    }
    void askGoldBuild(int id) {
        const auto agreed = [this, id] {
            // The price is worked out again here, because the materials may have changed while the
            // question was open.
            if (int64_t(G::charInfo.gold) < goldFor(id)) return refuse("ship.build.goldbuild.text2");
            build(id, Packet_C2S_ShipManufacture::WithGold);
        };
        ask(agreed, 50)
            ->setStr2(game_str("ship.build.goldbuild.text1", goldFor(id),
                               CCDataTools::getSeaShipName(CCDataTools::getSeaShipIdent(id))))
            ->whilePriced([id] { return goldFor(id); }, [this, id] { askGoldBuild(id); });
    }
    void build(int id, uint32_t way) {
        // Set before the request goes out, so that the pause in addAction also covers the time
        // until the answer.
        m_builtAt = Clock::steady();
        request(Packet_C2S_ShipManufacture{uint32_t(id), way}, {S_2_C_SHIP_MANUFACTURE}, [this] {
            if (G::buildShipRet != 0) return;
            toast(game_str("ship.build.suc"), {255, 255, 102});
            // The page is taller than its view, so its lowest offset shows the top. The new ship
            // now belongs to the owned rows there, and load selects the first of them.
            m_list->setContentOffset(m_list->minOffset());
            load();
        });
    }
    void choose(int id) {
        using namespace CCDataTools;
        m_chosen = id;
        for (const auto& [ship, mark] : m_marks) mark->setVisible(ship == id);
        m_card->removeAllChildren();
        const float x = middle(m_card).x;
        addLabel(m_card, game_str("ship.material.shipinfo"), {x, m_card->getContentSize().height - 11}, Straw);
        addSpriteFrame(m_card, "d824.png", {x, 130});
        CCSprite* frame = addSpriteFrame(m_card, "d745.png", {x, 330});
        frame->setScale(1.1f);
        addPicture(frame, getShipsPath(id) + ".png", 67);
        const auto addPair = [this](const std::string& key, CCPoint at, float gap, const std::string& value,
                                    ccColor3B color) {
            addLabel(m_card, game_str(key), at, Straw, 18);
            addLabel(m_card, value, at + CCPoint{gap, 0}, color);
        };
        const CCXMLData soldier = getSoldierInfo(getShipSoldierId(id));
        addPair("ship.attr.1", {25, 233}, 80, soldier.text("name"), Straw);
        addPair("ship.attr.2", {25, 188}, 80,
                game_str("ship.attr1.shipsoldier") + to_str(getShipNavyLevel(id)) + game_str("ship.attr1.level"),
                Green);
        addPair("ship.attr.3", {25, 17}, 80, getSkillInfo(getShipSkill(id)).text("name"), Straw);
        // Attack and defence must alternate, because the loop tells them apart by whether i is
        // odd. The pairs fill three lines with attack on the left: i = 3 is strengthDefRate,
        // labelled "ship.attr1.4", at {110, 102}.
        static constexpr const char* rates[] = {"leaderAtkRate",   "leaderDefRate",    "strengthAtkRate",
                                                "strengthDefRate", "intellectAtkRate", "intellectDefRate"};
        for (int i = 0; i < 6; ++i) {
            const CCXMLData grade = (i % 2 ? getRecoveryQuotiety : getAttackQuotiety)(float(soldier.decimal(rates[i])));
            addPair("ship.attr1." + to_str(i + 1), {25 + 85 * float(i % 2), 145 - 43 * float(i / 2)}, 40,
                    grade.text("name"), getColorCCC3(grade.text("color")));
        }
    }

    CCNode* m_card;
    SeaList* m_list;
    CCMenu *m_rows = nullptr, *m_buttons = nullptr, *m_materials = nullptr;
    // A copy taken by load, so a later change to G::shipInfos does not show until the next load.
    std::vector<ShipInfo> m_ships;
    std::map<int, CCNode*> m_marks;
    int m_chosen = 0;
    // Starts below zero so that the first tap counts even if the clock still reads 0.
    double m_builtAt = -1;
};

static const DialogTab<CCSeaShipBuildingDilaog> NAMELESS{Tab::Shipyard};
