// Fetches the package of a newer version, compares it with its digest and hands it over for installation. What an
// earlier attempt has fetched is kept.
#pragma once
#include <atomic>
#include <memory>

#include "engine/CCDirector.h"
#include "ui/Dialog.h"

class CCLabelBMFont;
class CCProgressBar;

class CCOKDialog;
// Who does not agree leaves the game.
CCOKDialog* askOrQuit(const char* key, Callback<> agreed, int z);

class CDownloadLayer : public Dialog {
public:
    CDownloadLayer(const std::string& address, const std::string& path);

private:
    void tryAgain();
    void download();
    void downloadSchedule(float);
    void compare();
    void compared(bool isRight);
    void keyBackClicked();

    const std::string m_address, m_path;
    // The download goes on without the layer.
    const std::shared_ptr<std::atomic<float>> m_percent = std::make_shared<std::atomic<float>>(0.f);
    bool m_hasFailed = false, m_isContinued;  // from an earlier run of the game
    CCProgressBar* m_bar;
    CCLabelBMFont* m_percentLabel;
};

class CCGameUpdate : public CCScene {
public:
    CCGameUpdate();
};
