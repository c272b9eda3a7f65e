// The way back from a lost connection. Every scene of the running game has one: `addChild(make<CCSocketErrorLayer>())`.
// A screen that waits for the end of a login has a LoginWatch.
#pragma once
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"

class CCSocketErrorLayer : public CCLayer, public OnComfirm, public OnOk, public OnCancel {
public:
    void onEnterTransitionDidFinish() override;
    void checkSocketStatus(float);
    void onOk(bool) override;
    void onCancel() override;
    // For a login that replaces the lost one.
    void waitLoginRes(bool succeeded, int32_t code);

protected:
    virtual bool isLost() const;
    virtual const char* question() const { return "notice.socket.error"; }
    virtual const char* reason() const { return nullptr; }  // a second line of the question
};

// Here a server that says nothing for half a minute counts as lost, too. Where it refuses the login, the player chooses
// another one.
class LoginWatch : public CCSocketErrorLayer {
public:
    explicit LoginWatch(const char* cannotConnect);  // the text key for it
    void onOk(bool) override;

private:
    bool isLost() const override;
    const char* question() const override;
    const char* reason() const override;

    void countQuiet(float) { ++m_quietSeconds; }

    const char* const m_cannotConnect;
    int m_quietSeconds = 0;  // in which the game has run, so that there was somebody to listen
};
