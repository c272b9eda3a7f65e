// A screen on which the back key asks whether to quit the game.
#pragma once
#include "engine/CCDirector.h"
#include "ui/CCOKDialog.h"

class QuitLayer : public CCLayer {
public:
    virtual void keyBackClicked();

protected:
    struct Question {
        const char* key = "pretext.login.exit";
        int tag = 19891004, z = 100;
    };
    QuitLayer() : QuitLayer(Question()) {}
    explicit QuitLayer(Question question);

private:
    Question m_question;
};
