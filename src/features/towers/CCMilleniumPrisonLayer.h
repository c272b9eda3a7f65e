// The prison, where teams of players fight bosses.
#pragma once
#include <optional>

#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCMilleniumPrisonScene : public CCScene {
public:
    CCMilleniumPrisonScene();
};

class CCMilleniumPrisonLayer : public Dialog {
public:
    static inline int preBossIdent = 1;  // the boss that the player looks at
    static constexpr const char* Sheet = "Image/knighttower194.plist";
    static std::string bossFrame() { return "knighttower" + to_str(preBossIdent) + ".png"; }
    // The boss and the team from the chat invitation that the player has followed.
    static uint32_t invitedBoss();
    static uint64_t invitedTeam();

    explicit CCMilleniumPrisonLayer(CCScene* scene);

private:
    void build(bool hasPictures);
    void begin(float);
    void OnClick(int tag) override;
    void askAbout(int boss);
    void showBoss();
    void askForTeams(uint32_t boss);
    void openLobby();

    const int m_bossCount;
    std::optional<SheetInUse> m_sheet;
    CCLabel *m_nameLabel = nullptr, *m_costLabel = nullptr, *m_armyLabel = nullptr;
    CCSprite* m_bossPicture = nullptr;
};
