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
        ScrollList::addTo(this, View, [this](ScrollList&, CCNode* top) {
            auto* menu = add(top, make<ListMenu>(View), {}, 1);
            const auto& fields = G::s_worldCityFightBattleFieldInfo.fields;
            for (size_t i = 0; i < fields.size(); ++i) {
                const float y = -27 - 55 * float(i);
                addSized(top, i % 2 ? "UI/a/a544_6.png" : "UI/a/a544_5.png", {767, 53}, {400, y});
                addField(top, menu, fields[i], y);
            }
            return CCSize{800, 55 * float(fields.size())};
        });

        static bool isDue = true;
        if (!CCNewBieGuide::isFirstVisit(isDue)) return;
        auto* guide = make<CCNewBieGuide>(true);
        for (int step : {26, 28}) guide->loadStep("77", 0, step);
        addToScene(guide, 10001)->beginShow();
    }

private:
    static constexpr CCRect View{0, 0, 800, 385};

    void addField(CCNode* top, CCMenu* menu, const WorldCityBattleFieldInfo& field, float y) {
        const uint32_t id = field.cityId;
        const std::string owner = city(id) ? lordName(city(id)->ownerLord) : "";
        addCells(add(top, make<CCNode>(), {0, y}),
                 {cityName(id), lordName(field.attackerLord),
                  owner.empty() ? game_str("worldfight.label.text132") : owner, to_str(field.count)},
                 75, 127, 18);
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
static const DialogTab<WarFightBattleFiledInfo> NAMELESS{56};
