// A screen on which the back key asks whether to quit the game.
#pragma once
#include "engine/CCDirector.h"
#include "ui/CCOKDialog.h"

class QuitLayer : public CCLayer, public CCKeyHandler {
public:
    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override;

protected:
    struct Question {
        const char* key = "pretext.login.exit";
        int tag = 19891004, z = 100;
    };
    QuitLayer() = default;
    explicit QuitLayer(Question question) : m_question(question) {}

private:
    Question m_question;
};
