// The tab that lists the cities which are fought for.
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "features/war_fight/WarFightCityInfo.h"
#include "features/war_fight/WarFightTab.h"
#include "state/world_war.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

class WarFightBattleFiledInfo : public Tab {
public:
    WarFightBattleFiledInfo() {
        addTitles(addSized(this, "UI/a/a544_1.png", {767, 52}, {400, 410}), 60, {60, 187, 314, 441, 568, 695}, 26, 16);
        showFields();
        schedule(&WarFightBattleFiledInfo::showFields, 1);

        if (!CCNewBieGuide::isFirstVisit()) return;
        auto* guide = make<CCNewBieGuide>(true);
        for (int step : {26, 28}) guide->loadStep("77", 0, step);
        addToScene(guide, 10001)->beginShow();
    }

private:
    static constexpr CCRect View{0, 0, 800, 385};

    // Battles begin and end while he looks at them.
    void showFields(float = 0) {
        const auto& fields = G::s_worldCityFightBattleFieldInfo.fields;
        std::vector<std::vector<std::string>> rows;
        for (const WorldCityBattleFieldInfo& field : fields) {
            const WorldCityInfo* known = city(field.cityId);
            const std::string owner = known ? lordName(known->ownerLord) : "";
            rows.push_back({cityName(field.cityId), lordName(field.attackerLord),
                            owner.empty() ? game_str("worldfight.label.text132") : owner, to_str(field.count)});
        }
        if (m_list && rows == m_rows) return;
        m_rows = std::move(rows);
        if (m_list) m_list->removeFromParent();
        m_list = ScrollList::addTo(this, View, [&](ScrollList&, CCNode* top) {
            auto* menu = add(top, make<ListMenu>(View), {}, 1);
            for (size_t i = 0; i < fields.size(); ++i) {
                const float y = -27 - 55 * float(i);
                addSized(top, i % 2 ? "UI/a/a544_6.png" : "UI/a/a544_5.png", {767, 53}, {400, y});
                addCells(add(top, make<CCNode>(), {0, y}), m_rows[i], 75, 127, 18);
                addButtons(menu, fields[i].cityId, y);
            }
            return CCSize{800, 55 * float(fields.size())};
        });
    }
    void addButtons(CCMenu* menu, uint32_t id, float y) {
        addTextBtn(menu, {int(id), "c47", "worldfight.label.text131", {583, y}}, [this, id] {
            addToScene(make<WarFightCityInfo>(id, true));
            removeFromParent();
        });
        addTextBtn(menu, {int(id), "c47", "worldfight.label.text28", {710, y}}, [this, id] {
            CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(id));
            removeFromParent();
        });
    }

    std::vector<std::vector<std::string>> m_rows;
    ScrollList* m_list = nullptr;
};
static const DialogTab<WarFightBattleFiledInfo> NAMELESS{56};
