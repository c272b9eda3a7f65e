// Answers the game's calls to Java. A test sets the results of the methods, and can check what was called:
//
//     stage.device.answers["getChanelPlatForm"] = "kepmorl";
//     stage.device.answers["getValuePreferences(guideIding)"] = 3;  // only for a call with this argument
//     EXPECT_TRUE(stage.device.wasCalled("createDir(Image)"));
//
// If a method should return a value but has no entry in `answers`, the game finds no such method. A call of
// `setX(value)` also sets the answer of `getX`.
//
// A test fails if the game calls a method that the Java application lacks.
#pragma once
#include <map>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "app/Java.h"

class Device {
public:
    Device();
    ~Device();
    Device(const Device&) = delete;

    struct Answer : Java::Value {
        using Java::Value::variant;
        Answer(const char* text = "") : Java::Value(std::string(text)) {}
    };
    std::map<std::string, Answer> answers;
    std::vector<std::string> calls;  // the calls from the test's thread, like "getSdCardPath" and "createDir(Image)"
    std::vector<std::string> signatures;
    bool wasCalled(const std::string& call) const;

    // All methods of the Java application, written like `signatures`. Read from the classes in host/.
    static const std::set<std::string>& known();

private:
    std::optional<Java::Value> answer(const Java::Call& call);
    const std::thread::id m_thread = std::this_thread::get_id();
};
