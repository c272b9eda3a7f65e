// The player sends out caravans. The more merchants join a caravan, the more it brings.
#pragma once
#include <array>

#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CTravelDialog : public CCDialogBase1 {
public:
    CTravelDialog();
    ~CTravelDialog() override;

private:
    enum Tag { Dispatch, Refresh, AutoRefresh };
    struct Merchant {
        CCSprite* portrait;
        CCLabel* name;
    };
    struct RewardRow {
        CCLabel *caption, *value;
    };
    void OnClick(int tag) override;
    template <class Message>
    void load(const Message& message);
    void loadInfo();
    void showDispatches();
    void dispatch();
    void offerDispatch();
    void offerRefresh();
    void refresh();
    void setAutoRefresh(bool isOn);
    void refreshOnceMore();
    void endStalledRun() {
        if (m_isAutomatic) setAutoRefresh(false);
    }

    const SoundInUse m_arrival{"Sound/20-Reincarnation.mp3"};
    std::array<Merchant, 4> m_merchants{};
    std::vector<RewardRow> m_rewards;
    CCLabel *m_leftLabel, *m_bonusLabel;
    CCMenuItem *m_dispatchButton, *m_refreshButton, *m_autoButton = nullptr;
    bool m_isLoaded = false;  // true once the server has sent the merchants and the numbers of dispatches
    bool m_isAutomatic = false;
    // True after the dialog has offered a dispatch for gold, until the player accepts or the merchants are refreshed.
    bool m_isOffered = false;
    // The merchants, the number of refreshes and the gold before the last automatic refresh. If none of them has
    // changed, the server has refused that refresh.
    std::optional<std::array<int64_t, 3>> m_before;
};
