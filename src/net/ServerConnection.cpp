/*
 * Takes one connection from the first attempt to its end, using two threads. run() connects,
 * passes the gateway if there is one and exchanges greetings. Then it starts send() in a second
 * thread and itself reads frames in receive(), which hands the deciphered messages to
 * CCCmdManager. The threads share the socket: when one of them fails, lose() shuts it, so that the
 * other fails too.
 */
#include "net/ServerConnection.h"

#include <cerrno>
#include <cstring>
#include <thread>

#include "app/DebugLog.h"
#include "engine/Log.h"
#include "net/CCCmdManager.h"
#include "net/CCCmdS_2_CProcess.h"
#include "net/MyThread.h"
#include "net/WireFrames.h"

static constexpr int mostAttempts = 5;
static constexpr std::string_view opener("\x02\0\0\0", 4), keepAlive("\0\0\0\0", 4);
static constexpr uint8_t gatewayAccepts = 6;
static constexpr long longestGreeting = 20;

void ServerConnection::run() {
    // Declared first, so that a stop request can shut the socket until the sender is joined. If
    // the stop came earlier, the constructor shuts the socket at once, and connect() makes no
    // attempt.
    const std::stop_callback shut(m_stop, [this] { m_socket.shut(); });
    const bool isConnected = connect();
    MyThread::connectEnded(isConnected, m_stop);
    if (!isConnected) return;
    if ((!m_server.isWalled || passGateway()) && greet()) {
        MyThread::greeted(m_server.account, m_stop);
        std::thread sender(&ServerConnection::send, this);
        receive();
        // This must come before join(), because the sender may be blocked in a write that ends
        // only when the socket is shut.
        lose();
        sender.join();
    }
    lose();
}

// Both threads may call this for the same connection: after a failed write the sender does, then
// receive() returns and run() calls it again. So MyThread::lost() must bear repeated calls.
void ServerConnection::lose() {
    m_socket.shut();  // makes the reads and writes of both threads fail
    MyThread::lost(m_stop);
}

bool ServerConnection::connect() {
    debugLog("Connect Server:%s", m_server.host.c_str());
    for (int attempt = 1; !m_stop.stop_requested(); ++attempt) {
        if (m_socket.connect(m_server.host, m_server.port)) return true;
        ++MyThread::connectTimes;
        // The fifth failure ends the loop without a pause, so five attempts have four pauses, 12
        // seconds in all at 3 seconds each.
        if (attempt == mostAttempts || !MyThread::pause(betweenAttempts, m_stop)) break;
    }
    return false;
}

// Asks the gateway to forward the connection to the game server. Returns true if the gateway accepts.
bool ServerConnection::passGateway() {
    struct {
        uint16_t flag = 2;
        uint32_t length = 0, request = 17;
        std::string address;
    } request;
    request.address = m_server.host + ":" + std::to_string(m_server.port);
    // An address of 14 characters gives 24. `flag` comes before the length and isn't counted.
    request.length = uint32_t(request.address.size() + 10);  // includes the length itself and all that follows
    Rorize::Buffer bytes;
    Writer writer(bytes);
    writer(request);

    uint32_t answerLength = 0;
    std::string answer;
    // The length counts its own 4 bytes, so it must exceed 4 for answer[0] to exist. The upper
    // limit is checked before the length sizes a buffer.
    bool isRead = m_socket.write(bytes.data) && m_socket.read(&answerLength, 4) && answerLength > 4 &&
                  answerLength <= WireFrames::longest;
    if (isRead) {
        answer.resize(answerLength - 4);
        isRead = m_socket.read(answer.data(), answer.size());
    }
    if (!isRead) {
        debugLog("read error 1 maybe wall is to strong");
        return false;
    }
    debugLog("Read Wall Status %d", answer[0]);
    debugLog(answer[0] == gatewayAccepts ? "walled success" : "walled failed");
    return answer[0] == gatewayAccepts;
}

// Waits for the server's greeting. The game doesn't need its content.
bool ServerConnection::greet() {
    char greeting[longestGreeting];
    const bool isWritten = m_socket.write(opener);
    if (isWritten && !m_socket.hasData(mostToGreet))
        logLine("%s is silent. Does another service use this port?", name().c_str());
    // One read may return only a part of the greeting; receive() skips the rest. After a silence,
    // this read still waits until data arrives or the connection ends.
    m_greeted = isWritten ? m_socket.readSome(greeting, sizeof greeting) : 0;
    if (m_greeted <= 0)
        logLine("no greeting from %s: readerror error=%s,errorno=%d", name().c_str(), strerror(errno), errno);
    for (long i = 0; i < m_greeted; ++i) debugLog("recv%ld=%2.2x", i, uint8_t(greeting[i]));
    return m_greeted > 0;
}

void ServerConnection::receive() {
    WireFrames frames;
    bool isAnswered = false;
    std::string frame(WireFrames::shortest, '\0');
    while (m_socket.read(frame.data(), WireFrames::shortest)) {
        // The rest of a greeting may arrive late. Skip it byte by byte until a frame begins.
        for (; m_greeted < longestGreeting && !frames.isStart(frame); ++m_greeted) {
            // Moves the window of 20 bytes on by one. If greet() got 12 bytes, at most 8 are
            // skipped here. After that, the window counts as a frame even if isStart() disagrees.
            frame.erase(0, 1);
            frame.push_back(0);
            if (!m_socket.read(&frame.back(), 1)) return;
        }
        // Ends the search for good. Otherwise a later frame with a large message id would be taken
        // for greeting bytes.
        m_greeted = longestGreeting;
        uint32_t length = 0;
        std::memcpy(&length, frame.data(), 4);
        if (!WireFrames::isLength(length))
            return logLine("%s speaks another protocol: a frame of %u bytes cannot be", name().c_str(), length);
        // The window already holds the first 16 bytes of the body. With a length of 52, the body
        // has 48 bytes, and 32 are read behind those 16. With the shortest length, 20, nothing is
        // left to read.
        std::string body = frame.substr(4);
        body.resize(length - 4);
        if (!m_socket.read(&body[WireFrames::shortest - 4], length - WireFrames::shortest))
            return logLine("获取消息内容出错 readerror error=%s,errorno=%d", strerror(errno), errno);
        // Set before deciphering, so a frame that can't be deciphered also counts as an answer and
        // gets its own log line.
        isAnswered = true;
        if (frames.open(body))
            CCCmdManager::arrived(std::move(body), m_stop);
        else
            logLine("a frame of %u bytes does not decipher. Is the setting cipher_key right?", length);
    }
    // A stop request also ends the loop above, and then the settings aren't to blame.
    if (!isAnswered && !m_stop.stop_requested())
        logLine(
            "%s has closed the connection instead of answering. Are the settings cipher_key, login_digits and "
            "signing_text right?",
            name().c_str());
    debugLog("获取消息长度出错 readerror error=%s,errorno=%d", strerror(errno), errno);
}

void ServerConnection::send() {
    static uint32_t count = 2;  // the number of the next frame; continues across connections
    WireFrames frames;
    while (true) {
        const auto message = CCCmdManager::nextToSend(untilKeepAlive, m_stop);
        // Checked after the wait, because the connection may have ended meanwhile.
        if (!MyThread::isSocketOk || m_stop.stop_requested()) return;
        if (message) {
            uint32_t id = 0;
            message->get(&id, 0, 4);
            if (id) debugLog("SEND %s id=%u", CCCmdS_2_CProcess::cmdName(id), id);
        } else {
            debugLog("KEEP_ACTIVE");
        }
        // A keep-alive is sealed like a message and also uses up a number.
        if (!m_socket.write(frames.getEncodeMsg(count++, message ? std::string_view(message->data) : keepAlive))) {
            logLine("senderror error=%s,errorno=%d", strerror(errno), errno);
            return lose();
        }
    }
}
