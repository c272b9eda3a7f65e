// The map of the war for the world: its cities with their lords and battles, and where the player's armies, bases and
// scourges are. It redraws them every second from the state that the handlers keep.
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
    static inline int32_t s_needOpenCity = 0;  // the map opens it when it is seen again

    explicit WarFightMapLayer(CCScene* scene);
    ~WarFightMapLayer() override;
    static WarFightMapLayer* sharedFightMapLayer() { return s_shared; }  // null while there is none
    CCScene* scene() const { return m_scene; }
    // Forgets the war and waits for the player's record again.
    void reloadMap();

    void centerCityById(uint32_t cityId);
    void openCityMessage(uint32_t cityId);
    void updateCityMsgInfo();
    void updateArmyInfo();
    void updateBaseInfo();
    // Those whose march is over stand where they went.
    static void welcomeArmies();

    // What plots look like.
    void cityFire(uint32_t cityId) { playOnCity(cityId, "QT055_00", 16); }
    void cityRepair(uint32_t cityId) { playOnCity(cityId, "QT056_00", 15); }
    void cityPlunder() { playOnScreen("QT059_00", 15); }
    void cityFastmove() { playOnScreen("QT057_00", 15); }
    void cityFasthealth() { playOnScreen("QT058_00", 14); }

    // Lets the player tap one of these cities, again and again until `resetMap`.
    void chooseToCity(const std::vector<int>& cityIds, Callback<int> chosen);
    void resetMap();
    // The cities at which a plot with this kind of target can be aimed.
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
    void askAgain(float);  // for a map that has not come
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
    std::vector<uint32_t> m_offer;  // the lords that the player chooses from, and the one whom he has left
    CCNode* m_chooseBar = nullptr;
    bool m_isChoosingCity = false;
    Callback<int> m_chosen;
};
