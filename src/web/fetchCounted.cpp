/*
 * Starts the missing downloads for a list of names, polls until every name is complete or one has
 * failed, and then calls one of two callbacks. A name counts as one item even when two files stand
 * behind it, a .plist and its texture, so the helpers judge names and not files.
 */
#include "web/fetchCounted.h"

#include <algorithm>

#include "ui/CCProgress.h"
#include "ui/Numbers.h"
#include "ui/Replies.h"
#include "web/GetFile.h"

static std::vector<std::string> filesBehind(const std::string& name) {
    if (name.ends_with(".plist")) return {name, GetFile::textureOf(name)};
    return {name};
}
static bool isOnDevice(const std::string& name) {
    return std::ranges::all_of(filesBehind(name), [](const std::string& file) { return GetFile::FileExist(file); });
}
static bool cannotBeFetched(const std::string& name) {
    const auto hasFailed = [](const std::string& file) { return GetFile::downloadFile[file] == GetFile::Failed; };
    return std::ranges::any_of(filesBehind(name), hasFailed);
}

void fetchCounted(CCNode* screen, std::vector<std::string> names, const std::string& captionKey, Callback<> done,
                  Callback<> failed) {
    std::erase_if(names, isOnDevice);
    if (names.empty()) return done();
    // One half of a pair may be there already, so each file is checked again.
    for (const std::string& name : names)
        for (const std::string& file : filesBehind(name))
            if (!GetFile::FileExist(file)) GetFile::DownloadFile(file);

    // The indicator closes after half a minute, but the game still waits for the downloads.
    CCProgress::openProgress();
    // Returns true when the downloads are over.
    const auto showProgress = [names, captionKey] {
        const auto there = std::ranges::count_if(names, isOnDevice);
        if (CCProgress* indicator = CCProgress::getProgress())
            indicator->setText(captionKey, outOf(there, std::ssize(names)));
        // One failure ends the wait while other files may still be loading. `end` therefore looks
        // at the device again to choose the callback.
        return there == std::ssize(names) || std::ranges::any_of(names, cannotBeFetched);
    };
    const auto end = [names, done, failed] {
        CCProgress::closeProgress();
        std::ranges::all_of(names, isOnDevice) ? done() : failed();
    };
    Replies::await(screen, showProgress, end, Quietly);
}
