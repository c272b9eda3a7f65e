// The tab that lists the player's bases.
#include "config/lookups/battleMaps.h"
#include "config/lookups/entries.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightPage.h"
#include "features/war_fight/WarFightPlots.h"
#include "state/war_fight.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;
using namespace WarFight;

// Shows one row of facts per base, with a button to give the base up. The list follows factsOfAll,
// which collects the same facts that addBases draws. The page stores nothing itself: rows and
// checks read the shared state each time.
class WarFightBaseInfo : public Page {
public:
    WarFightBaseInfo() {
        addTitles(addSized(this, "UI/a/a544_1.png", {767, 52}, {400, 410}), 50, {60, 167, 274, 381, 488, 595, 702}, 26,
                  16);
        ScrollList::addTo(this, {0, 12, 800, 372}, [this](ScrollList& list, CCNode* top) {
            return addBases(list, top);
        })->follow(factsOfAll);

        // This return ends the constructor on later visits, so anything that must happen on each
        // visit has to stand above it.
        if (!CCNewBieGuide::takeFirstVisit("77", 3)) return;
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
    static const auto& bases() { return G::s_worldCityBaseInfo.bases; }
    static std::vector<Pieces> factsOfAll() {
        std::vector<Pieces> rows;
        for (const WorldCityBaseInfo& one : bases()) rows.push_back(factsOf(one));
        return rows;
    }
    CCSize addBases(ScrollList& list, CCNode* top) {
        float y = 0;
        for (size_t i = 0; i < bases().size(); ++i) {
            // Each row takes 53, and y is the top edge of the next one. Three bases leave y at
            // -159, so the content is reported as 159 high.
            CCSprite* row = addSized(top, i % 2 ? "UI/a/a544_6.png" : "UI/a/a544_5.png", {767, 53}, {400, y - 27});
            // The columns must match the titles: six facts run from 60 to 60 + 5 * 107 = 595, and
            // the button takes the seventh place at 702.
            for (float x = 60; const auto& [text, color] : factsOf(bases()[i])) {
                addLabel(row, text, {x, 26.5f}, color);
                x += 107;
            }
            // The city id is copied into the callback, because an index into the bases could point
            // to another base after an update.
            addTextBtn(add(row, make<MyMenu>()), {0, "c208", "worldfight.label.text57", {702, 26.5f}, Cream, 16},
                       list.inView([this, id = bases()[i].cityId] { giveUpBase(id); }));
            y -= 53;
        }
        return {800, -y};
    }
    static Pieces factsOf(const WorldCityBaseInfo& one) {
        const CCXMLData place = CCDataTools::getWorldMapCityItem(int(one.cityId));
        const WorldCityInfo* known = city(one.cityId);
        std::string yield;
        // The yield depends on the city's defence, so it stays empty when the city's entry or its
        // current state can't be found.
        if (place && known) {
            yield = to_str(yieldOf(place, CCDataTools::getWorldMapCityResItem(int(one.pointId)), known->defence));
            // A harvested city shows its yield a second time as a bonus: 120 becomes "120(+120)".
            if (Plots::isHarvested(one.cityId)) yield += "(+" + yield + ")";
        }
        Piece state = stateOf(known && known->inBattle);
        // A scourge takes the place of the battle state in the last column. If the event has no
        // type, -1 is used for the lookup.
        if (const auto* scourge =
                findIn(G::s_worldCityScourgeInfo.scourges, &WorldCityScourgeInfo::cityId, one.cityId)) {
            const int type = CCDataTools::getScourgeEventInfoById(int(scourge->eventId)).number("scourgeType", -1);
            state = {CCDataTools::getScourgeTypeInfoById(type).text("name"), White};
        }
        // The order of these six pieces is the order of the columns, so it has to change together
        // with the titles. The current defence of the city is preferred, and the value in the base
        // record is used only when the city isn't known.
        return {{place.text("name"), White},
                {yield, White},
                {to_str(one.baseCount), White},
                {to_str(one.armyCount), White},
                place ? defenceOf(known ? known->defence : one.defence, place.number("defend")) : Piece("", White),
                state};
    }
    void giveUpBase(uint32_t cityId) {
        const auto drop = [this, cityId] {
            if (!base(cityId)) return;  // the player lost the base while the question was open
            // The last base can't be given up. The count is taken after the answer, since bases
            // may have been lost while the question was open.
            if (bases().size() <= 1) return refuse("worldfight.label.text59");
            order(*this, Packet_C2S_WorldCityBaseDrop{cityId}, {S_2_C_WORLD_CITY_DROP_BASE_NOTIFY}, [] {});
        };
        ask(game_str("worldfight.label.text58"), drop, 50);
    }
};
// Ties the class to the WarBases tab. It has to follow the class, which is declared nowhere else
// in this file.
static const DialogTab<WarFightBaseInfo> NAMELESS{Tab::WarBases};
