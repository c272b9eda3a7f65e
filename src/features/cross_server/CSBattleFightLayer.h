// The map of the battle between servers. `G::s_csMapCells` holds the number of armies on each tile.
#pragma once
#include "engine/lastTouch.h"
#include "features/cross_server/CSBattle.h"
#include "ui/DoubleTap.h"
#include "ui/ScreenMedia.h"

class CCLabelBMFont;
class CCLayerPanZoom;
class CSBattleInfoAndMenuLayer;
class PromptReader;

class CSBattleFightLayer : public CCLayer, public Widgets {
public:
    explicit CSBattleFightLayer(int mapNo);
    void setInfoLayer(CSBattleInfoAndMenuLayer* layer) { m_infoLayer = layer; }
    void onEnter() override;
    void onExit() override;

    const CSBattle::Field& field() const { return m_field; }
    Tile selfTile() const { return m_self; }
    bool isTileGridReady() const { return !m_grounds.empty(); }

    void moveTo(int mapNo, Tile tile);
    // Selects a skill that the player owns, or deselects it if it is already selected. Some skills are used at once,
    // others wait for a target.
    void chooseSkill(CSBattle::Skill skill);
    void useSkill(CSBattle::Skill skill, std::optional<Tile> target = std::nullopt);
    void buySkill(CSBattle::Skill skill);  // doesn't repeat a purchase that is under way
    static bool isBuyingSkill();           // true while any skill is being bought

private:
    struct Army {
        CCSprite* sprite = nullptr;
        CCLabelBMFont* label = nullptr;
        const char* frame = nullptr;
        uint32_t count = 0;
    };
    struct Ground {
        CCMenuItem* button;
        CCSprite *walkMark, *attackMark;
        Army army;
    };
    struct Pass {
        const CSBattle::Field::Gate* gate;
        CCMenuItem* button;
        Army beyond;
    };
    struct Marker {
        Arrow kind = Arrow::Blocked;
        CCSprite* sprite = nullptr;
    };

    // The map
    void preloadRes(float);
    bool hasFullMap() const;
    void showBackground();
    void downloadListener(float);
    void loadMapInfo();
    void addGateAnimation(Tile pass, int toMapId);
    void getInitArmyFormation();

    // Armies, moves, and the marks on the map
    Army addArmy(Tile tile, int z);
    static void showArmy(Army& army, int country, uint32_t count, bool isOnWater);
    void showArmies();
    void showMarkers();
    void showArrows(bool areShown);
    void showTaskGoods(bool areShown);
    bool isAiming() const { return m_armed != CSBattle::NoSkill; }
    bool refusesAsResting() const;
    void menuItemCallback(Tile tile);
    void menuGatesCallback();
    void positionArrived();
    void selfRunAnimation(Tile from);
    void selfMoveEnd();
    void followInfoTask();

    // Skills
    void arm(CSBattle::Skill skill);
    bool refusesHere(CSBattle::Skill skill) const;
    void skillUsed();
    void skillBought();

    // Messages to and from the server
    void listen();
    void watchFlags(float);
    void sendRankPackagePer60s(float);
    void sendFirstRankPackage(float);
    void tellFight();
    void tellNewMaster();

    const CSBattle::Field m_field;
    std::string m_backKey;
    std::optional<SheetInUse> m_backSheet;
    CSBattleInfoAndMenuLayer* m_infoLayer = nullptr;
    PromptReader* m_reader;
    CCLayerPanZoom* m_mapNode = nullptr;
    CCMenu* m_mapMenu = nullptr;
    CCSprite *m_mapBg = nullptr, *m_circle = nullptr, *m_walker = nullptr, *m_goods = nullptr, *m_quickWalk = nullptr;
    std::vector<Ground> m_grounds;
    std::vector<Pass> m_passes;
    Marker m_markers[Tile::Directions];
    Tile m_self, m_suddenAttackTarget, m_fireBurnTarget;
    int m_goodsShown = 0;
    CSBattle::Skill m_armed = CSBattle::NoSkill;     // the skill that waits for its target
    CSBattle::Skill m_selected = CSBattle::NoSkill;  // the skill that the player has chosen
    double m_awaitsFireUntil = 0;                    // end of the wait for the damage of FireBurn, which may never come
    DoubleTap m_taps{DoubleTapSeconds};
};
