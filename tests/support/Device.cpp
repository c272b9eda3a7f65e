/*
 * Stands in for the Java side of the game: while a `Device` exists, calls to Java arrive in
 * `answer`, which records them and looks up the result that the test has set. The destructor then
 * compares the recorded signatures with those read from the Java sources, so that a wrong name or
 * parameter type fails the test.
 */
#include "support/Device.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <regex>

#include "engine/Files.h"
#include "support/projectFolder.h"

Device::Device() {
    Java::answerWith([this](const Java::Call& call) { return answer(call); });
}
Device::~Device() {
    Java::answerWith(nullptr);
    for (const std::string& signature : std::set(signatures.begin(), signatures.end()))
        EXPECT_TRUE(known().contains(signature)) << "The classes in host/ lack " << signature;
}

// Builds signatures in JNI form from the source text: "public static int getX(String key)" becomes
// "getX(Ljava/lang/String;)I" after the class name and a dot. A type that `codes` lacks makes `at`
// throw.
static std::set<std::string> readMethods() {
    const std::map<std::string, std::string> codes{
        {"void", "V"}, {"String", "Ljava/lang/String;"}, {"int", "I"}, {"long", "J"}, {"boolean", "Z"}, {"float", "F"}};
    const std::regex method(R"(public static (\w+) (\w+)\(([^)]*)\))"), parameter(R"((\w+) \w+)");
    std::set<std::string> all;
    for (const std::string type : {"com/vorn/pasko/rarozizaBV/Kep_Vorn", "com/vorn/pasko/rarozizaBV/GameTools",
                                   "com/vorn/pasko/raroziza/Kep_Vorn"}) {
        const std::string text = Files::readAt(projectFolder() / "host" / (type + ".java")).value();
        for (std::sregex_iterator found(text.begin(), text.end(), method), end; found != end; ++found) {
            std::string signature = type + "." + found->str(2) + "(";
            const std::string parameters = found->str(3);
            for (std::sregex_iterator one(parameters.begin(), parameters.end(), parameter); one != end; ++one)
                signature += codes.at(one->str(1));
            all.insert(signature + ")" + codes.at(found->str(1)));
        }
    }
    return all;
}
const std::set<std::string>& Device::known() {
    // The sources are read once, on first use, and shared by all later tests.
    static const std::set<std::string> methods = readMethods();
    return methods;
}

bool Device::wasCalled(const std::string& call) const { return std::ranges::count(calls, call) > 0; }

static std::string shown(const Java::Value& value) {
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    return std::visit(
        [](const auto& number) {
            // A value that has no `std::to_string` is shown as empty text.
            if constexpr (requires { std::to_string(number); }) return std::to_string(number);
            return std::string();
        },
        value);
}

// Calls from other threads get no answer, as on a phone: the threads that the game starts aren't attached to Java.
std::optional<Java::Value> Device::answer(const Java::Call& call) {
    // Returning before the call is recorded also keeps other threads away from the vectors, which
    // have no lock.
    if (std::this_thread::get_id() != m_thread) return std::nullopt;
    std::string arguments;
    for (const Java::Value& value : call.arguments) arguments += (arguments.empty() ? "(" : ", ") + shown(value);
    if (!arguments.empty()) arguments += ")";
    calls.push_back(call.method + arguments);
    signatures.push_back(call.type + "." + call.method + call.signature());

    // Index 0 stands for a method without a result. With two arguments, the first becomes part of
    // the key: `setX(a, 3)` makes 3 the answer of "getX(a)".
    if (call.answer.index() == 0) {
        if (call.method.starts_with("set") && !call.arguments.empty()) {
            std::string key = "g" + call.method.substr(1);
            if (call.arguments.size() > 1) key += "(" + shown(call.arguments[0]) + ")";
            static_cast<Java::Value&>(answers[key]) = call.arguments.back();
        }
        return Java::Value();
    }
    // An answer for exactly these arguments takes precedence over one for the method's name alone.
    auto found = answers.find(call.method + arguments);
    if (found == answers.end()) found = answers.find(call.method);
    if (found == answers.end()) return std::nullopt;
    return found->second;
}
