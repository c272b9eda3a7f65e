// The map of the war for the world. It shows the cities and their battles, and the player's armies and bases.
#pragma once
#include <map>

#include "net/messages/war_fight.h"
#include "scenes/MapLayer.h"
#include "ui/ScreenMedia.h"

class MyMenu;
class WarFightUILayer;

class WarFightScene : public CCScene {
public:
    WarFightScene();
    ~WarFightScene() override;
    static bool isRunningScene();
};

class WarFightMapLayer : public MapLayer {
public:
    static constexpr CCSize Size{4000, 2400};
    static inline int32_t s_needOpenCity = 0;  // id of the city whose dialog the map opens next; 0 for none

    explicit WarFightMapLayer(CCScene* scene);
    ~WarFightMapLayer() override;
    static WarFightMapLayer* sharedFightMapLayer() { return s_shared; }  // null if there is no war map
    CCScene* scene() const { return m_scene; }
    // Forgets the state of the cities, and waits for new data from the server.
    void reloadMap();

    void centerCityById(uint32_t cityId);
    void openCityMessage(uint32_t cityId);
    void updateCityMsgInfo();
    void updateArmyInfo();
    void updateBaseInfo();
    // Moves each army whose march has ended to its target city, and informs the player.
    static void welcomeArmies();

    // The animations of plots, which are the special actions of the war.
    void cityFire(uint32_t cityId) { playOnCity(cityId, "QT055_00", 16); }
    void cityRepair(uint32_t cityId) { playOnCity(cityId, "QT056_00", 15); }
    void cityPlunder() { playOnScreen("QT059_00", 15); }
    void cityFastmove() { playOnScreen("QT057_00", 15); }
    void cityFasthealth() { playOnScreen("QT058_00", 14); }

    // Lets the player choose one of these cities. `chosen` runs at each tap on one of them. `resetMap` ends the choice.
    void chooseToCity(const std::vector<int>& cityIds, Callback<int> chosen);
    void resetMap();
    // The ids of the cities that a plot with this kind of target can be used on.
    static std::vector<int> getNowAllPath(int targetKind);

private:
    struct Marker {
        CCSprite* sprite = nullptr;
        std::string prefix;
    };
    struct City {
        CCMenuItem* item = nullptr;
        int fullDefence = 0;
        CCSprite* flag = nullptr;
        Marker battle{}, damage{};
        std::array<CCSprite*, 3> plots{};
    };

    void addCity(const CCXMLData& row);
    CCMenuItem* itemOf(uint32_t cityId) const;
    void waitPlayerInfo(float);
    void askAgain(float);  // repeats the request for the map if the server hasn't answered
    void enterWar();
    template <class Message>
    void load(
        const Message& message, uint32_t reply, Callback<> told = [] {});
    void showBases();
    void worldCityListener(float = 0);
    void updateCity(const Protocol::WorldCityInfo& city);
    void setMarker(Marker& marker, const std::string& prefix, int frames, float seconds, CCPoint at);
    void updateScourges();
    void cityItemCallback(CCObject* sender);
    void openCity(uint32_t cityId);
    void playOnCity(uint32_t cityId, const char* prefix, int frames);
    void playOnScreen(const char* prefix, int frames);
    void setChoosing(bool isChoosing);

    static inline WarFightMapLayer* s_shared = nullptr;
    const SheetInUse m_sheets[6]{SheetInUse("Image/WorldFight/warFightCity.plist"),
                                 SheetInUse("Image/WorldFight/WorldFightUIEffect.plist"),
                                 SheetInUse("Image/WorldFight/WorldFightEffects.plist"),
                                 SheetInUse("Image/WorldFight/WorldFightPlunder.plist"),
                                 SheetInUse("Image/WorldFight/WorldFightFastMove.plist"),
                                 SheetInUse("Image/WorldFight/WorldFightHealth.plist")};
    std::optional<SheetInUse> m_scourgeSheet, m_scourgeLevelSheet;
    CCScene* const m_scene;
    MyMenu* m_cityMenu;
    std::map<uint32_t, City> m_cities;
    std::array<CCSprite*, 5> m_baseMarkers, m_armyMarkers;
    std::vector<CCNode*> m_scourgeMarkers, m_chooseMarkers, m_msgMarkers;
    Weak<WarFightUILayer> m_overlay;
    std::vector<uint32_t> m_offer;  // ids of the lords on offer, and of the one whom the player deserted
    CCNode* m_chooseBar = nullptr;
    bool m_isChoosingCity = false;
    Callback<int> m_chosen;
};
