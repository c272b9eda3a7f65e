// Tells which files of the game, like pictures and tables, are on the device, and downloads missing ones:
//
//     if (!GetFile::FileExist("UI/new.png")) GetFile::DownloadFile("UI/new.png");
//     if (GetFile::downloadFile["UI/new.png"] == GetFile::Present) show();          // in a later frame
//
// `GetFile.cpp` knows what the device has, and `Downloads.cpp` gets the rest. "%20" in a name stands for a blank.
#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>

class GetFile {
public:
    enum State : int32_t { Unknown, Present, Failed, Queued };
    static inline std::map<std::string, int32_t> downloadFile;  // a `State` for each file name

    // Call this when the game starts. In the small edition, it loads the digests that the files should have. At the
    // first start with another package, it deletes the stored copies of files that this package has. Otherwise the game
    // would prefer the old copies.
    static void startVersion();
    // True if the file is on the device. A table that was installed with the game counts only if its digest is known.
    // Otherwise it may be outdated. With `verifiesMd5`, every outdated file counts as missing. It stays until its
    // successor has been downloaded. A sprite sheet stays until both of its files have been.
    static bool FileExist(const std::string& name, bool verifiesMd5 = false);
    static bool FileExistInApk(const std::string& name);  // true if it was installed with the game
    // Files arrive one after the other. The latest request comes first, and files that the device has in an earlier
    // version come last.
    static void DownloadFile(const std::string& name) { DownloadFile(name, name); }
    // `remote` is a name on the resource host, or the whole address of a portrait.
    static void DownloadFile(const std::string& local, const std::string& remote);
    // Deletes a damaged file. The next request downloads it again.
    static void forget(const std::string& name);

    // True if a sprite sheet is on the device, with its property list and its texture. Functions that end in `Pvr`
    // check only the texture. Functions with `AndDownLoad` also download what is missing.
    static bool checkPlistExist(const std::string& sheet);
    static bool checkPlistExistPvr(const std::string& sheet);
    static bool checkPlistExistAndDownLoad(const std::string& sheet);
    static bool checkPlistExistAndDownLoadPvr(const std::string& sheet);
    static std::string textureOf(const std::string& sheet);

    // The keys are file names. The first map contains the digests that the files should have. The second one is true
    // for files that need no further check until the next update.
    static inline std::map<std::string, std::string> s_gameFileMd5;
    static inline std::map<std::string, bool> s_gameFileMd5Checked;
    // Files that the hosts don't have in the right version, and those that were given up after many such answers. If
    // the device has an older version, it is used until the next day or start.
    static inline std::set<std::string> s_notOnHosts;

    static int64_t receivedBytes();  // since the start of the game
};
