// The tab of the reserves. When the player dismisses an army, a reserve can take its place.
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightCreateArmy.h"
#include "features/war_fight/WarFightMaxComfirm.h"
#include "features/war_fight/WarFightOperationDialog.h"
#include "state/war_fight.h"
#include "state/WorldWar.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;
using namespace WarFight;

// Keeps two independent selections. The highlighted row, held by m_choice, is the army that
// Dismiss sends away, while the tick boxes decide which armies Move sends. Boosts and Wins use
// neither and look at all reserves. Both selections are restored whenever the list is rebuilt.
class WarFightReserveArmyInfo : public Page {
public:
    WarFightReserveArmyInfo() {
        CCSprite* bar = addSized(this, "UI/a/a547.png", {640, 53}, {470, 406});
        addLabel(bar, game_str("worldfight.label.text68"), {320, 43}, White, 15);
        addTitles(bar, 69, {70, 143, 216, 289, 362, 435, 508}, 13, 15);
        addSized(this, "UI/a/a547_4.png", {148, 315}, {72, 240});
        // The list follows the same texts that its rows display, so a change in what is shown
        // leads to new rows.
        ScrollList::addTo(this, View, [this](ScrollList& list, CCNode* top) {
            return addReserves(list, top);
        })->follow(rowsOfReserves);
        auto* menu = add(this, make<MyMenuNotPass>());
        addTextBtn(menu, {Create, "c48", "worldfight.label.text105", {200, 40}});
        addTextBtn(menu, {Dismiss, "c47", "worldfight.label.text106", {310, 40}});
        addTextBtn(menu, {Move, "c47", "worldfight.label.text78", {420, 40}});
        addTextBtn(menu, {Wins, "c47", "worldfight.label.text101", {630, 40}});
        addTextBtn(menu, {Boosts, "c47", "worldfight.label.text102", {740, 40}});
        addLabel(this, game_str("worldfight.label.text107"), {525, 40}, Straw, 18);
        m_chooseAll = addCheckBox(*this, menu, {ChooseAll, TickBox, "", {170, 395}});
        m_chooseAll->setScale(0.7f);

        // From the second visit on, the constructor ends here. Whatever the page needs on each
        // visit must stand above this line.
        if (!CCNewBieGuide::takeFirstVisit("77", 19)) return;
        auto* guide = make<CCNewBieGuide>(true);
        for (int step : {19, 20, 21}) guide->loadStep("77", 0, step);
        guide->showRect({480, 455}, 1.2f, 0.5f, true);
        guide->showJT({480, 430}, 180);
        addToScene(guide, 10001)->beginShow();
    }

private:
    enum { Create = 1, Dismiss, Boosts, Wins, Move, ChooseAll };
    static constexpr CCRect View{0, 84, 800, 300};
    static constexpr Frames TickBox{"c206_1.png", "c206_1.png"};
    static const auto& reserves() { return G::s_worldCityReserveArmyInfo.armies; }

    // The order of the cells must match the titles of the columns. addReserve() also relies on the
    // target city being cell 5.
    static std::vector<std::vector<std::string>> rowsOfReserves() {
        std::vector<std::vector<std::string>> rows;
        for (const WorldCityReserveArmyInfo& one : reserves())
            rows.push_back({one.armyName.str(), cityName(one.cityId), to_str(one.attributes[0]),
                            to_str(one.attributes[1]), to_str(one.attributes[2]), cityName(one.targetCityId),
                            injuryName(one.injury)});
        return rows;
    }
    CCSize addReserves(ScrollList& list, CCNode* top) {
        // Reads the ticks from the old boxes before m_ticks is cleared. They are remembered by
        // army id, not by row, so they stay with their armies when a dismissal moves the rows up.
        const std::vector<uint32_t> ticked = tickedReserves();
        m_ticks.clear();
        auto* menu = add(top, make<MyMenu>());
        const auto choose = list.inView([this](CCObject* row) { m_choice.choose(static_cast<CCMenuItem*>(row)); });
        const auto texts = rowsOfReserves();
        std::vector<CCMenuItem*> rows;
        for (size_t i = 0; i < texts.size(); ++i) {
            rows.push_back(
                make<CCMenuItemSprite>(makeStripe(i, false), makeStripe(i, true), makeStripe(i, true), choose));
            addReserve(reserves()[i].armyId, texts[i], add(menu, rows[i], {470, -32 - 59 * float(i)}));
        }
        // Choice and ticks can be restored only now, when all new rows and boxes exist.
        m_choice.chooseAgain(rows);
        for (const CCMenuItem* box : m_ticks) tick(box, std::ranges::count(ticked, uint32_t(box->getTag())) > 0);
        // Each row takes 59, so 5 rows make the list 295 high, with their centres running from -32
        // to -268.
        return {800, 59 * float(rows.size())};
    }
    void addReserve(uint32_t id, std::vector<std::string> cells, CCMenuItem* row) {
        row->setTag(int(id));
        // Empties the cell before addCells() draws the row, or the city's name would appear
        // beneath the button as well.
        const std::string target = std::exchange(cells[5], "");  // this cell gets a button
        addCells(row, cells, 70, 73);
        auto* menu = add(row, make<ListMenu>(View));
        // An army without a target gets eight spaces, because an empty label would leave no area
        // to tap.
        auto* label = make<CCLabel>(target.empty() ? std::string(8, ' ') : "  " + target + "  ", 16.f);
        add(menu, make<CCMenuItemLabel>(label, Callback<CCObject*>([this, id] { chooseTarget(id); })), {430, 29.5f});
        addTextBtn(menu, {int(id), "c65", "worldfight.label.text80", {582, 29.5f}, Cream, 16},
                   [id] { WarFightOperationDialog::open(id, true); });
        // Each box toggles itself through its callback and doesn't reach OnClick(). Its tag is the
        // army's id, from which tickedReserves() builds its result.
        m_ticks.push_back(addCheckBox(*this, menu, {int(id), TickBox, "", {22, 29.5f}}, [](CCObject* sender) {
            const auto* box = static_cast<CCNode*>(sender);
            tick(box, !isTicked(box));
        }));
    }

    void OnClick(int tag) override {
        switch (tag) {
            case Create: return WarFightCreateArmy::open(0, true, nullptr);
            case Dismiss: return dismiss();
            case Boosts:
            case Wins: return buyForAll(tag == Boosts);
            case Move: return moveTicked();
            case ChooseAll:
                // Toggles the box itself first and then copies its new state to all rows, so a
                // mixture of ticks becomes uniform with one tap.
                tick(m_chooseAll, !isTicked(m_chooseAll));
                for (const CCMenuItem* box : m_ticks) tick(box, isTicked(m_chooseAll));
        }
    }
    // Adds up the missing levels of all reserves, whether ticked or not. If three armies lack 0, 2
    // and 1, the sum of 3 opens the purchase. A sum of 0 is refused, with a different text for
    // each kind.
    void buyForAll(bool boosts) {
        if (reserves().empty()) return toast(game_str("worldfight.label.text313"), Yellow);
        int64_t lacking = 0;
        for (const WorldCityReserveArmyInfo& one : reserves()) lacking += levelsLacking(one, boosts);
        if (lacking <= 0) return refuse(boosts ? "worldfight.label.text252" : "worldfight.label.text253");
        WarFightMaxComfirm::open(true, boosts ? FirstBoost : WinLevel);
    }
    void dismiss() {
        // The id is fixed before the question appears, so choosing another row meanwhile doesn't
        // change which army is dismissed. An id of 0 means that no row is chosen.
        const uint32_t id = m_choice.id();
        if (!id) return;
        const auto sendAway = [this, id] {
            request(Packet_C2S_WorldCityReserveArmyDismiss{id}, {S_2_C_WORLD_CITY_RESERVE_ARMY_DISMISS}, [] {});
        };
        ask(sendAway, 50)->setStr(game_str("worldfight.label.text104", generalName(id), worthOf(reserve(id))));
    }

    // Leaves out boxes whose army is no longer in the reserve. moveTicked() depends on this when
    // it reads the first army without a check.
    std::vector<uint32_t> tickedReserves() const {
        std::vector<uint32_t> ids;
        for (const CCMenuItem* box : m_ticks)
            if (isTicked(box) && reserve(uint32_t(box->getTag()))) ids.push_back(uint32_t(box->getTag()));
        return ids;
    }
    void moveTicked() {
        m_moving = tickedReserves();
        if (m_moving.empty()) return refuse("worldfight.label.text395");
        // The cities on offer are those within reach of the first ticked army. The others may
        // stand elsewhere, so sendTo() looks for a route for each one.
        chooseCity(CCDataTools::getCanMovetoCities(int(reserve(m_moving[0])->cityId)),
                   {this, &WarFightReserveArmyInfo::askToMove});
    }
    // A city without a name counts as no choice: the page becomes visible again and nothing is
    // sent.
    void askToMove(int cityId) {
        endChoice();
        const std::string name = cityName(uint32_t(cityId));
        if (name.empty()) return setVisible(true);
        ask([this, cityId] { sendTo(uint32_t(cityId), Quietly); }, 50)
            ->setStr(game_str("worldfight.label.text183", name));
    }
    // Moves this one army and ignores the ticks. The army is looked up again, since it may have
    // left the reserve after its row was built.
    void chooseTarget(uint32_t id) {
        if (!reserve(id)) return;
        const std::vector<int> cities = CCDataTools::getCanMovetoCities(int(reserve(id)->cityId));
        if (cities.empty()) return refuse("worldfight.label.text330");
        m_moving = {id};
        chooseCity(cities, {this, &WarFightReserveArmyInfo::onChooseToMove});
    }
    void onChooseToMove(int cityId) {
        endChoice();
        setVisible(true);
        sendTo(uint32_t(cityId), WithIndicator);
    }
    // Sends one packet for each army that still exists and has a route. If one of three has none,
    // two packets leave and the player is told that not all could go. If none was sent, there is
    // no answer to wait for, so the page is just shown again.
    void sendTo(uint32_t cityId, Waiting how) {
        size_t sent = 0;
        for (const uint32_t id : m_moving) {
            const WorldCityReserveArmyInfo* one = reserve(id);
            const auto route = one ? routeBetween(one->cityId, cityId) : std::nullopt;
            if (!route) continue;
            send(Packet_C2S_WorldCityReserveArmyEdit{id, one->cityId, cityId, *route});
            ++sent;
        }
        if (sent < m_moving.size()) refuse("worldfight.label.text330");
        if (sent == 0) return setVisible(true);
        await({S_2_C_WORLD_CITY_RESERVE_ARMY_EDIT}, &WarFightReserveArmyInfo::moved, how);
    }
    void moved() {
        toast(game_str("worldfight.label.text396"), Red);
        removeFromParent();
    }

    RowChoice m_choice;
    CCMenuItem* m_chooseAll;
    std::vector<CCMenuItem*> m_ticks;
    // Filled before the player chooses a city and read by sendTo() afterwards. It holds ids
    // instead of pointers, because the reserves may change in the meantime.
    std::vector<uint32_t> m_moving;
};
static const DialogTab<WarFightReserveArmyInfo> NAMELESS{Tab::WarReserves};
