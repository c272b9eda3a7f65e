// Calls static methods of the Java side. The method's signature follows from the arguments and from the answer's type.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace Java {
using Value = std::variant<std::monostate, std::string, int32_t, int64_t, bool, float>;  // monostate: no answer at all

struct Call {
    std::string type;  // the class, with its packages
    std::string method;
    std::vector<Value> arguments;
    Value answer;  // of the type that is expected
    std::string signature() const;
};

// Nothing where the class or the method is missing, or where the thread does not belong to the Java machine. A null
// text counts as an empty one.
std::optional<Value> call(const Call& call);

// Tests have no Java machine: they answer themselves. An empty function gives the calls back to the machine.
void answerWith(std::function<std::optional<Value>(const Call&)> device);
}  // namespace Java
