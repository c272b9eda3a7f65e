// Does the daily chores that the player has assigned to his assistant.
#pragma once
#include <set>

#include "engine/CCLayer.h"
#include "ui/Widgets.h"

class CAssistantListennerLayer : public CCLayer, public Widgets {
public:
    CAssistantListennerLayer();
    void onEnterTransitionDidFinish() override;

private:
    enum class Errand {
        Office,
        Levy,
        LevyEvent,
        Harvest,
        FreeDraft,
        FoodDraft,
        Patrol,
        Workshop,
        SeaTrade,
        ShipRepair,
        Smelting,
        Development,
        Caravans,
        Draws,
        RankSalary,
        OfficeSalary,
        Donation
    };
    // Sends the message, unless the chore still waits for an answer or was given up.
    template <class Message>
    void attempt(Errand errand, const Message& message, std::vector<uint32_t> replies, Callback<> done = nullptr) {
        if (!m_held.insert(errand).second) return;
        const auto answered = [this, errand, done] {
            m_held.erase(errand);
            done();
        };
        request(message, std::move(replies), Callback<>(answered), Quietly);
    }
    bool isHeld(Errand errand) const { return m_held.contains(errand); }
    void giveUp(Errand errand) { m_held.insert(errand); }  // stops the chore until `tryAllAgain`

    void tryAllAgain();
    void scheduleCollection(float);

    void levy(float);
    void levyProcessEvent();
    void farmHarvest(float);
    void freeDraft(float);
    void foodDraft();
    void patrol(float);
    void product(float);

    void sendSeaTradeLoadSelfInfo();
    void sendSeaTradeStart(float);
    void autoRepairShip();
    void autoSmelt(float);
    void autoCityDevelop(float);
    void autoBusiness(float = 0);
    void drawForSilver();
    void drawForGold();

    void drawSalary(float);
    void waitCrops(float);
    void donate();

    std::set<Errand> m_held;
    bool m_knowsVoyage = false, m_isSilverDrawRefused = false, m_isGoldDrawRefused = false;
};
