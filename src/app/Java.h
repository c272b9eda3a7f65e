// Calls static Java methods. The types of the arguments and of the answer determine the method's signature.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace Java {
using Value = std::variant<std::monostate, std::string, int32_t, int64_t, bool, float>;  // monostate means no answer

struct Call {
    std::string type;  // the class, with its packages
    std::string method;
    std::vector<Value> arguments;
    Value answer;  // a value of the expected type, which call() returns if the method throws
    std::string signature() const;
};

// Returns nothing if the class or the method is missing, or if the thread isn't attached to the Java machine. A null
// text is returned as an empty one.
std::optional<Value> call(const Call& call);

// For tests that run without Java: `device` answers all calls. An empty function restores the calls to Java.
void answerWith(std::function<std::optional<Value>(const Call&)> device);
}  // namespace Java
