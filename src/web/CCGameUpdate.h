// Downloads a newer version of the game, checks its digest and starts the installation. An interrupted download can
// continue later.
#pragma once
#include <atomic>
#include <memory>

#include "engine/CCDirector.h"
#include "ui/Dialog.h"

class CCLabelBMFont;
class CCProgressBar;

class CCOKDialog;
// Opens a box with OK and Cancel. Cancel quits the game.
CCOKDialog* askOrQuit(const char* key, Callback<> agreed, int z);

class CDownloadLayer : public Dialog {
public:
    CDownloadLayer(const std::string& address, const std::string& path);

private:
    void tryAgain();
    void detailsLoaded();
    void download();
    void downloadSchedule(float);
    void compare();
    void compared(bool isRight);
    void keyBackClicked();

    std::string m_address;  // empty until the details of the new version have arrived
    const std::string m_path;
    // Shared with the download, which continues if this layer is closed.
    const std::shared_ptr<std::atomic<float>> m_percent = std::make_shared<std::atomic<float>>(0.f);
    bool m_hasFailed = false, m_isContinued;  // `m_isContinued`: the file or a part of it is from an earlier run
    CCProgressBar* m_bar;
    CCLabelBMFont* m_percentLabel;
};

class CCGameUpdate : public CCScene {
public:
    CCGameUpdate();
};
