// Notices a lost connection, and asks the player whether to log in again. Nearly all scenes of the running game add
// one: `addChild(make<CCSocketErrorLayer>())`. Screens that wait for a login have a `LoginWatch` instead.
#pragma once
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"

class CCSocketErrorLayer : public CCLayer, public OnComfirm, public OnOk, public OnCancel {
public:
    void onEnterTransitionDidFinish() override;
    void checkSocketStatus(float);
    void onOk(bool) override;
    void onCancel() override;
    // Handles the result of a login.
    void waitLoginRes(bool succeeded, int32_t code);

protected:
    virtual bool isLost() const;
    virtual const char* question() const { return "notice.socket.error"; }
    virtual const char* reason() const { return nullptr; }  // the key of an explanation below the question, or null
};

// For screens that wait for a login. It also reports a lost connection if the server has sent nothing for half a
// minute. If the server refuses the login, it leads to the server chooser.
class LoginWatch : public CCSocketErrorLayer {
public:
    explicit LoginWatch(const char* cannotConnect);  // the key of the text for a failed connect
    void onOk(bool) override;

private:
    bool isLost() const override;
    const char* question() const override;
    const char* reason() const override;

    void countQuiet(float) { ++m_quietSeconds; }

    const char* const m_cannotConnect;
    // Seconds without a message from the server. Time in the background doesn't count, because the game handles no
    // messages there.
    int m_quietSeconds = 0;
};
