// The map of a city battle. The figures follow the players' positions in `G::s_cityBattleFormation`.
#pragma once
#include <list>

#include "features/city_battle/CityBattle.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;
class CCLayerPanZoom;
class CityBattleMenuLayer;

class CityBattleFightLayer : public CCLayer, public Widgets {
public:
    static constexpr const char* Sheets =
        "Image/CityBattle/"
        "{GZ001,GZ002,GZ003,GZ004,GZ005,GZ006,GZ007,GZ008,GZ009,ZD101,ZD102,ZD103,ZD104,ZD105,ZD201,ZD202,ZD203,ZD204,"
        "ZD205,citybattle_zd}.plist";

    CityBattleFightLayer();
    void setMenuLayer(CityBattleMenuLayer* menu) { m_menuLayer = menu; }
    void onEnter() override;
    void onExit() override;

    void testClick(Tile tile);
    void moveBackHome();
    void attackCamp(Tile tile);
    void upLvlSoilder();
    void allowRequests() { m_isWaiting = false; }
    CityBattleMenuLayer* menuLayer() const { return m_menuLayer; }

private:
    struct Ground {
        CCMenuItem* button = nullptr;
        CCSprite* fog = nullptr;
        int sight = 0;  // number of figures, gates and camp tiles of the player's side that see this tile
        bool isMovable = false, isWater = false, isEnemyCamp = false;
    };
    struct Figure {
        CCSprite *node, *picture;  // the same sprite, except for the player's own figure
        Tile tile;
        int side, level, facing;
    };
    struct Gate {
        int id;
        Tile tile;
        bool isOwn, stands;
        CCNode* item;
        CCLabelBMFont* health;
    };
    struct Robber {
        int id;
        Tile tile;
        std::string key;
        CCSprite* sprite;
    };
    // What happens if the player taps a tile next to his figure.
    enum class Step { None, Walk, OnRobber, OnEnemy, OnGate, OnCamp };
    struct Marker {
        Tile tile;
        Step step = Step::None;
        CCSprite* arrow = nullptr;
    };

    // The map
    void addMap();
    void addGrounds();
    void addRobbers();
    void addFigures();
    void addGates();
    void addCamps();
    void showOwnFigure();
    Ground& ground(Tile tile) { return m_grounds[CityBattle::Grid.indexOf(tile)]; }
    bool isOwnSide(int side) const { return (side == 1) == m_isFirstSide; }
    const Gate* enemyGateOn(Tile tile) const;
    const Robber* robberOn(Tile tile) const;

    // Fog and arrows
    void changeSight(Tile centre, int by, int rings = 1);
    void showWhatIsSeen();
    Step stepOn(Tile tile);
    void addMyPosDirect();
    void removeMyPosDirect();

    // Figures
    void playerMoveListener();
    void walk(size_t index, Tile to);
    void walkEnded(size_t index);
    void dress(const Figure& figure, bool walks);
    void playerShapeChangeListener();

    // Requests to the server, and its notices
    bool refusesAsResting() const;
    bool isBusy() const;
    void answered();
    void returnToCamp();
    void campAttacked(int64_t healthBefore);
    int64_t campHealth() const;  // of the enemy's camp
    void tellCoinGain();
    void tellDamage();
    void myBattleListener();
    void gameGateListener();
    void robberStatusListener();
    void showGates();
    void showCamps();
    void toldAnew();
    void battleEnded();

    std::list<SheetInUse> m_sheets;
    CCLayerPanZoom* m_panZoom = nullptr;
    std::vector<Ground> m_grounds;
    std::vector<Figure> m_figures;  // in the order of `s_cityBattleFormation.players`
    Figure* m_self = nullptr;       // null if the player doesn't take part
    std::vector<Gate> m_gates;
    std::vector<Robber> m_robbers;
    Marker m_markers[Tile::Directions];
    CCLabelBMFont* m_campLabels[2]{};
    CityBattleMenuLayer* m_menuLayer = nullptr;
    bool m_isFirstSide = true, m_isWaiting = false;
};
