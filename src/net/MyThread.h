// The connection to the game server, and the workers beside the frames.
//
// Nothing here holds a frame up: a connect starts and returns, and screens look at the flags.
#pragma once
#include <atomic>
#include <stop_token>
#include <string>

inline std::atomic<int> xml_load_status = 0;  // 1 once the configuration tables are loaded; loading scenes move it on

class MyThread {
public:
    // The chosen server and account. Only the game's thread touches them; a connect takes a copy.
    static std::string SERVER_IP, SERVER_IP_STR, SERVER_ID, SERVER_NAME, username;
    // Hosts of recorded battles: the chosen server's, and the one that the next record comes from when it is another.
    static std::string REPORT_IP, REPORT_SEA_IP;
    static inline bool isInGroupBattle = false;  // records are fetched for a battle of groups that is being shown
    static inline int SERVER_PORT = 9118;
    static inline bool isWalled = false;  // reached through the gateway

    static inline std::atomic<bool> isSocketOk = false;      // the connection is usable
    static inline std::atomic<bool> isConnecting = false;    // a connect is under way
    static inline std::atomic<bool> isConnected = false;     // the last connect succeeded
    static inline std::atomic<bool> isConnectedEnd = false;  // and is over, either way
    static inline std::atomic<int> connectTimes = 0;         // attempts that failed; 0 again after a success

    // Connects to the chosen server, in up to 5 attempts 3 s apart. An earlier connection is closed first.
    static void initSocket() { connect(0); }
    static void disConnectSocket();
    // A new login in the same process: forgets the player and connects again.
    static void reInit();
    static void reSetData();

    // For the connection's own thread.
    static bool pause(double seconds, const std::stop_token& stop);  // false when it was cut short
    static void connectEnded(bool succeeded, const std::stop_token& stop);
    static void lost(const std::stop_token& stop);
    static void greeted(const std::string& account, const std::stop_token& stop);

private:
    static void connect(double pauseBefore);
    static void startRequestThread();
};
