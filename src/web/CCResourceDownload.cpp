/*
 * Finds out which files are missing, downloads them behind a progress bar, and tells each caller
 * whether it has got all of its files. `addCheckFile` collects the names in `m_missingFiles`, and
 * `beginCheck` moves them together with the caller's answer into `m_checks`. So all calls of
 * `addCheckFile` for a check must come before its `beginCheck`. From then on, a timer reads the
 * states in `GetFile::downloadFile` and ends each check that has no queued file left. The checks
 * of a scene share one layer and one bar, and the layer goes with the last of them.
 */
#include "web/CCResourceDownload.h"

#include <algorithm>
#include <utility>

#include "engine/CCLabelBMFont.h"
#include "engine/CCProgressBar.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/MessageBox.h"
#include "ui/Overlay.h"
#include "web/GetFile.h"

CCResourceDownload* CCResourceDownload::sharedResourceDownload(CCScene* scene, bool isCompact) {
    return openOverlay<CCResourceDownload>(Tag, 1004, scene, isCompact);
}
// If nothing is missing, `answer` runs before this function returns. So the caller must be ready
// for it at the time of the call.
void CCResourceDownload::need(const std::vector<const char*>& names, Callback<bool> answer, CCScene* scene,
                              const std::string& titleKey) {
    CCResourceDownload* check = sharedResourceDownload(scene, true);
    const auto add = [check](const std::string& file) { check->addCheckFile(file, false, "", false, false); };
    for (const char* pattern : names)
        for (const std::string& name : Files::expanded(pattern)) {
            add(name);
            if (name.ends_with(".plist")) add(GetFile::textureOf(name));
        }
    check->beginCheck([answer = std::move(answer)](bool areThere, int32_t) { answer(areThere); }, titleKey);
}
void CCResourceDownload::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, -128, true); }

template <class... Values>
static std::string format(const char* format, Values... values) {
    // A longer text, for example with a long translation, is cut off at 99 characters.
    char text[100];
    std::snprintf(text, sizeof text, format, values...);
    return text;
}

// The pictures of the bar can be files or frames of a sprite sheet.
static CCSprite* barPiece(const std::string& name) {
    const std::string file = (G::s_gameIsSamll == "true" ? "UI/" : "") + name;
    CCSprite* piece = CCSprite::fromFile(file);
    return piece ? piece : makeSprite(file);
}

void CCResourceDownload::build() {
    // Both `setTotalNum` and `beginCheck` call this, and later checks find the bar in place.
    if (m_panel) return;
    scaleToScreen(this);
    // The layer takes touches from here on, so a check that finds nothing missing doesn't block
    // the screen.
    setTouchEnabled(true);
    m_panel = add(this, barPiece("a361.png"), {400, m_isCompact ? 240.f : 160.f});
    if (m_isCompact) m_panel->setScale(0.7f);
    CCSprite* frame = add(m_panel, barPiece("b09.png"), {middle(m_panel).x, 45});
    m_progress = add(frame, make<CCProgressBar>(barPiece("b10.png")), middle(frame));
    m_titleLabel = addLabel(m_panel, game_str("resdownload.text2"), {}, Straw, AlignLeft);
    m_percentLabel = add(m_panel, make<CCLabelBMFont>("", "fonts/arial16.fnt"));
    m_percentLabel->setColor(Straw);
    m_percentLabel->setAnchorPoint(LeftMiddle);
    m_speedLabel = addLabel(m_panel, "", {540, 20}, Straw);
    m_sizeLabel = addLabel(m_panel, "", {80, 20}, Straw);
    placeTitle();
}
// Centres the title and the number as one line. With the middle at 250, a title of 120 and a
// number of 60, the title starts at 160 and the number at 290. The widths depend on the texts, so
// call this again after a new title.
void CCResourceDownload::placeTitle() {
    const float title = m_titleLabel->getContentSize().width, percent = m_percentLabel->getContentSize().width;
    const float left = middle(m_panel).x - (title + percent) / 2;
    m_titleLabel->setPosition(left, 20);
    m_percentLabel->setPosition(left + title + 10, 20);
}

// Moves the bar slowly towards the next file. If the finished files are already further ahead, the bar jumps there.
void CCResourceDownload::advance(float done, float all) {
    // With 2 of 4 files, the bar is at 50 at least, and creeps by 0.1 per call up to 75. It can
    // also move back, if another check adds files and `next` gets smaller. `all` must not be 0.
    const float next = done < all ? (done + 1) * 100 / all : 100;
    m_showPercent = std::max(std::min(m_showPercent + 0.1f, next), done * 100 / all);
    m_progress->setPercentage(std::min(m_showPercent, 100.f));
}

void CCResourceDownload::setTotalNum(float files) {
    m_totalNum = files;
    // `addCheckFile` uses the parts of the bar as soon as the number is above 0, so they must
    // exist by then.
    if (files > 0) build();
}

void CCResourceDownload::addCheckFile(const std::string& name, bool alsoInPackage, const std::string& remotePrefix,
                                      bool countsPresent, bool verifiesMd5) {
    const bool isPresent = GetFile::FileExist(name, verifiesMd5) || (alsoInPackage && GetFile::FileExistInApk(name));
    if (isPresent && !countsPresent) return;
    m_checkedNum += 1;
    if (m_totalNum > 0) {
        advance(m_checkedNum, m_totalNum);
        m_percentLabel->setString(format("%1.1f%%", m_showPercent));
    }
    // Without a total, a present file that counts is listed too, and so enters the numbers that
    // `downloadTimer` shows. A name that is added twice is listed once.
    if (!isPresent || m_totalNum == 0) m_missingFiles[name] = remotePrefix + name;
}

void CCResourceDownload::beginCheck(Callback<bool, int32_t> answer, const std::string& titleKey) {
    if (m_missingFiles.empty()) {
        // Another screen's check may still need the layer.
        if (m_checks.empty()) removeFromParent();
        answer(true, 0);
        return;
    }
    m_showPercent = 0;
    build();
    if (!titleKey.empty()) m_titleLabel->setString(game_str(titleKey));
    placeTitle();
    Check& check = m_checks.emplace_back(Check{{}, std::move(answer)});
    // Emptying the list lets the next check start with its own files only.
    for (const auto& [local, remote] : std::exchange(m_missingFiles, {})) {
        // This sets the file's state before it returns. `downloadTimer` depends on that, because
        // it takes a file that isn't queued for finished.
        GetFile::DownloadFile(local, remote);
        check.files.push_back(local);
    }
    // The first check has already created the button and started the timers, and later ones share
    // them.
    if (m_checks.size() > 1) return;
    const CCSize panel = m_panel->getContentSize();
    addTextBtn(add(m_panel, make<MyMenuHighProperty>()), {0, "c52", "", {panel.width, panel.height}},
               [this] { cancel(); });
    // `receivedBytes` counts from the start of the game, so the size and the speed need a starting
    // point.
    m_receivedBefore = m_receivedLast = GetFile::receivedBytes();
    schedule(&CCResourceDownload::downloadTimer, 0.1f);
    if (!m_isCompact) schedule(&CCResourceDownload::textTimer, 1);
}

void CCResourceDownload::downloadTimer(float) {
    const auto isIn = [](int32_t state) {
        return [state](const std::string& file) { return GetFile::downloadFile[file] == state; };
    };
    float done = 0, all = 0;
    for (const Check& check : m_checks) {
        // A failed file doesn't count as done, so the number may end below the total.
        done += float(std::ranges::count_if(check.files, isIn(GetFile::Present)));
        all += float(check.files.size());
    }
    advance(done, all);
    m_percentLabel->setString(format("%1.0f/%1.0f", done, all));

    // Call the screens' callbacks last, because they may start new checks.
    std::vector<std::pair<Check, std::string>> ended;
    std::erase_if(m_checks, [&](Check& check) {
        // A check waits for all of its files, even if one has failed already.
        if (std::ranges::any_of(check.files, isIn(GetFile::Queued))) return false;
        const auto failed = std::ranges::find_if_not(check.files, isIn(GetFile::Present));
        // Copy the name before the move below takes the list away. If several files have failed,
        // the first one is reported.
        const std::string name = failed == check.files.end() ? "" : *failed;
        ended.emplace_back(std::move(check), name);
        return true;
    });
    // Remove the layer before the answers run, so that a check that they start doesn't join a
    // layer that is about to go.
    if (m_checks.empty()) removeFromParent();
    for (const auto& [check, failed] : ended) {
        check.answer(failed.empty(), failed.empty() ? 0 : 1);
        if (failed.empty()) continue;
        logLine("%s download failed", failed.c_str());
        // Before the login, the player can't do anything about it, and can enter all the same.
        if (m_isCompact) showMessageBox("Download File(" + failed + ") failed!", "Error");
    }
}

void CCResourceDownload::cancel() {
    // Take the checks out first, because an answer may start a new check while this loop runs.
    const std::vector<Check> checks = std::exchange(m_checks, {});
    removeFromParent();
    for (const Check& check : checks) check.answer(false, 1);
}

void CCResourceDownload::textTimer(float elapsed) {
    const int64_t received = GetFile::receivedBytes();
    // Divides by the time that has really passed, because a tick can be late. 500000 bytes in 2
    // seconds give 250 KB/S. The bytes of all downloads count, also those that no check waits for.
    const double speed = double(received - m_receivedLast) / elapsed / 1000;
    m_receivedLast = received;
    m_speedLabel->setString(format("%1.0f KB/S", speed));
    const double size = double(received - m_receivedBefore) / 1024;
    const std::string label = game_str("resdownload.text7");
    // 1572864 bytes are 1536 KB, and are shown as 1.5M.
    m_sizeLabel->setString(size > 1024 ? format("[%s %1.1fM]", label.c_str(), size / 1024)
                                       : format("[%s %1.0fKB]", label.c_str(), size));
}
