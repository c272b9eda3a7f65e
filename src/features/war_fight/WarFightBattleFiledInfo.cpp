// The tab that lists the battles for cities.
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "features/war_fight/WarFightCityInfo.h"
#include "features/war_fight/WarFightPage.h"
#include "state/war_fight.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;
using namespace WarFight;

// Builds one row of texts and two buttons for each battlefield. The rows of texts serve twice:
// addFields draws them, and the list follows them to notice a change.
class WarFightBattleFiledInfo : public Page {
public:
    WarFightBattleFiledInfo() {
        addTitles(addSized(this, "UI/a/a544_1.png", {767, 52}, {400, 410}), 60, {60, 187, 314, 441, 568, 695}, 26, 16);
        ScrollList::addTo(this, View, [this](ScrollList&, CCNode* top) {
            return addFields(top);
        })->follow(rowsOfFields);

        if (!CCNewBieGuide::takeFirstVisit("77", 26)) return;
        auto* guide = make<CCNewBieGuide>(true);
        for (int step : {26, 28}) guide->loadStep("77", 0, step);
        addToScene(guide, 10001)->beginShow();
    }

private:
    static constexpr CCRect View{0, 0, 800, 385};

    static const auto& fields() { return G::s_worldCityFightBattleFieldInfo.fields; }
    static std::vector<std::vector<std::string>> rowsOfFields() {
        std::vector<std::vector<std::string>> rows;
        for (const WorldCityBattleFieldInfo& field : fields()) {
            const WorldCityInfo* known = city(field.cityId);
            // A city without a record and a lord without a name both end up as an empty string
            // here, which the row replaces with the same substitute text.
            const std::string owner = known ? lordName(known->ownerLord) : "";
            rows.push_back({cityName(field.cityId), lordName(field.attackerLord),
                            owner.empty() ? game_str("worldfight.label.text132") : owner, to_str(field.count)});
        }
        return rows;
    }
    // Rows go down from the top at y = -27, -82, -137 and so on. The returned height has to use
    // the same step of 55, so three rows give 165.
    CCSize addFields(CCNode* top) {
        auto* menu = add(top, make<ListMenu>(View), {}, 1);
        const auto rows = rowsOfFields();
        for (size_t i = 0; i < rows.size(); ++i) {
            const float y = -27 - 55 * float(i);
            addSized(top, i % 2 ? "UI/a/a544_6.png" : "UI/a/a544_5.png", {767, 53}, {400, y});
            addCells(add(top, make<CCNode>(), {0, y}), rows[i], 75, 127, 18);
            // Takes the id from the fields by the index of the row. This holds because
            // rowsOfFields adds exactly one row per field in the same order, so a filter or a sort
            // there would attach buttons to the wrong city.
            addButtons(menu, fields()[i].cityId, y);
        }
        return {800, 55 * float(rows.size())};
    }
    void addButtons(CCMenu* menu, uint32_t id, float y) {
        // The handlers keep the id by value, so they don't depend on the field list, which may
        // have changed by the time of the click.
        addTextBtn(menu, {int(id), "c47", "worldfight.label.text131", {583, y}}, [this, id] {
            addToScene(make<WarFightCityInfo>(id, true));
            removeFromParent();
        });
        addTextBtn(menu, {int(id), "c47", "worldfight.label.text28", {710, y}}, [this, id] {
            CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(id));
            removeFromParent();
        });
    }
};
static const DialogTab<WarFightBattleFiledInfo> NAMELESS{Tab::WarBattlefields};
