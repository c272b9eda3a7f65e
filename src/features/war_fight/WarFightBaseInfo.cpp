// The tab that lists the player's bases.
#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightPlots.h"
#include "features/war_fight/WarFightTab.h"
#include "state/world_war.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

class WarFightBaseInfo : public Tab {
public:
    WarFightBaseInfo() {
        addTitles(addSized(this, "UI/a/a544_1.png", {767, 52}, {400, 410}), 50, {60, 167, 274, 381, 488, 595, 702}, 26,
                  16);
        ScrollList::addTo(this, {0, 12, 800, 372}, [this](ScrollList& list, CCNode* top) {
            const auto& bases = G::s_worldCityBaseInfo.bases;
            for (size_t i = 0; i < bases.size(); ++i) {
                CCSprite* row =
                    addSized(top, i % 2 ? "UI/a/a544_6.png" : "UI/a/a544_5.png", {767, 53}, {400, -27 - 53 * float(i)});
                addBase(row, bases[i]);
                addTextBtn(add(row, make<MyMenu>()), {0, "c208", "worldfight.label.text57", {702, 26.5f}, Cream, 16},
                           list.inView([this, id = bases[i].cityId] { giveUpBase(id); }));
            }
            return CCSize{800, 53 * float(bases.size())};
        });

        static bool isDue = true;
        if (!CCNewBieGuide::isFirstVisit(isDue)) return;
        auto* guide = make<CCNewBieGuide>(false);
        for (int step : {3, 4}) {
            guide->loadStep("77", 0, step, {400, 130});
            guide->showRect({400, 353}, 10, 0.7f, false);
            guide->showJT({400, 320}, 180);
        }
        for (int step : {5, 6}) guide->loadStep("77", 0, step);
        guide->showRect({270, 455}, 1.1f, 0.6f, true);
        guide->showJT({270, 430}, 180);
        add(this, guide, {}, 10001)->beginShow();
    }

private:
    void addBase(CCNode* row, const WorldCityBaseInfo& one) {
        const CCXMLData place = CCDataTools::getWorldMapCityItem(int(one.cityId));
        const WorldCityInfo* known = city(one.cityId);
        std::string yield;
        if (place && known) {
            yield = to_str(yieldOf(place, CCDataTools::getWorldMapCityResItem(int(one.pointId)), known->defence));
            if (Plots::isHarvested(one.cityId)) yield += "(+" + yield + ")";
        }
        addCells(row, {place.text("name"), yield, to_str(one.baseCount), to_str(one.armyCount)}, 60, 107);
        if (const Piece wall = defenceOf(one.defence, place.number("defend")); place)
            addLabel(row, wall.first, {488, 26.5f}, wall.second);

        Piece state = stateOf(known && known->inBattle);
        if (const auto* scourge =
                findIn(G::s_worldCityScourgeInfo.scourges, &WorldCityScourgeInfo::cityId, one.cityId)) {
            const int type = CCDataTools::getScourgeEventInfoById(int(scourge->eventId)).number("scourgeType", -1);
            state = {CCDataTools::getScourgeTypeInfoById(type).text("name"), White};
        }
        addLabel(row, state.first, {595, 26.5f}, state.second);
    }
    void giveUpBase(uint32_t cityId) {
        const auto drop = [this, cityId] {
            if (G::s_worldCityBaseInfo.bases.size() <= 1) return toast(game_str("worldfight.label.text59"), Red);
            request(Packet_C2S_WorldCityBaseDrop{cityId}, {S_2_C_WORLD_CITY_DROP_BASE_NOTIFY}, [this] {
                WarFight::openTab("55");
                removeFromParent();
            });
        };
        ask(game_str("worldfight.label.text58"), drop, 50);
    }
};
static const DialogTab<WarFightBaseInfo> NAMELESS{55};
