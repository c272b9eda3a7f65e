// Pictures, sheets and maps that the game was not delivered with: it fetches them into the download folder, one after
// the other, the newest request first; portraits wait for each other alone. Names are relative; "%20" in one stands for
// a blank.
#pragma once
#include <cstdint>
#include <map>
#include <string>

class GetFile {
public:
    enum State : int32_t { Unknown, Present, Failed, Queued };
    static inline std::map<std::string, int32_t> downloadFile;  // the state of each name

    // Whether a file is on the device. Where its digest is to be verified and is known to be another, it is not, and is
    // deleted.
    static bool FileExist(const std::string& name, bool verifiesMd5 = false);
    static bool FileExistInApk(const std::string& name);  // delivered with the game
    static void DownloadFile(const std::string& name) { DownloadFile(name, name); }
    // `remote` is a name on the resource host, or the whole address of another player's portrait.
    static void DownloadFile(const std::string& local, const std::string& remote);
    // For a damaged file: it is deleted, and fetched again when somebody asks.
    static void forget(const std::string& name);

    // A sheet is a list and its texture. The last two also fetch what is missing.
    static bool checkPlistExist(const std::string& sheet);
    static bool checkPlistExistPvr(const std::string& sheet);
    static bool checkPlistExistAndDownLoad(const std::string& sheet);
    static bool checkPlistExistAndDownLoadPvr(const std::string& sheet);
    static std::string textureOf(const std::string& sheet);

    // What is expected of the files, and which of them have been compared with it.
    static inline std::map<std::string, std::string> s_gameFileMd5;
    static inline std::map<std::string, bool> s_gameFileMd5Checked;

    static int64_t receivedBytes();  // since the start of the game
};
