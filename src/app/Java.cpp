/*
 * Turns a Java::Call into one JNI call of a static Java method. The alternatives of Value that the
 * arguments and the answer hold drive all of it: they spell the signature that finds the method,
 * decide how an argument is passed and decide which JNI function makes the call. JNI_OnLoad must
 * have stored the machine before, unless answerWith has set a function, which then answers
 * instead. Texts cross as UTF-8 byte arrays through JavaTexts.
 */
#include "app/Java.h"

#include "app/JavaTexts.h"
#include "engine/Log.h"

static JavaVM* machine = nullptr;
static std::function<std::optional<Java::Value>(const Java::Call&)> stand_in;

extern "C" JNIEXPORT jint JNI_OnLoad(JavaVM* loadedBy, void*) {
    machine = loadedBy;
    return JNI_VERSION_1_4;
}

void Java::answerWith(std::function<std::optional<Value>(const Call&)> device) { stand_in = std::move(device); }

static const char* typeName(const Java::Value& value) {
    // The order must match the alternatives of Value, because index() picks the entry.
    static const char* const names[] = {"V", "Ljava/lang/String;", "I", "J", "Z", "F"};
    return names[value.index()];
}
// A text and an int32_t as arguments with a bool as answer give (Ljava/lang/String;I)Z.
std::string Java::Call::signature() const {
    std::string all = "(";
    for (const Value& argument : arguments) all += typeName(argument);
    return all + ")" + typeName(answer);
}

// Uses the String constructor that takes bytes and the name of their encoding. The references made
// here are local, so the frame around the call has to free them.
jstring JavaTexts::toJava(const std::string& text) const {
    const jbyteArray bytes = env->NewByteArray(jsize(text.size()));
    env->SetByteArrayRegion(bytes, 0, jsize(text.size()), reinterpret_cast<const jbyte*>(text.data()));
    const jmethodID make = env->GetMethodID(type, "<init>", "([BLjava/lang/String;)V");
    return jstring(env->NewObject(type, make, bytes, utf8));
}
std::string JavaTexts::toNative(jobject text) const {
    if (!text) return {};
    const jmethodID read = env->GetMethodID(type, "getBytes", "(Ljava/lang/String;)[B");
    const jbyteArray bytes = jbyteArray(env->CallObjectMethod(text, read, utf8));
    std::string native(size_t(env->GetArrayLength(bytes)), ' ');
    env->GetByteArrayRegion(bytes, 0, jsize(native.size()), reinterpret_cast<jbyte*>(native.data()));
    return native;
}

namespace {
// Frees all local Java references of a call when it ends.
struct LocalFrame {
    JNIEnv* env;
    explicit LocalFrame(JNIEnv* of) : env(of) { env->PushLocalFrame(32); }
    ~LocalFrame() { env->PopLocalFrame(nullptr); }
};
}  // namespace

std::optional<Java::Value> Java::call(const Call& call) {
    if (stand_in) return stand_in(call);
    JNIEnv* env = nullptr;
    if (!machine || machine->GetEnv(reinterpret_cast<void**>(&env), JNI_VERSION_1_4) != JNI_OK) return std::nullopt;
    // Stands before FindClass, so that the destructor releases the references on each return
    // below.
    const LocalFrame frame(env);
    const jclass type = env->FindClass(call.type.c_str());
    const jmethodID method =
        type ? env->GetStaticMethodID(type, call.method.c_str(), call.signature().c_str()) : nullptr;
    // A failed lookup leaves a Java exception pending, which must be cleared before the thread
    // makes further JNI calls.
    if (!method) {
        env->ExceptionClear();
        return std::nullopt;
    }

    const JavaTexts texts{env};
    std::vector<jvalue> arguments(call.arguments.size());
    for (size_t i = 0; i < arguments.size(); ++i) {
        const Value& from = call.arguments[i];
        jvalue& to = arguments[i];
        switch (from.index()) {
            case 1: to.l = texts.toJava(std::get<1>(from)); break;
            case 2: to.i = std::get<2>(from); break;
            case 3: to.j = std::get<3>(from); break;
            case 4: to.z = std::get<4>(from); break;
            case 5: to.f = std::get<5>(from); break;
        }
    }
    Value answer = call.answer;
    jobject text = nullptr;
    switch (answer.index()) {
        case 0: env->CallStaticVoidMethodA(type, method, arguments.data()); break;
        // The text stays a Java reference until after the exception check, because toNative makes
        // JNI calls that aren't allowed while an exception is pending.
        case 1: text = env->CallStaticObjectMethodA(type, method, arguments.data()); break;
        // The casts here and the comparison with JNI_TRUE below select the alternative of Value
        // that the answer holds.
        case 2: answer = int32_t(env->CallStaticIntMethodA(type, method, arguments.data())); break;
        case 3: answer = int64_t(env->CallStaticLongMethodA(type, method, arguments.data())); break;
        case 4: answer = env->CallStaticBooleanMethodA(type, method, arguments.data()) == JNI_TRUE; break;
        case 5: answer = float(env->CallStaticFloatMethodA(type, method, arguments.data())); break;
    }
    if (env->ExceptionCheck()) {
        env->ExceptionClear();
        logLine("the Java method %s failed", call.method.c_str());
        return call.answer;
    }
    if (std::holds_alternative<std::string>(answer)) answer = texts.toNative(text);
    return answer;
}
