// The player connects social platforms, and shares moments of the game there. He gets rewards for both.
#pragma once
#include <array>

#include "config/CCXMLData.h"
#include "features/profile/CCSysDialog.h"

class CCSharedWeiBoDialog : public SystemPage {
public:
    static bool isOffered();  // true if the player's channel has this dialog

    CCSharedWeiBoDialog();
    void OnClick(int platform) override;
    void menuCloseCallback(CCObject* sender) override;

private:
    void showState(size_t platform, bool isConnected);
    void checkStatus(float);
    void claim(size_t platform);
    void rewarded();

    struct Connection {
        CCMenuItem* button = nullptr;
        bool isShown = false;  // true if the button shows the platform as connected
        // True if the reward was requested, or if the platform was already connected when the dialog opened.
        bool isSettled = false;
    };
    std::array<Connection, 3> m_connections;
    bool m_isClaiming = false;
};

class CCShareNodeLayer : public Dialog {
public:
    // `parameter` gives details of the shared moment, like the country or the item.
    CCShareNodeLayer(int ident, int parameter);

private:
    void waitNewBieGuide(float);
    void build();
    std::string picture() const;
    std::string message() const;
    void share();
    void shareRes(float);
    void booked();

    const int m_ident, m_parameter;
    const CCXMLData m_node;
};
