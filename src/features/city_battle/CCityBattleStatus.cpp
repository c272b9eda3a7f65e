// The players' results in the running city battle, with a tab for each side.
#include "features/city_battle/CityBattle.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "state/city_battle.h"
#include "state/isPlayer.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogViewUiExt.h"

using namespace Protocol;

// Draws the results of one side as a table, with fixed headings on the left and a scrolling column
// for each player who has a record. The page places the headings and creates the list. The list
// joins two parts of the shared battle state: the formation gives a player's name and side, and
// the situation gives his items and numbers. Headings and cells have different parents, so they
// line up only as long as both use the same heights.
constexpr CCRect PlayersView{170, 0, 600, 440};
// Row 0 is at 212 and row 4 at 44. The headings and the cells both call this, so a change moves
// them together.
constexpr float heightOfNumber(int row) { return float(212 - 42 * row); }

class CCityBattlePlayerListView : public CCDialogViewUiExt {
public:
    explicit CCityBattlePlayerListView(bool isFirstSide) : CCDialogViewUiExt(0, 0), m_isFirstSide(isFirstSide) {}

private:
    using PlayerData = Packet_S2C_CityDefenseBattleSituation::PlayerData;

    CCSize OnInit() override {
        const auto& records = G::s_cityBattleSituationInfo.players;
        const CCPoint corner = PlayersView.origin - CCPoint{20, 40 + PlayersView.size.height};
        float width = 0;
        // The columns follow the order of the formation. The width grows only for a player who is
        // shown, so skipped players leave no gap: three columns start at 0, 150 and 300, and the
        // content is 450 wide.
        for (const Player& player : G::s_cityBattleFormation.players) {
            // The id alone isn't enough for a match, because the battle can have players from
            // several servers.
            const auto isHis = [&](const PlayerData& one) {
                return one.id == player.id && one.serverId == player.serverId;
            };
            const auto record = std::ranges::find_if(records, isHis);
            if ((player.side == 1) != m_isFirstSide || record == records.end()) continue;
            fillColumn(add(m_content, make<CCNode>(), corner + CCPoint{width, 0}), player.name.str(), *record);
            width += 150;
        }
        return {width, PlayersView.size.height};
    }
    void fillColumn(CCNode* column, const std::string& name, const PlayerData& record) {
        const auto addCell = [&](float y, const std::string& text, ccColor3B color, float size = 18) {
            CCSprite* plate = addSprite(column, "UI/a/a504_2.png", {0, y}, LeftMiddle);
            addLabel(plate, text, middle(plate), color, size);
        };
        addSprite(column, "UI/a/a503.png", {0, 310}, LeftMiddle);
        // Two icons fit in a row. Items 0 to 3 go to (43, 341), (105, 341), (43, 279) and (105,
        // 279).
        for (size_t i = 0; i < record.items.size(); ++i)
            CityBattle::addItemIcon(column, record.items[i],
                                    {.scale = 0.6f, .at = CCPoint{float(43 + i % 2 * 62), float(341 - i / 2 * 62)}});
        const std::string server = record.serverId.str();
        // A player from another server gets its name in brackets before his own.
        addCell(405, isOwnServer(server) ? name : "[" + server + "]" + name, Yellow, 13);
        addCell(heightOfNumber(0), to_str(record.credit), Yellow);
        addCell(heightOfNumber(1), to_str(record.coins), {130, 255, 0});
        addCell(heightOfNumber(2), to_str(record.wins), Green);
        addCell(heightOfNumber(3), to_str(record.losses), {0, 255, 130});
        addCell(heightOfNumber(4), to_str(record.soldierLevel), CityBattle::Cyan);
    }

    const bool m_isFirstSide;
};

class CityBattleStatusPage : public CCDialogBase1 {
protected:
    explicit CityBattleStatusPage(bool isFirstSide) {
        buildWith(
            {"UI/a/a{502,503,504_2,505}.png"}, [this, isFirstSide] { build(isFirstSide); }, [] {});
    }

private:
    void build(bool isFirstSide) {
        addSprite(this, "UI/a/a502.png", {400, 220});
        addHeader(19, 405);
        addHeader(20, 310);
        // The keys end in 21 to 25, in the same order as the numbers in `fillColumn`.
        for (int row = 0; row < 5; ++row) addHeader(21 + row, heightOfNumber(row));
        auto* list = make<CCityBattlePlayerListView>(isFirstSide);
        list->setInitInfo(false, {}, PlayersView.origin, PlayersView.size, list->Horizontal);
        list->InitUi();
        addChild(list);
    }
    void addHeader(int text, float y) {
        addPlate(this, "UI/a/a505.png", {93, y}, game_str(CityBattle::numberedKey(text)), Straw);
    }
};

// `DialogTab` takes a type and no arguments for it, so each side needs its own class with a
// default constructor.
struct CCityBattleStatusLeft : CityBattleStatusPage {
    CCityBattleStatusLeft() : CityBattleStatusPage(true) {}
};
struct CCityBattleStatusRight : CityBattleStatusPage {
    CCityBattleStatusRight() : CityBattleStatusPage(false) {}
};
static const DialogTab<CCityBattleStatusLeft> NAMELESS{Tab::CityBattleLeft};
static const DialogTab<CCityBattleStatusRight> NAMELESS{Tab::CityBattleRight};
