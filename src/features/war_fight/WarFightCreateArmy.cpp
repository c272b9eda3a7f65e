/*
 * Lets the player tick generals and then raises an army or a reserve under each of them in the
 * chosen city. The rows appear once the generals are loaded. `toggle` and `menuItemChooseAll`
 * change `m_ticked`, and `showTicks` copies it to the check marks. `createArmy` takes the first
 * general from the list and sends his request; the reply runs `created`, which calls `createArmy`
 * again until the list is empty. Then the dialog closes and, if food was spent, tells its opener.
 */
#include "features/war_fight/WarFightCreateArmy.h"

#include "features/newbie_guides/CCNewBieGuide.h"
#include "net/Mark.h"
#include "net/messages/generals.h"
#include "state/war_fight.h"
#include "ui/CheckBox.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"

using namespace Protocol;
using namespace WarFight;

static const Opens<WarFightCreateArmy> NAMELESS{[] { WarFightCreateArmy::open(0, true, nullptr); }};

namespace {

constexpr int64_t FoodPerArmy = 500;
constexpr int16_t UnfitToLead = 3;

class WarFightCreateArmyChooseCity : public Dialog {
public:
    WarFightCreateArmyChooseCity(uint32_t cityId, Callback<int> picked)
        : m_cityId(int(cityId)), m_picked(std::move(picked)) {}
    void load() {
        buildWith({"UI/a/a549.png"}, {this, &WarFightCreateArmyChooseCity::build}, [this] {
            tell(game_str("worldfight.label.text31"), OneLine, 50);
            removeFromParent();
        });
    }

private:
    void build() {
        addSprite(this, "UI/a/a158.png", {400, 240});
        const CCSprite* panel = addSprite(this, "UI/a/a549.png", {400, 230});
        addLabel(this, game_str("worldfight.label.text135"), {400, 420}, Straw, 20);
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c52", "", panel->getPosition() + middle(panel)}, [this] {
            // A city id of 0 means that nothing is chosen, so the callback isn't run.
            if (m_cityId) m_picked(m_cityId);
            removeFromParent();
        });
        auto* menu = add(this, make<MyRadioMenu>(), {}, 10);
        const auto& bases = G::s_worldCityBaseInfo.bases;
        for (size_t k = 0; k < bases.size(); ++k) {
            const uint32_t id = bases[k].cityId;
            // Four bases fit in a row. The sixth one has `k` 5, so it stands in column 1 of row 1,
            // at x 330 and y 155.
            CCMenuItem* item = addTextBtn(
                menu, {int(id), {"d852.png", "d852_1.png"}, "", {185 + 145 * float(k % 4), 315 - 160 * float(k / 4)}});
            addLabel(item, cityName(id), middle(item) - CCPoint{0, 40}, Cream, 18);
            CCSprite* icon = addCityIcon(item, id, middle(item) + CCPoint{0, 10});
            // The icon becomes 75 wide whatever its picture measures. Without the check, an empty
            // picture would lead to a division by zero.
            if (icon && icon->getContentSize().width > 0) icon->setScale(75 / icon->getContentSize().width);
            if (int(id) != m_cityId) continue;
            item->selected();
            menu->setOnSelectItem(item);
        }
    }
    void OnClick(int cityId) override { m_cityId = cityId; }

    int m_cityId;
    const Callback<int> m_picked;
};

}  // namespace

void WarFightCreateArmy::open(uint32_t cityId, bool isReserve, Callback<> created) {
    auto* dialog = make<WarFightCreateArmy>(cityId, isReserve, std::move(created));
    dialog->setDialogTopTag(Tab::WarNewArmy);
    addToScene(dialog);
}
WarFightCreateArmy::WarFightCreateArmy(uint32_t cityId, bool isReserve, Callback<> created)
    : m_isReserve(isReserve), m_created(std::move(created)) {
    addTitles(addSized(this, "UI/a/a544_1.png", {767, 52}, {400, 365}), 90, {150, 260, 370, 480, 590, 700}, 26, 18);
    m_cityName = addPlate(this, "d890_3.png", {400, 410}, "", Straw);
    // A city that isn't one of the player's bases gives way to the first base. Without bases,
    // `m_cityId` stays 0 and the name stays blank.
    if (const auto& bases = G::s_worldCityBaseInfo.bases; !bases.empty())
        updateCityName(int(base(cityId) ? cityId : bases[0].cityId));
    m_count = addLabel(this, "", {40, 40}, White, 18);
    updatArmyNum();
    addLabel(this, game_str(isReserve ? "worldfight.label.text181" : "worldfight.label.text96"), {60, 40}, Straw,
             AlignLeft, 18);
    if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo{});
    // The list and the buttons are added in `loadGenerals`, so nothing can be ticked or sent
    // before the generals are there.
    when([] { return G::isloadGenerals; }, &WarFightCreateArmy::loadGenerals, Quietly);
}
void WarFightCreateArmy::loadGenerals() {
    ScrollList::addTo(this, {0, 84, 800, 255},
                      [this](ScrollList& list, CCNode* top) { return addGenerals(list, top); });
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c47", "worldfight.label.text97", {700, 40}}, {this, &WarFightCreateArmy::createArmy});
    addTextBtn(menu, {1, "c47", "worldfight.label.text135", {580, 40}}, [this] {
        addToScene(
            make<WarFightCreateArmyChooseCity>(m_cityId, Callback<int>(this, &WarFightCreateArmy::updateCityName)))
            ->load();
    });
    m_chooseAll = addCheckBox(*this, menu, {2, "c206", "", {90, 365}}, {this, &WarFightCreateArmy::menuItemChooseAll});

    if (!CCNewBieGuide::takeFirstVisit("77", 8)) return;
    auto* guide = make<CCNewBieGuide>(false);
    for (int step : {8, 9}) guide->loadStep("77", 0, step);
    guide->showRect({91, 312}, 0.5f, 0.5f, true);
    guide->showJT({91, 332}, 0);
    guide->loadStep("77", 0, 10);
    guide->showRect({700, 40}, 1.2f, 0.5f, true);
    guide->showJT({700, 65}, 0);
    add(this, guide, {}, 10001)->beginShow();
}
CCSize WarFightCreateArmy::addGenerals(ScrollList& list, CCNode* top) {
    std::vector<SGeneralInfo*> generals = G::generalList;
    // `generals` is a copy, so leaving out those who already lead an army or a reserve doesn't
    // touch the shared list.
    std::erase_if(generals, [](const SGeneralInfo* one) { return army(one->generalId) || reserve(one->generalId); });
    std::ranges::stable_sort(generals, G::generalHealthCmp);
    auto* menu = add(top, make<MyMenu>());
    for (const SGeneralInfo* one : generals) {
        const size_t k = m_rows.size();
        const auto look = [k] { return makeSized(k % 2 ? "UI/a/a544_2.png" : "UI/a/a544_3.png", {767, 59}); };
        CCSprite* pressed = look();
        addSized(pressed, "UI/a/a544_4.png", {761, 56}, middle(pressed));
        auto* row = make<CCMenuItemSprite>(look(), pressed, list.inView([this, id = one->generalId] { toggle(id); }));
        // Positions count down from the top of the list: the third row, with `k` 2, has its middle
        // at -147.
        add(menu, row, {400, -29 - 59 * float(k)});
        const auto values = attributesOf(*one);
        addCells(row,
                 {generalName(one->generalId), to_str(values[0]), to_str(values[1]), to_str(values[2]),
                  to_str(int(one->reincarnationCount)), injuryName(uint32_t(one->warWound))},
                 150, 110);
        CCSprite* box = addSpriteFrame(row, "c206_1.png", {75, 29.5f});
        m_rows.push_back({one->generalId, one->warWound != UnfitToLead, addSpriteFrame(box, "d603.png", middle(box))});
    }
    showTicks();
    return {800, 59 * float(m_rows.size())};
}
void WarFightCreateArmy::updateCityName(int cityId) { m_cityName->setString(cityName(m_cityId = uint32_t(cityId))); }
void WarFightCreateArmy::updatArmyNum() {
    m_count->setString(m_isReserve ? outOf(std::ssize(G::s_worldCityReserveArmyInfo.armies), MostReserves)
                                   : outOf(std::ssize(G::s_worldCityArmyInfo.armies), MostArmies));
}
void WarFightCreateArmy::showTicks() {
    for (const Row& row : m_rows) row.mark->setVisible(std::ranges::count(m_ticked, row.generalId) > 0);
}

// How many more generals can be ticked. Reserves have a fixed limit, but armies are limited by the
// number of bases: with 3 bases, 1 army and 1 ticked general, one place is left.
int64_t WarFightCreateArmy::freePlaces() const {
    const int64_t places = m_isReserve
                               ? int64_t(MostReserves) - std::ssize(G::s_worldCityReserveArmyInfo.armies)
                               : std::ssize(G::s_worldCityBaseInfo.bases) - std::ssize(G::s_worldCityArmyInfo.armies);
    return places - std::ssize(m_ticked);
}
void WarFightCreateArmy::toggle(uint32_t generalId) {
    // A ticked general can be unticked without conditions. As he is now left out, the tick of the
    // choose-all box goes, too.
    if (std::erase(m_ticked, generalId)) {
        tick(m_chooseAll, false);
        return showTicks();
    }
    // The food must cover the generals ticked so far and this one: with 2 ticked, the third needs
    // 1500 in all.
    if (food() < FoodPerArmy * (std::ssize(m_ticked) + 1)) return toast(game_str("worldfight.label.text320"), Yellow);
    // The id comes from a row's own button, so the search finds it and needs no null check.
    if (!findIn(m_rows, &Row::generalId, generalId)->canLead)
        return toast(game_str("worldfight.label.text350"), Yellow);
    if (freePlaces() <= 0)
        return toast(m_isReserve ? game_str("worldfight.label.text180", MostReserves)
                                 : game_str("worldfight.label.text98"));
    m_ticked.push_back(generalId);
    if (freePlaces() <= 0) tick(m_chooseAll, true);
    showTicks();
}
void WarFightCreateArmy::menuItemChooseAll() {
    const bool ticks = !isTicked(m_chooseAll);
    int64_t left = std::min(freePlaces(), food() / FoodPerArmy);
    if (ticks && left <= 0) return toast(game_str("worldfight.label.text320"), Yellow);
    tick(m_chooseAll, ticks);
    if (!ticks) m_ticked.clear();
    // A visible mark tells which rows were ticked before, as `showTicks` runs only after the loop.
    // `left--` stands last in the condition, so rows that are passed over don't use up a place.
    for (const Row& row : m_rows)
        if (ticks && row.canLead && !row.mark->isVisible() && left-- > 0) m_ticked.push_back(row.generalId);
    showTicks();
}

void WarFightCreateArmy::createArmy() {
    // Reached when the chain ends or when nothing was ticked. If no food was spent, the dialog
    // closes without running the opener's callback.
    if (m_ticked.empty()) {
        removeFromParent();
        if (m_spentFood == 0) return;
        toast(game_str("worldfight.label.text177", m_spentFood));
        return m_created();
    }
    const uint32_t generalId = m_ticked.front();
    // The general leaves the list before the server answers. A refused request is thus not
    // repeated, and the chain goes on with the next general.
    m_ticked.erase(m_ticked.begin());
    showTicks();
    G::s_armiesRaisedAt = m_cityId;
    if (m_isReserve)
        request(Packet_C2S_WorldCityReserveArmyCreate{m_cityId, generalId}, {S_2_C_WORLD_CITY_RESERVE_ARMY_CREATE},
                &WarFightCreateArmy::created);
    else
        request(Packet_C2S_WorldCityArmyCreate{m_cityId, generalId}, {S_2_C_WORLD_CITY_ARMY_CREATE},
                &WarFightCreateArmy::created);
}
void WarFightCreateArmy::created() {
    const uint32_t raised =
        m_isReserve ? G::s_worldCityReserveArmyCreate.generalId : G::s_worldCityArmyCreate.generalId;
    // Food counts as spent only if the general now has an army or a reserve. After 3 requests with
    // one refusal, the sum is 1000.
    if (army(raised) || reserve(raised)) m_spentFood += FoodPerArmy;
    updatArmyNum();
    createArmy();
}
