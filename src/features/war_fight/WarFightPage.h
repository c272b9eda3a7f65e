// The base class for the tabs of the war, like the lists of armies and bases. Also helpers for tabs and dialogs.
#pragma once
#include "features/war_fight/WarFight.h"
#include "net/Mark.h"
#include "ui/CCDialogBase1.h"

namespace WarFight {

class Page : public CCDialogBase1 {
public:
    explicit Page(bool asksForGenerals = true);
    // The page that `chooseCity` has hidden, or null.
    static Page* hidden() { return s_hidden && !s_hidden->isVisible() ? s_hidden.get() : nullptr; }

protected:
    void chooseCity(const std::vector<int>& cityIds, Callback<int> chosen);
    static void endChoice();
    // Adds the titles of a table's columns. Their text keys are numbered consecutively from `firstKey`.
    void addTitles(CCNode* bar, int firstKey, const std::vector<float>& xs, float y, float size);
    // Adds the texts of a table's row at equal distances. An empty text leaves its column free.
    void addCells(CCNode* row, const std::vector<std::string>& texts, float x, float step, float size = 16);

private:
    static inline Weak<Page> s_hidden;
};

std::string numberedText(int64_t number);
// Shows a toast with the reason for which the server has refused the last request.
void tellRefusal();
// Sends a request that the server may refuse. `done` runs after one of `replies` or after the error message, whose
// reason is shown to the player.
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
// The yield of a resource point while the wall of its city has this `defence`.
int32_t yieldOf(const CCXMLData& city, const CCXMLData& point, int32_t defence);
// Empty if no road leads to `toCity` through cities of the player's lord, or if the road is too long for the message.
std::optional<Protocol::WorldCityRoute> routeBetween(uint32_t fromCity, uint32_t toCity);
// Adds the picture of a city. Returns null if the table names none.
CCSprite* addCityIcon(CCNode* parent, uint32_t cityId, CCPoint at);

// The background of a row in the tables of armies, reserves and reports. `hasBar` highlights it.
CCSprite* makeStripe(size_t index, bool hasBar);
// Remembers the chosen row of a table. That row is disabled, which highlights it.
class RowChoice {
public:
    void choose(CCMenuItem* row);
    // Call this after the rows have been rebuilt. Chooses the same id again, or the first row if that id is gone.
    void chooseAgain(const std::vector<CCMenuItem*>& rows);
    uint32_t id() const { return m_row ? uint32_t(m_row->getTag()) : 0; }

private:
    Weak<CCMenuItem> m_row;
};
// The buttons in a scrolling list. They swallow their touches, and ignore touches outside the visible part `view`.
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
// The food that an army or reserve is worth: 500, and the price of its current levels. `army` may be null.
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
    // Returns the army's win level or the level of one of its boosts, depending on `kind`.
    int32_t level() const;
};
CCMenuItem* addGoldToggle(Dialog& dialog, CCMenu* menu, CCPoint at, Callback<CCObject*> pressed);

}  // namespace WarFight
