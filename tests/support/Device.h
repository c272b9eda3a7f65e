// Stands in for the Java side. A test sets what its methods answer, and sees what was called.
//
//     stage.device.answers["getChanelPlatForm"] = "kepmorl";
//     stage.device.answers["getValuePreferences(guideIding)"] = 3;  // for these arguments
//     EXPECT_TRUE(stage.device.wasCalled("createDir(Image)"));
//
// What is not set is a missing method, except for those without an answer. `setX(value)` also sets what `getX` answers.
#pragma once
#include <map>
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
    std::vector<std::string> calls;  // "getSdCardPath", "createDir(Image)"
    std::vector<std::string> signatures;
    bool wasCalled(const std::string& call) const;

private:
    std::optional<Java::Value> answer(const Java::Call& call);
    const std::thread::id m_thread = std::this_thread::get_id();
};
