// The pages of the war's tab dialog, their tables, and the prices of an army's levels.
#pragma once
#include "features/war_fight/WarFight.h"
#include "net/takeMark.h"
#include "state/income_finder.h"
#include "ui/CCDialogBase1.h"

namespace WarFight {

class Page : public CCDialogBase1 {
public:
    explicit Page(bool asksForGenerals = true);
    // The one that has hidden itself for a choice on the map, or null.
    static Page* hidden() { return s_hidden && !s_hidden->isVisible() ? s_hidden.get() : nullptr; }

protected:
    void chooseCity(const std::vector<int>& cityIds, Callback<int> chosen);
    static void endChoice();
    // The titles of columns, whose keys are numbered one after the other.
    void addTitles(CCNode* bar, int firstKey, const std::vector<float>& xs, float y, float size);
    // Texts at equal steps. Empty ones leave their place free.
    void addCells(CCNode* row, const std::vector<std::string>& texts, float x, float step, float size = 16);

private:
    static inline Weak<Page> s_hidden;
};

std::string numberedText(int64_t number);
// Says why the server has just refused something.
void tellRefusal();
// Sends what the server may refuse, which it says by any of these replies or by an error. `done` follows either.
template <class Message>
void order(Widgets& screen, const Message& message, std::vector<uint32_t> replies, Callback<> done) {
    replies.push_back(S_2_C_WORLD_CITY_ERRINFO);
    Awaited answer(std::move(replies));
    answer.isOneEnough = true;
    screen.request(message, std::move(answer), [done] {
        if (takeMark(S_2_C_WORLD_CITY_ERRINFO)) tellRefusal();
        done();
    });
}
std::string generalName(uint32_t generalId);
std::string injuryName(uint32_t injury);
inline int64_t food() { return G::s_worldCityPlayerInfo.food; }
inline int64_t purse(bool withGold) { return withGold ? gold() : food(); }
// What a resource point brings while the wall of its city has this strength.
int32_t yieldOf(const CCXMLData& city, const CCXMLData& point, int32_t defence);
// Nothing where no road leads through the lord's cities, or where it is too long to be sent.
std::optional<Protocol::WorldCityRoute> routeBetween(uint32_t fromCity, uint32_t toCity);
// The frame of a city's picture, or nothing.
CCSprite* addCityIcon(CCNode* parent, uint32_t cityId, CCPoint at);

// A row of the tables of armies and reports.
CCSprite* makeStripe(size_t index, bool hasBar);
// The chosen one of some rows is the disabled one.
class RowChoice {
public:
    void choose(CCMenuItem* row);
    // Of rows that are built anew: the same, or the first where that one has gone.
    void chooseAgain(const std::vector<CCMenuItem*>& rows);
    uint32_t id() const { return m_row ? uint32_t(m_row->getTag()) : 0; }

private:
    Weak<CCMenuItem> m_row;
};
// Buttons in a list that keep their touches to themselves, but only while they can be seen.
class ListMenu : public MyMenuNotPass {
public:
    explicit ListMenu(CCRect view) : m_view(view) {}
    bool ccTouchBegan(CCTouch* touch) override;

private:
    const CCRect m_view;
};

// `kind` is an `ArmyStatusKind`.
inline int32_t levelOf(const auto& army, int kind) {
    return kind == Protocol::WinLevel     ? army.winLevel
           : kind == Protocol::FirstBoost ? army.statusLevel1
                                          : army.statusLevel2;
}
inline int32_t mostLevel(int kind) { return kind == Protocol::WinLevel ? 5 : 10; }
int64_t priceOf(int kind, int64_t fromLevel, int64_t count, bool withGold);
// The food that went into it.
inline int64_t worthOf(const auto* army) {
    if (!army) return 500;
    return 500 + 100 * (int64_t(army->statusLevel1) + army->statusLevel2) +
           priceOf(Protocol::WinLevel, 1, army->winLevel - int64_t(1), false);
}
inline int64_t levelsLacking(const auto& army, bool ofBoosts) {
    return ofBoosts ? int64_t(20) - army.statusLevel1 - army.statusLevel2 : int64_t(5) - army.winLevel;
}
struct Purchase {
    bool isReserve;
    uint32_t armyId;
    int kind;
    bool withGold;
    int32_t count;

    void send(Widgets& screen, Callback<> done) const;
    int32_t level() const;  // that the army has now
};
CCMenuItem* addGoldToggle(Dialog& dialog, CCMenu* menu, CCPoint at, Callback<CCObject*> pressed);

}  // namespace WarFight
