// The board: its squares, the traveller's walk, and the events on the square where he stops.
#pragma once
#include "features/travel_board/Board.h"
#include "features/travel_board/Traveller.h"

class CCLayerPanZoom;
class CTravelButtonLayer;
class CTravelScene;

class CTravelLayer : public CCLayer, public Widgets {
public:
    explicit CTravelLayer(CTravelScene* scene);
    void onEnter() override;

    void ProcessReward(int steps);      // walks this many squares
    void setThrowing(bool isThrowing);  // true hides the button that buys or attacks an inn, false shows it again

private:
    CTravelButtonLayer& panel() const;
    void enablePanel();
    const CCPathInfo& square() const { return m_squareList[m_curStepIndex]; }
    CCPoint positionAt(size_t index) const { return Board::getTileXYByPos(m_squareList[index].tilePos); }

    // The board and the walk
    void addMap();
    void addSquare(CCXMLData element);
    void resumeTurn();
    void checkNextStep();

    // The outcome of a turn
    void sendGetRewardCmd();
    template <class Message>
    void askOutcome(const Message& message, uint32_t reply, void (CTravelLayer::*outcome)()) {
        awaitOutcome(reply, outcome);
        Protocol::send(message);
    }
    void awaitOutcome(uint32_t reply, void (CTravelLayer::*outcome)());
    void pollOutcome(float elapsed);
    void pollLateOutcome(float);
    void endFirstEnter();
    void sendMoveOverCmd();
    void ProcessEmpty();
    void ProcessMove();
    void ProcessTreasure();
    void ProcessToken();
    void ProcessBuffer();
    void ProcessRandomRes();
    void askBattle(void (CTravelLayer::*outcome)());
    void ProcessBattlePirate() { Board::beginBattle(); }
    void ProcessBattleAnimal();
    void getRobberBattleReward();

    // Inns
    void showFlag(const Protocol::TravelHotelInfo& hotel);
    CCNode* houseButton(uint32_t squareId) const;
    void ProcessInn();
    void addButton(uint32_t squareId);  // adds the button that buys or attacks an inn
    void removeRandomButton();
    int64_t priceHere() const;
    void buyInn();
    void ClickBattleScrupulous();
    void battleScrupulous();
    void battleScrupulousCallback(float);
    void changeHotelOwner();

    // The casino
    void openCasino();
    void resumeCasino();
    void ProcessGambling();
    void offerThrow();
    void acceptThrow();
    void declineThrow();
    void playerDiceShown();
    void awaitGambleResult(float elapsed);
    void processGambleResult();
    void getGambleCash(float);

    // Shows details about a tapped square.
    void sieveCallback(CCXMLData element);

    CTravelScene* const m_scene;
    CCLayerPanZoom* m_mapLayer = nullptr;
    CCMenu *m_squareMenu = nullptr, *m_actionButtonMenu = nullptr;
    Weak<CCNode> m_popup, m_tip;
    CCXMLData m_popupHouse;
    bool m_isThrowing = false;
    std::vector<CCPathInfo> m_squareList;
    size_t m_curStepIndex = 0;
    int m_stepsLeft = 0;
    Traveller m_hero;

    uint32_t m_awaitedReply = 0, m_lateReply = 0;
    void (CTravelLayer::*m_outcome)() = nullptr;  // null while no outcome is awaited
    void (CTravelLayer::*m_lateOutcome)() = nullptr;
    bool m_outcomeHoldsPanel = false;
    int m_stepsBeforeBuff = 0;
    bool m_hasResumed = false, m_isFirstEnter = true;
    float m_firstEnterTime = 0;

    int m_pcDiceSum = 0, m_playerDiceSum = 0, m_gambleDoubleCount = 0;
    float m_resultTime = 0;
};
