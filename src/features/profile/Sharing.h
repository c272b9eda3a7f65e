// The social platforms: connecting them, and telling them of a moment of the game. Both are rewarded.
#pragma once
#include <array>

#include "config/CCXMLData.h"
#include "features/profile/CCSysDialog.h"

class CCSharedWeiBoDialog : public SystemPage {
public:
    static bool isOffered();  // by the channel

    CCSharedWeiBoDialog();
    void OnClick(int platform) override;
    void menuCloseCallback(CCObject* sender) override;

private:
    void showState(size_t platform, bool isConnected);
    void checkStatus(float);
    void rewarded();

    struct Connection {
        CCMenuItem* button = nullptr;
        bool isShown = false;    // as connected
        bool isSettled = false;  // its reward has been asked for, or it was connected before
    };
    std::array<Connection, 3> m_connections;
    bool m_isClaiming = false;
};

class CCShareNodeLayer : public Dialog {
public:
    // The parameter tells which one it was: a country, an item.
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
