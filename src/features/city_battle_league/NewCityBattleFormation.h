// The player arranges his generals before a battle of the league. His changes go directly into
// `G::s_tournamentMyFormation`.
#pragma once
#include <array>
#include <optional>

#include "net/messages/city_battle_league.h"
#include "ui/CCDialogUiExt.h"

class NewCityBattleOpponent;

class NewCityBattleFormation : public CCDialogUiExt<NewCityBattleFormation> {
    struct Drag {
        uint32_t generalId;
        bool isFromList;
        CCPoint began;  // in screen coordinates
    };

    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    void addBoard();
    void beginCountdown();
    void updateCountTime(float);
    void addWayOut(float);
    void save();
    void saved(const Protocol::Packet_S2C_TournamentMyFormation& formation);

    void FormationListCallBack(CCObject* button);
    void updateFormation();
    void updateFormationItem();
    int slotAt(CCPoint onScreen) const;  // 0 if no unlocked slot lies there

    int OnDragBegin(CCPoint at) override;
    void OnDraging(int, CCPoint at) override;
    void OnDragEnd(int, CCPoint at) override;
    void ccTouchCancelled(CCTouch*) override { endDrag(); }
    void endDrag();
    void drop(uint32_t generalId, int position);
    void replaceFormation(uint32_t generalId, int position);

    std::array<CCMenuItem*, 9> m_slotButtons{};  // a slot is enabled if it is unlocked
    std::array<CCMenuItem*, 10> m_formationButtons{};
    std::array<CCLabel*, 4> m_infoValueLabels{};
    CCMenu* m_menu = nullptr;
    CCMenuItem* m_saveButton = nullptr;
    CCLabel* m_countdownLabel = nullptr;
    NewCityBattleOpponent* m_opponentPanel = nullptr;
    Weak<CCOKDialog> m_question;
    std::optional<Drag> m_drag;
    CCSprite* m_dragFigure = nullptr;
    bool m_isLoaded = false, m_isReady = false;
};
