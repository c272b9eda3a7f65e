// The connection to the game server, and the thread that loads the tables.
//
// initSocket() starts to connect and returns at once. Screens read the result from the flags below.
#pragma once
#include <atomic>
#include <stop_token>
#include <string>

// 0 until the tables are loaded, then 1. The loading scenes raise it to 2 in their next step, and then to 99, where it
// stays.
inline std::atomic<int> xml_load_status = 0;

class MyThread {
public:
    // The chosen server and the login name. Only the game thread may use them. The network thread gets a copy.
    static std::string SERVER_IP, SERVER_IP_STR, SERVER_ID, SERVER_NAME, username;
    // Hosts that store recorded battles. REPORT_SEA_IP is the host of the next download. If it is empty, REPORT_IP is
    // used.
    static std::string REPORT_IP, REPORT_SEA_IP;
    // True while a group battle is shown. Replays of single battles that open meanwhile start no music.
    static inline bool isInGroupBattle = false;
    static inline int SERVER_PORT = 9118;
    static inline bool isWalled = false;  // true if a gateway forwards the connection to the server

    static inline std::atomic<bool> isSocketOk = false;      // true from a successful connect until the connection ends
    static inline std::atomic<bool> isConnecting = false;    // true while the game tries to connect
    static inline std::atomic<bool> isConnected = false;     // true from a successful connect until disConnectSocket()
    static inline std::atomic<bool> isConnectedEnd = false;  // true when the game has connected or given up
    static inline std::atomic<int> connectTimes = 0;         // failed attempts to connect; a success resets it to 0

    // Closes the current connection and connects to the chosen server. Makes up to 5 attempts, with pauses of 3
    // seconds.
    static void initSocket() { connect(0); }
    static void disConnectSocket();
    // For a new login: clears the data that the server sends at each login, and connects again.
    static void reInit();
    static void reSetData();

    // The background threads call the functions below. After a stop request, the functions do nothing.
    static bool pause(double seconds, const std::stop_token& stop);  // returns false if `stop` ended the pause early
    static void connectEnded(bool succeeded, const std::stop_token& stop);
    static void lost(const std::stop_token& stop);
    static void greeted(const std::string& account, const std::stop_token& stop);

private:
    static void connect(double pauseBefore);
    static void startRequestThread();
};
