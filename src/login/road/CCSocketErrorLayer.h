// Notices a lost connection, and asks the player whether to log in again. To use it, add one to the scene:
// `addChild(make<CCSocketErrorLayer>())`.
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

// For screens that wait for a login. Also tells the player when the server has been silent for half a minute, or has
// refused the login.
class LoginWatch : public CCSocketErrorLayer {
public:
    explicit LoginWatch(const char* cannotConnect);  // the key of the text for a failed connect
    void onOk(bool) override;

private:
    bool isLost() const override;
    const char* question() const override;
    const char* reason() const override;

    void countQuiet(float);

    const char* const m_cannotConnect;
    // Seconds without a message from the server. Ignores answers to keep-alive messages, and time in the background.
    int m_quietSeconds = 0;
};
